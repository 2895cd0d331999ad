/*
 * Keeps the player on a moving platform by carrying his capsule over the distance the platform has
 * covered, apart from the velocities that the controller sums. StandOn remembers the platform
 * underfoot and its position, and Follow, run twice a frame, measures from that position.
 * GetSinking keeps a separate memory for the platform below.
 */
#include "player/movement/platform_movement.h"

#include "flow/world_markers.h"
#include "platform/game.h"
#include "player/movement/gravity.h"
#include "player/movement/player_state.h"

#include <algorithm>

namespace game
{

namespace
{

Handle<Object> PlatformOf(const RayHit& hit)
{
    return hit && hit.collider->object().Has<Platform>() ? Handle<Object>(hit.collider->object()) : nullptr;
}

} // namespace

void PlatformMovement::Follow()
{
    if (!_lastPlatformTransform)
        return;
    const Vector3 position = _lastPlatformTransform->position();
    // The new position is stored even when nobody is carried, so switching the mechanic back on
    // does not make up for the way missed meanwhile.
    const Vector3 way = position - std::exchange(_lastPlatformPosition, position);
    if (mechanicEnabled && _playerController->characterController->enabled())
        _playerController->characterController->Carry(way);
}

void PlatformMovement::StandOn(const RayHit& ground)
{
    _lastPlatformTransform = mechanicEnabled ? PlatformOf(ground) : nullptr;
    const bool carries = bool(_lastPlatformTransform);
    if (carries)
        _lastPlatformPosition = _lastPlatformTransform->position();
    // Only the air ends it: ordinary ground beside the platform changes nothing.
    const bool floats = carries || (_settingsChanged && ground);
    if (floats == _settingsChanged)
        return;
    _settingsChanged = floats;
    _playerController->playerState->platforming = floats;
    _playerController->gravity->mechanicEnabled = !floats;
}

float PlatformMovement::GetSinking(const RayHit& below)
{
    const Handle<Object> before = std::exchange(_below, PlatformOf(below));
    const float height = std::exchange(_heightBelow, _below ? _below->position().y : 0);
    // Heights of two different platforms cannot be compared, so a new one gives 0. The same one
    // going from 10 to 9.8 gives 0.2, a rising one 0.
    return _below && _below == before ? std::max(height - _heightBelow, 0.0f) : 0;
}

REFLECT(PlatformMovement, Component)
{
    FIELDS(PlatformMovement, mechanicEnabled)
    type.Operation("EnableMovementMechanic", &PlatformMovement::EnableMovementMechanic);
}

} // namespace game
