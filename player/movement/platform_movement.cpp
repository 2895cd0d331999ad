#include "player/movement/platform_movement.h"

#include "flow/world_markers.h"
#include "platform/game.h"
#include "player/movement/gravity.h"
#include "player/movement/player_state.h"

namespace game
{

void PlatformMovement::Follow()
{
    if (!_lastPlatformTransform)
        return;
    const Vector3 position = _lastPlatformTransform->position();
    const Vector3 way = position - std::exchange(_lastPlatformPosition, position);
    if (mechanicEnabled && _playerController->characterController->enabled())
        _playerController->characterController->Carry(way);
}

void PlatformMovement::StandOn(const RayHit& ground)
{
    const bool carries = mechanicEnabled && ground && ground.collider->object().Has<Platform>();
    _lastPlatformTransform = carries ? Handle<Object>(ground.collider->object()) : Handle<Object>();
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

REFLECT(PlatformMovement, Component)
{
    FIELDS(PlatformMovement, mechanicEnabled)
    type.Operation("EnableMovementMechanic", &PlatformMovement::EnableMovementMechanic);
}

} // namespace game
