#include "vehicles/cars/raycast_car.h"

#include "core/helpers/audio.h"
#include "flow/damage/damage.h"
#include "platform/game.h"
#include "vehicles/stunts/stunt_detect.h"

namespace game
{

void RaycastCar::WhenCreated()
{
    _vehicle = object().Find<VehicleParent>();
    _motor = object().FindDown<Motor>(Inactive::Included);
    _gearbox = object().FindDown<Gearbox>(Inactive::Included);
    _flipControl = object().FindDown<FlipControl>(Inactive::Included);
    _drivingAssist = object().FindDown<DrivingAssist>(Inactive::Included);
    _damage = object().Find<IDamage>();
    if (_damage)
    {
        _damage->OnDamaged().Add(this, &RaycastCar::OnDamaged);
        _damage->OnReset().Add(this, &RaycastCar::OnDamageReset);
        _damage->OnDead().Add(this, &RaycastCar::OnDead);
    }
    Audio::SetVelocityUpdateMode(object(), VelocityUpdate::EachStep);
    ShowSirenLights(false);
}

void RaycastCar::WhenEnabled()
{
    if (!_hasInput)
        _vehicle->handBrake = 1;
}

void RaycastCar::WhenDisabled()
{
    // Its sound ends with the car, and would leave the lights on for when it comes back.
    if (sirenAudio)
        sirenAudio->Stop();
    ShowSirenLights(false);
}

void RaycastCar::SetInput(const Handle<IVehicleInput>& input)
{
    _inputListeners.Clear();
    _input = input;
    _hasInput = bool(input);
    if (_hasInput)
    {
        _inputListeners.Add(input->ResetVehicle(), this, &RaycastCar::OnReset);
        _inputListeners.Add(input->ActivateHorn(), this, &RaycastCar::Horn);
        _inputListeners.Add(input->ActivateSiren(), this, &RaycastCar::ActivateSiren);
        _inputListeners.Add(input->DeactivateSiren(), this, &RaycastCar::DeactivateSiren);
        _inputListeners.Add(input->ToggleSiren(), this, &RaycastCar::ToggleSiren);
    }
    _vehicle->holdsHandBrakeWhenParked = !_hasInput;
    _motor->ignition = _hasInput;
    if (!_hasInput)
        _vehicle->handBrake = 1;
}

void RaycastCar::EachFrame()
{
    if (!_hasInput)
        return;
    const IVehicleInput* const input = _input.get();
    if (!input)
        return SetInput({});
    const float acceleration = input->GetAcceleration();
    const float steering = input->GetSteering();
    _vehicle->boostButton = input->GetShifting();
    _vehicle->accelerator = _vehicle->boostButton ? 1 : acceleration;
    _vehicle->brake = acceleration < 0 ? -acceleration : 0;
    _vehicle->steering = steering;
    _vehicle->handBrake = input->GetBraking() ? 1 : 0;
    _vehicle->airYaw = steering;
    _vehicle->airPitch = acceleration;
}

// ---- Simulation ---------------------------------------------------------------------------------------------

void RaycastCar::SetSimulated(bool on)
{
    if (_vehicleComponents.empty())
    {
        const auto gather = [this]<class Part>(std::type_identity<Part>) {
            for (const Handle<Part>& part : object().FindAllDown<Part>(Inactive::Included))
                _vehicleComponents.push_back(part);
        };
        gather(std::type_identity<VehicleParent>());
        gather(std::type_identity<Motor>());
        gather(std::type_identity<DrivingAssist>());
        gather(std::type_identity<Balance>());
        gather(std::type_identity<FlipControl>());
        gather(std::type_identity<SteeringWheel>());
        gather(std::type_identity<Gearbox>());
        gather(std::type_identity<Suspension>());
        gather(std::type_identity<CarWheel>());
    }
    _vehicle->body().SetKinematic(!on);
    for (const Handle<Component>& component : _vehicleComponents)
    {
        if (component)
            component->SetEnabled(on);
    }
}

Routine RaycastCar::Resetting()
{
    co_await PhysicsStep();
    Object& car = object();
    car.SetPose(car.position() + Vector3::Up, FromEuler({0, car.eulerAngles().y, 0}));
    _vehicle->body().SetVelocity({});
    _vehicle->body().SetAngularVelocity({});
    if (const Handle<StuntDetect> stunts = car.Find<StuntDetect>())
        stunts->Restart();
}

// ---- Damage -------------------------------------------------------------------------------------------------

void RaycastCar::OnDamaged() { _motor->health = Clamp01(_damage->GetHealthPercent() / MinSensitiveDamage); }

void RaycastCar::OnDamageReset()
{
    _motor->health = _damage->GetHealthPercent();
    _motor->boost = _motor->maxBoost;
    if (_flipControl)
        _flipControl->SetEnabled(true);
    if (_drivingAssist)
        _drivingAssist->SetEnabled(true);
}

void RaycastCar::OnDead()
{
    if (_flipControl)
        _flipControl->SetEnabled(false);
    if (_drivingAssist)
        _drivingAssist->SetEnabled(false);
    DeactivateSiren();
}

// ---- Horn and siren -----------------------------------------------------------------------------------------

void RaycastCar::Horn()
{
    if (hornAudio && !hornAudio->playing())
        hornAudio->Play();
}

void RaycastCar::ToggleSiren()
{
    if (!sirenAudio)
        return;
    if (sirenAudio->playing())
        sirenAudio->Stop();
    else
        sirenAudio->Play();
    ShowSirenLights(sirenAudio->playing());
}

void RaycastCar::ActivateSiren()
{
    if (!sirenAudio || sirenAudio->playing())
        return;
    // Several in one street don't wail as one.
    if (sirenAudio->clip)
        sirenAudio->SetTime(game().random().Float(0, sirenAudio->clip->length()));
    sirenAudio->Play();
    ShowSirenLights(true);
}

void RaycastCar::DeactivateSiren()
{
    if (!sirenAudio || !sirenAudio->playing())
        return;
    sirenAudio->Stop();
    ShowSirenLights(false);
}

void RaycastCar::ShowSirenLights(bool on)
{
    for (const Handle<Object>& light : sirenLights)
    {
        if (light)
            light->SetActive(on);
    }
}

REFLECT(RaycastCar, Component)
{
    type.Field("cameraSettings", &RaycastCar::cameraSettings).Optional();
    FIELDS(RaycastCar, cameraPositions)
    type.Field("hornAudio", &RaycastCar::hornAudio).Optional();
    type.Field("sirenAudio", &RaycastCar::sirenAudio).Optional();
    FIELDS(RaycastCar, sirenLights)
}

} // namespace game
