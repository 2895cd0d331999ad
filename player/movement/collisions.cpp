#include "player/movement/collisions.h"

#include "platform/game.h"
#include "platform/scene/layers.h"
#include "player/movement/platform_movement.h"
#include "player/movement/player_state.h"

#include <algorithm>

namespace game
{

void Collisions::WhenStarted()
{
    _playerController = object().Find<PlayerController>();
    _platform = object().Find<PlatformMovement>();
    _groundMask = game().layers().Mask(groundLayer);
    _solidMask = ~game().layers().Mask(ignoredLayers);
    _initialHeight = _playerController->characterController->height();
    _lastYPos = object().position().y;
}

void Collisions::OnTeleported()
{
    _lastYPos = object().position().y;
    _fallingStarted = false;
    _fallingTime = 0;
    isGrounded = false;
    _landed = false;
    if (_platform)
        _platform->StandOn({});
}

void Collisions::EachFrame()
{
    const CharacterController& capsule = *_playerController->characterController;
    Physics& physics = game().physics();
    const Vector3 origin = object().position();
    const float half = capsule.height() / 2;
    const float radius = capsule.radius();
    const float skin = capsule.skinWidth();

    downHit = physics.SphereCast(origin, radius, -Vector3::Up, capsule.height() + 2 * skin, _groundMask);
    const float reach = half - radius + 2 * skin + (_platform ? _platform->GetSinking(downHit) : 0);
    groundHit = downHit && downHit.distance <= reach ? downHit : RayHit();
    isGrounded = bool(groundHit);
    if (_platform)
        _platform->StandOn(groundHit);
    _fallingTime = isGrounded ? 0 : _fallingTime + game().clock().frameTime();

    slopeNormal = SlopeNormal();
    slopeAngle = Angle(Vector3::Up, slopeNormal);

    const Vector3 lowerHemisphere = origin - Vector3::Up * (half - radius);
    frontHit = physics.SphereCast(lowerHemisphere, radius, object().forward(), radius / 2, _solidMask);
    frontCollision = bool(frontHit);

    const float room = 2 * (_initialHeight + skin);
    aboveHit = physics.SphereCast(origin, radius, Vector3::Up, room, _solidMask);
    aboveDistance = aboveHit ? Distance(origin, aboveHit.point) - (half + skin) : room;

    PlaceSoles();
    Land();
}

Vector3 Collisions::SlopeNormal() const
{
    if (Angle(Vector3::Up, downHit.normal) <= _playerController->characterController->slopeLimit())
        return downHit.normal;
    // The ball of the cast may touch the edge of a kerb only: what counts is the surface behind it.
    const Vector3 inward = Normalized(ProjectOnPlane(downHit.point - object().position(), Vector3::Up));
    const Vector3 top = downHit.point + inward * 0.02f + Vector3::Up * 0.05f;
    const RayHit surface = game().physics().Ray(top, -Vector3::Up, 0.1f, _groundMask);
    return surface ? surface.normal : downHit.normal;
}

void Collisions::PlaceSoles()
{
    if (!soles)
        return;
    const CharacterController& capsule = *_playerController->characterController;
    // Below his middle a slope lies deeper than where the ball of the cast touches it.
    constexpr float LeastNormal = 0.7f;
    const float depth = isGrounded ? groundHit.distance + capsule.radius() / std::max(groundHit.normal.y, LeastNormal)
                                   : capsule.height() / 2 + capsule.skinWidth();
    soles->SetLocalPosition({0, -depth, 0});
}

void Collisions::Land()
{
    const float height = object().position().y;
    // Who holds on to a wall does not fall, however far down he climbs.
    if (_playerController->playerState->climbing)
    {
        _fallingStarted = false;
        _lastYPos = height;
    }
    else if (!_fallingStarted && !isGrounded && _playerController->playerVelocity.y < 0)
    {
        _fallingStarted = true;
        _lastYPos = height;
    }
    if (!isGrounded)
    {
        _landed = false;
        return;
    }
    if (_landed)
    {
        _lastYPos = height;
        return;
    }
    _landed = true;
    _fallingStarted = false;
    // Into water nobody falls deeper than he sinks.
    const float surface = waterLine ? waterLine->position().y : -INFINITY;
    const float fall = (height < surface ? std::min(_lastYPos, surface) : _lastYPos) - height;
    _lastYPos = height;
    if (fall <= 0)
        return;
    // The mechanics start anew before the fall deals damage, which may switch them off.
    OnLand.Raise();
    onFall.Raise(fall);
}

REFLECT(Collisions, Component)
{
    FIELDS(Collisions, groundLayer, ignoredLayers, onFall, OnLand)
    OPTIONAL_FIELDS(Collisions, soles, waterLine)
}

} // namespace game
