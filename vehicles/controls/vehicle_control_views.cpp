/*
 * Turns touches and keys into the driving controls that are shared through the static members of
 * VehicleInputSystem. The touch view is driven from outside by operations registered under names,
 * and in its own frame it follows one finger for the camera. The keyboard view polls its keys
 * every frame and writes zeros for those not held. Held controls are stored as values that stay
 * until overwritten, while one-off actions are raised as events. Because the hub is shared, the
 * last writer of a value wins, and the touch view clears it whenever a release might be missed.
 */
#include "vehicles/controls/vehicle_control_views.h"

#include "core/helpers/ui_view.h"
#include "core/start/provider_container.h"
#include "core/time/time_scale_provider.h"
#include "platform/interface/input.h"
#include "vehicles/controls/vehicle_input_system.h"

#include <cmath>

namespace game
{

using Hub = VehicleInputSystem;

namespace
{

constexpr float TouchMoveSensitivityMultiplier = 1.8f;
/// Of the remaining way to the finger's movement, each second.
constexpr float SwipeSmoothing = 25;

} // namespace

// ---- The driving screen

void VehicleControlUiView::SetPrimaryAxis(Vector2 direction)
{
    Hub::Vertical = direction.y;
    Steer(0, direction.x);
}

// Its x goes to the same Hub::Horizontal as the first stick, by way of Steer; HorizontalSecondary
// is not touched here.
void VehicleControlUiView::SetSecondaryAxis(Vector2 direction)
{
    Hub::VerticalSecondary = direction.y;
    Steer(1, direction.x);
}

void VehicleControlUiView::Steer(int stick, float value)
{
    _steering[stick] = value;
    // Both values are kept, so a centred stick that reports 0 doesn't cancel the other. With 0.3
    // on the first and -0.8 on the second the result is -0.8; on a tie the first one wins.
    Hub::Horizontal = std::abs(_steering[1]) > std::abs(_steering[0]) ? _steering[1] : _steering[0];
}

void VehicleControlUiView::SetAcceleration(float value) { Hub::Vertical = value; }
// Bypasses _steering, so the value holds only until either stick next reports through Steer.
void VehicleControlUiView::SetSteering(float value) { Hub::Horizontal = value; }
void VehicleControlUiView::SetAccelerationSecondary(float value) { Hub::VerticalSecondary = value; }
void VehicleControlUiView::SetSteeringSecondary(float value) { Hub::HorizontalSecondary = value; }
void VehicleControlUiView::SetCameraDeltaY(float value) { Hub::CameraDeltaY = value; }
void VehicleControlUiView::SetBraking(bool on) { Hub::Braking = on; }
void VehicleControlUiView::SetShifting(bool on) { Hub::Shifting = on; }
void VehicleControlUiView::SetSpeedUp(bool on) { Hub::SpeedUp = on; }
void VehicleControlUiView::SetSpeedDown(bool on) { Hub::SpeedDown = on; }
void VehicleControlUiView::SetSecondaryFire(bool on) { Hub::SecondaryFire = on; }
void VehicleControlUiView::SwitchCamera() { Hub::OnSwitchCamera.Raise(); }
void VehicleControlUiView::ActivateHorn() { Hub::OnActivateHorn.Raise(); }
void VehicleControlUiView::ToggleSiren() { Hub::OnToggleSiren.Raise(); }
void VehicleControlUiView::ResetVehicle() { Hub::OnResetVehicle.Raise(); }
void VehicleControlUiView::ExitVehicle() { Hub::OnExitVehicle.Raise(); }
void VehicleControlUiView::ToggleVehicleMusic() { Hub::OnToggleVehicleMusic.Raise(); }
void VehicleControlUiView::FirePrimary() { Hub::OnPrimaryFire.Raise(); }

void VehicleControlUiView::WhenCreated()
{
    // A scene may stand alone, without services.
    if (const Handle<ProviderContainer> container = ProviderContainer::Instance)
    {
        // Resets on both edges of a pause: what was held when it began is dropped, and so is what
        // was touched while it lasted.
        _timeScale.Add(container->timeScaleProvider().OnPauseEvent, this, &VehicleControlUiView::ResetInput);
        _timeScale.Add(container->timeScaleProvider().OnPlayEvent, this, &VehicleControlUiView::ResetInput);
    }
}

// One finger may hold a stick while another turns the camera, so touches must be told apart.
void VehicleControlUiView::WhenStarted() { game().input().SetMultiTouch(true); }

// Follows a single finger from its start outside the interface until it lifts. Fingers that begin
// on a button or stick are ignored for their whole life, since only the Began phase can claim the
// free place.
void VehicleControlUiView::EachFrame()
{
    for (const Touch& touch : game().input().touches())
    {
        const bool isFollowed = touch.fingerId == _touchId;
        if (isFollowed && (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled))
        {
            // Frees the place within the loop, so a touch later in the same list can claim it in
            // this frame. The zero swipe lets the smoothed value run out instead of stopping dead.
            _touchId = NoFinger;
            _swipe = {};
        }
        else if (isFollowed && touch.phase == TouchPhase::Moved)
            _swipe = touch.movement;
        else if (_touchId == NoFinger && touch.phase == TouchPhase::Began && !UIView::IsOverUI(game(), touch.fingerId))
        {
            _touchId = touch.fingerId;
            _swipe = touch.movement;
        }
    }
    // Moves a share of the remaining way: at 60 frames a second 25 / 60, about 0.42. From 0.04
    // seconds a frame upwards the share is held at 1, so a slow frame lands on the target instead
    // of overshooting it.
    _input += (_swipe - _input) * Clamp01(SwipeSmoothing * game().clock().frameTime());
    // The sideways movement is what counts, with its sign turned: a smoothed x of 10 gives -18.
    // This is written each frame, also without a finger.
    Hub::CameraDeltaY = -TouchMoveSensitivityMultiplier * _input.x;
}

// Clears the hub as well as the view's own state, because a button whose release is lost would
// otherwise stay held. A finger still on the screen is forgotten too and must touch down anew to
// turn the camera.
void VehicleControlUiView::ResetInput()
{
    Hub::Vertical = Hub::Horizontal = Hub::HorizontalSecondary = Hub::VerticalSecondary = 0;
    Hub::Braking = Hub::Shifting = Hub::SpeedUp = Hub::SpeedDown = Hub::SecondaryFire = false;
    Hub::CameraDeltaY = 0;
    _touchId = NoFinger;
    _swipe = _input = {};
    _steering[0] = _steering[1] = 0;
}

// The strings are separate from the C++ names: renaming a method leaves its registered name as it
// was.
REFLECT(VehicleControlUiView, Component)
{
    type.Operation("SetPrimaryAxis", &VehicleControlUiView::SetPrimaryAxis);
    type.Operation("SetSecondaryAxis", &VehicleControlUiView::SetSecondaryAxis);
    type.Operation("SetAcceleration", &VehicleControlUiView::SetAcceleration);
    type.Operation("SetSteering", &VehicleControlUiView::SetSteering);
    type.Operation("SetAccelerationSecondary", &VehicleControlUiView::SetAccelerationSecondary);
    type.Operation("SetSteeringSecondary", &VehicleControlUiView::SetSteeringSecondary);
    type.Operation("SetCameraDeltaY", &VehicleControlUiView::SetCameraDeltaY);
    type.Operation("SetBraking", &VehicleControlUiView::SetBraking);
    type.Operation("SetShifting", &VehicleControlUiView::SetShifting);
    type.Operation("SetSpeedUp", &VehicleControlUiView::SetSpeedUp);
    type.Operation("SetSpeedDown", &VehicleControlUiView::SetSpeedDown);
    type.Operation("SetSecondaryFire", &VehicleControlUiView::SetSecondaryFire);
    type.Operation("SwitchCamera", &VehicleControlUiView::SwitchCamera);
    type.Operation("ActivateHorn", &VehicleControlUiView::ActivateHorn);
    type.Operation("ToggleSiren", &VehicleControlUiView::ToggleSiren);
    type.Operation("ResetVehicle", &VehicleControlUiView::ResetVehicle);
    type.Operation("ExitVehicle", &VehicleControlUiView::ExitVehicle);
    type.Operation("ToggleVehicleMusic", &VehicleControlUiView::ToggleVehicleMusic);
    type.Operation("FirePrimary", &VehicleControlUiView::FirePrimary);
}

// ---- Keys

void VehicleControlKeyboardView::EachFrame()
{
    const Input& input = game().input();
    // The positive key wins when both are held.
    const auto axis = [&](Key positive, Key negative) {
        return input.Held(positive) ? 1.0f : input.Held(negative) ? -1.0f : 0.0f;
    };
    Hub::Vertical = axis(Key::W, Key::S);
    // Negated so that A gives -1 and D gives 1. With both held A wins; swapping the arguments
    // instead of negating would let D win.
    Hub::Horizontal = -axis(Key::A, Key::D);
    Hub::VerticalSecondary = axis(Key::Up, Key::Down);
    Hub::HorizontalSecondary = -axis(Key::Left, Key::Right);
    Hub::Braking = input.Held(Key::Space);
    Hub::Shifting = input.Held(Key::Shift);
    // Pressed rather than Held, so that one key stroke is true for one frame and doesn't run
    // through several gears.
    Hub::SpeedUp = input.Pressed(Key::PageUp);
    Hub::SpeedDown = input.Pressed(Key::PageDown);
    Hub::SecondaryFire = input.Held(Key::MouseRight);

    const auto raise = [&](Key key, Event<>& event) {
        if (input.Pressed(key))
            event.Raise();
    };
    raise(Key::G, Hub::OnResetVehicle);
    raise(Key::E, Hub::OnActivateHorn);
    raise(Key::C, Hub::OnSwitchCamera);
    raise(Key::O, Hub::OnExitVehicle);
    raise(Key::Y, Hub::OnActivateSiren);
    raise(Key::U, Hub::OnDeactivateSiren);
    raise(Key::I, Hub::OnToggleSiren);
    raise(Key::MouseLeft, Hub::OnPrimaryFire);
}

REFLECT(VehicleControlKeyboardView, Component) {}

} // namespace game
