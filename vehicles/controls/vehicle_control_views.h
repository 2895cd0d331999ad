#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"
#include "player/orders.h"

namespace game
{

/// What the sticks and buttons of the driving screen do, and the finger that turns the camera. No held control outlives a
/// pause, an advert or a hidden screen.
class VehicleControlUiView : public Component
{
    REFLECTED(VehicleControlUiView)
public:
    static constexpr int Order = OrderOfInput;

    void SetPrimaryAxis(Vector2 direction);
    /// Steers like the first stick, and climbs.
    void SetSecondaryAxis(Vector2 direction);
    void SetAcceleration(float value);
    void SetSteering(float value);
    void SetAccelerationSecondary(float value);
    void SetSteeringSecondary(float value);
    void SetCameraDeltaY(float value);
    void SetBraking(bool on);
    void SetShifting(bool on);
    void SetSpeedUp(bool on);
    void SetSpeedDown(bool on);
    void SetSecondaryFire(bool on);
    void SwitchCamera();
    void ActivateHorn();
    void ToggleSiren();
    void ResetVehicle();
    void ExitVehicle();
    void ToggleVehicleMusic();
    void FirePrimary();

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenEnabled() override { ResetInput(); }
    void WhenDisabled() override { ResetInput(); }
    void WhenFocusChanged(bool) override { ResetInput(); }
    void WhenPauseChanged(bool) override { ResetInput(); }
    void EachFrame() override;

private:
    static constexpr int NoFinger = -1;

    void ResetInput();
    /// Each stick tells its direction in every frame: the one that is pushed further steers.
    void Steer(int stick, float value);

    Subscriptions _timeScale;
    float _steering[2] = {};
    int _touchId = NoFinger;
    /// What the finger did when it last moved, and that smoothed.
    Vector2 _swipe;
    Vector2 _input;
};

/// Drives by the keys of a desktop.
class VehicleControlKeyboardView : public Component
{
    REFLECTED(VehicleControlKeyboardView)
public:
    static constexpr int Order = OrderOfInput;
    void EachFrame() override;
};

} // namespace game
