/*
 * Puts its object above a target after each frame and turns it along the line from the player's
 * camera. Without a player handler, a target or a camera, the object stays as it was.
 */
#include "ui/widgets/camera_faced_sticker.h"

#include "flow/game_play_handler.h"
#include "flow/player_handler.h"

namespace game
{

void CameraFacedSticker::WhenCreated()
{
    // Without a handler the start target is not taken up either.
    if (!GamePlayHandler::Instance)
        return;
    _playerHandler = &GamePlayHandler::Instance->playerHandler();
    if (startTarget)
        SetTarget(startTarget);
}

void CameraFacedSticker::AfterFrame()
{
    const Handle<Object> camera = _target && _playerHandler ? _playerHandler->GetCameraTransform() : nullptr;
    if (!camera)
        return;
    // The offset follows the target's own up direction, so a tilted target carries the panel
    // sideways with it.
    const Vector3 place = _target->position() + _target->up() * offset;
    // Panels are read from behind their object, as the camera looks at them.
    object().SetPose(place, LookRotation(place - camera->position()));
}

REFLECT(CameraFacedSticker, Component)
{
    FIELDS(CameraFacedSticker, offset)
    type.Field("startTarget", &CameraFacedSticker::startTarget).Optional();
}

} // namespace game
