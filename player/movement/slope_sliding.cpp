/*
 * Pulls the player down slopes steeper than the capsule's limit, with a velocity that grows while
 * he slips and drops to zero at once when the slope ends. It also sets the slopeSliding flag that
 * PlayerState reads.
 */
#include "player/movement/slope_sliding.h"

#include "platform/game.h"
#include "player/movement/collisions.h"
#include "player/movement/player_state.h"

namespace game
{
namespace
{

/// m/s down a wall.
constexpr float Pull = 20;
/// How fast the pull sets in (1/s).
constexpr float Rate = 2;

} // namespace

void SlopeSliding::EachFrame()
{
    if (!mechanicEnabled)
        return SetVelocityVector({});
    const Collisions& collisions = *_playerController->collisions;
    const bool slides = collisions.slopeAngle > _playerController->characterController->slopeLimit();
    if (slides)
    {
        const Vector3 normal = collisions.slopeNormal;
        // For a unit normal the double cross product points down the slope and is as long as the
        // sine of its angle: 60 degrees give about 17 m/s, a wall 20.
        const Vector3 downhill = Cross(Cross(Vector3::Up, normal), normal) * Pull;
        // A frame of 0.02 s closes 4 percent of the gap to the full pull.
        _slopeMoveVector = Lerp(_slopeMoveVector, downhill, Rate * game().clock().frameTime());
    }
    else
    {
        _slopeMoveVector = {};
    }
    _playerController->playerState->slopeSliding = slides;
    SetVelocityVector(_slopeMoveVector);
}

REFLECT(SlopeSliding, Component)
{
    FIELDS(SlopeSliding, mechanicEnabled)
    type.Operation("EnableMovementMechanic", &SlopeSliding::EnableMovementMechanic);
}

} // namespace game
