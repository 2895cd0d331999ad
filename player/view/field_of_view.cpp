#include "player/view/field_of_view.h"

#include "platform/game.h"

namespace game
{

void FieldOfView::Init(VirtualCamera& camera)
{
    _cam = camera;
    _initialFov = _targetFov = camera.fieldOfView;
}

void FieldOfView::WhenEnabled()
{
    _animation.Stop();
    if (_cam)
        SetCameraFov(_targetFov);
}

void FieldOfView::SetFov(float fov)
{
    _targetFov = fov;
    if (!_cam)
        return;
    if (!activeAndEnabled())
        return SetCameraFov(fov);
    _animation.Stop();
    _animation = game().tweens().Value(_cam->fieldOfView, fov, {.duration = 0.2f, .owner = life()},
                                       [this](float value) { SetCameraFov(value); });
}

void FieldOfView::SetCameraFov(float fov)
{
    if (_cam)
        _cam->fieldOfView = fov;
}

REFLECT(FieldOfView, Component) {}

} // namespace game
