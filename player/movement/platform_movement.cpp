#include "player/movement/platform_movement.h"

#include "flow/world_markers.h"
#include "platform/game.h"
#include "player/movement/collisions.h"
#include "player/movement/gravity.h"
#include "player/movement/player_state.h"

namespace game
{

void PlatformMovement::EachFrame()
{
    const float seconds = game().clock().frameTime();
    Vector3 carry;
    if (mechanicEnabled && _lastPlatformTransform && seconds > 0)
        carry = (_lastPlatformTransform->position() - _lastPlatformPosition) / seconds;
    SetVelocityVector(carry);
    if (mechanicEnabled)
        Detect();
}

void PlatformMovement::Detect()
{
    const Collisions& collisions = *_playerController->collisions;
    _lastPlatformTransform = {};
    if (collisions.isGrounded && collisions.groundHit.collider->object().Has<Platform>())
    {
        _lastPlatformTransform = collisions.groundHit.collider->object();
        _lastPlatformPosition = _lastPlatformTransform->position();
        if (!std::exchange(_settingsChanged, true))
        {
            _playerController->playerState->platforming = true;
            _playerController->gravity->mechanicEnabled = false;
        }
    }
    // Only the air ends it: ordinary ground beside the platform changes nothing.
    if (!collisions.isGrounded && std::exchange(_settingsChanged, false))
    {
        _playerController->gravity->mechanicEnabled = true;
        _playerController->playerState->platforming = false;
    }
}

REFLECT(PlatformMovement, Component)
{
    FIELDS(PlatformMovement, mechanicEnabled)
    type.Operation("EnableMovementMechanic", &PlatformMovement::EnableMovementMechanic);
}

} // namespace game
