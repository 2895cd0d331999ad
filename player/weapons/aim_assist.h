#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

class CameraLook;
class InputManager;

/// On whatever aiming may be drawn to.
class AimAssistTarget : public Component
{
    REFLECTED(AimAssistTarget)
public:
    /// Where to aim.
    Handle<Object> target;
};

/// Draws the look a little towards a target that lies near its middle, while a thumb turns it: a mouse needs no help.
/// Stands beside CameraLook.
class AimAssist : public Component
{
    REFLECTED(AimAssist)
public:
    /// Metres around the middle of the view.
    float radius = 0.4f;
    /// That of what he holds.
    float strength = 0;

    void Init(InputManager& inputManager);
    void WhenCreated() override;
    void EachStep() override;
    void EachFrame() override;

private:
    Handle<Object> _target;
    Handle<CameraLook> _cameraLook;
    Handle<InputManager> _inputManager;
};

} // namespace game
