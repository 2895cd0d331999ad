#pragma once

#include "flow/updatable.h"
#include "platform/picture/camera.h"

namespace game
{

/// Moves the camera when everything else has moved.
class CameraManualUpdater : public ILateUpdatable
{
public:
    explicit CameraManualUpdater(const Handle<CameraBrain>& mainCamera) : _mainCamera(mainCamera) {}
    void LateUpdateFrame() override
    {
        if (_mainCamera)
            _mainCamera->ManualUpdate();
    }

private:
    Handle<CameraBrain> _mainCamera;
};

} // namespace game
