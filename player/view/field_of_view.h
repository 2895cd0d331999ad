#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/picture/camera.h"

namespace game
{

/// Narrows and widens the view, as for aiming.
class FieldOfView : public Component
{
    REFLECTED(FieldOfView)
public:
    void Init(VirtualCamera& camera);
    void WhenEnabled() override;

    /// Degrees; smoothly, or at once while it is off.
    void SetFov(float fov);
    void RestoreFov() { SetFov(_initialFov); }
    void SetCameraFov(float fov);

private:
    Handle<VirtualCamera> _cam;
    float _initialFov = 0;
    float _targetFov = 0;
    Tween _animation;
};

} // namespace game
