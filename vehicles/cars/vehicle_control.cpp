/*
 * Drives a car on four wheel colliders from an input and keeps its models, lights, smoke and
 * sounds in line with the physics. WhenCreated builds the colliders and effects that the rest
 * relies on, and SetInput switches the motor. EachFrame handles manual gear buttons, while
 * EachStep goes through speed, input, automatic gear, lights, wheels, torque and sound in that
 * order. Wheels come before torque because UpdateWheel may zero the _wantedRpm that Drive compares
 * with, and sets brakes that Drive may override. A collision raises the other car's _slip2, which
 * loosens its tyres and slows its steering for a while.
 */
#include "vehicles/cars/vehicle_control.h"

#include "platform/game.h"
#include "vehicles/cars/extra_lights.h"
#include "vehicles/cars/reset_car.h"

#include <algorithm>

namespace game
{

namespace
{

constexpr float MaxSoundVolume = 0.3f;
/// Turns a minute between two entries of the table.
constexpr float EfficiencyTableStep = 250;
// The 22 entries cover 0 to 5500 turns. The peak of 1.0 spans entries 7 and 8, from 1750 to just
// under 2250, so 2100 / 250 gives entry 8 and full torque.
constexpr std::array EfficiencyTable{0.6f, 0.65f, 0.7f, 0.75f, 0.8f, 0.85f, 0.9f,  1.0f, 1.0f, 0.95f, 0.8f,
                                     0.7f, 0.6f,  0.5f, 0.45f, 0.4f, 0.36f, 0.33f, 0.3f, 0.2f, 0.1f,  0.05f};
/// Of the speedometer, for each metre a second.
constexpr float SpeedPerMetre = 2.7f;

/// On the object, with the grip of this kind of car.
WheelCollider& AddCollider(Object& hub, const CarWheels& wheels, const CarSetting& setting)
{
    WheelCollider& collider = hub.Add<WheelCollider>();
    collider.travel = wheels.Distance;
    collider.spring = setting.springs;
    collider.damper = setting.dampers;
    collider.radius = wheels.Radius;
    collider.mass = wheels.Weight;
    collider.forwardFriction.extremumValue = 2;
    collider.forwardFriction.asymptoteValue = 5000;
    collider.forwardFriction.extremumSlip = 2;
    collider.forwardFriction.asymptoteSlip = 20;
    collider.sidewaysFriction.extremumValue = 2.8f;
    collider.sidewaysFriction.asymptoteValue = 7500;
    collider.sidewaysFriction.asymptoteSlip = 2;
    // Just a starting value: UpdateWheel sets both stiffnesses anew in each step from the current
    // slip.
    collider.forwardFriction.stiffness = collider.sidewaysFriction.stiffness = setting.stiffness;
    return collider;
}

/// Smoke and noise of a wheel that slides.
WheelEffect MakeEffect(Object& car, const Handle<ParticleSystem>& smokeTemplate, Vector3 position,
                       AudioMixerGroup* group)
{
    ParticleSystem& smoke = car.game().world().Instantiate(smokeTemplate, &car);
    smoke.object().SetName("WheelParticle");
    smoke.object().SetPosition(position);
    AudioSource& noise = smoke.object().Add<AudioSource>();
    noise.group = group;
    noise.loop = true;
    noise.volume = 0;
    noise.maxDistance = 50;
    noise.dopplerLevel = 5;
    noise.rollOff.keys = {{0, 1, KeyShape::Linear, KeyShape::Linear},
                          {0.2f, 0.7f, KeyShape::Linear, KeyShape::Linear},
                          {1, 0, KeyShape::Linear, KeyShape::Linear}};
    return {smoke, noise};
}

} // namespace

// ---- Making and switching -----------------------------------------------------------------------------------

void VehicleControl::WhenCreated()
{
    _carRigidbody = object().Find<Body>();
    _carRigidbody->SetCenterOfMass(carSetting.shiftCentre);
    // The flag starts out true. Once cleared here it stays false, because both shift methods set
    // it only for manual gears; an automatic car thus starts in reverse, gear 0.
    if (carSetting.automaticGear)
        _neutralGear = false;
    if (carSetting.carSteer)
        _steerRest = carSetting.carSteer->localEulerAngles();

    // The order matters: the loop takes indices 0 and 1 as front wheels and 2 and 3 as rear ones,
    // which never steer.
    const std::array models{carWheels.frontRight, carWheels.frontLeft, carWheels.backRight, carWheels.backLeft};
    AudioMixerGroup* const soundGroup = carSounds.IdleEngine ? carSounds.IdleEngine->group : nullptr;
    for (std::size_t i = 0; i < models.size(); ++i)
    {
        WheelComponent& wheel = _wheels[i];
        wheel.wheel = models[i];
        wheel.isRear = i >= 2;
        wheel.maxSteer = wheel.isRear ? 0 : carSetting.maxSteerAngle;
        wheel.drive = wheel.isRear ? carWheels.backWheelDrive : carWheels.frontWheelDrive;

        Object& hub = object().AddChild(wheel.wheel->name() + "WheelCollider");
        hub.SetLayer(wheelsLayerIndex);
        hub.SetPose(wheel.wheel->position(), object().rotation());
        // Local to the car, yet UpdateWheel also uses it as the local position of the wheel model,
        // so the model's parent has to share the car's frame.
        wheel.startPos = hub.localPosition();
        wheel.collider = AddCollider(hub, carWheels, carSetting);
        if (carParticles.brakeParticlePerfab)
            wheel.effect = MakeEffect(object(), carParticles.brakeParticlePerfab, hub.position(), soundGroup);
    }

    for (const Handle<Light>& light : carLights.brakeLights)
        _lightsProxies.Brake.emplace_back(light);
    for (const Handle<Light>& light : carLights.reverseLights)
        _lightsProxies.Reverse.emplace_back(light);
    _nitroEffect = NitroEffect(carSounds.nitro, {carParticles.shiftParticle1, carParticles.shiftParticle2});
    // UpdateSound blends all three loops together, so it runs only if none of them is absent.
    _hasMotorAudioSources = carSounds.IdleEngine && carSounds.LowEngine && carSounds.HighEngine;
    _engineEffects = {AudioProxy(carSounds.IdleEngine), AudioProxy(carSounds.LowEngine),
                      AudioProxy(carSounds.HighEngine)};
}

void VehicleControl::SetInput(const Handle<IVehicleInput>& input)
{
    // Setting the same input again must not restart the engine loops or subscribe anew.
    if (input == _vehicleInput || (!input && !_vehicleInput))
        return;
    _vehicleInput = input;
    _motorActive = bool(input);
    AddListeners();
    for (AudioProxy* const layer : {&_engineEffects.Idle, &_engineEffects.Low, &_engineEffects.High})
    {
        if (_motorActive)
            layer->Play();
        else
            layer->Stop();
    }
}

void VehicleControl::AddListeners()
{
    // Clearing first keeps repeated calls, from SetInput and WhenEnabled, from subscribing twice,
    // and drops the previous input's events.
    _inputListeners.Clear();
    if (!_vehicleInput)
        return;
    if (const Handle<ResetCar> reset = object().Find<ResetCar>())
        _inputListeners.Add(_vehicleInput->ResetVehicle(), reset.get(), &ResetCar::Restore);
    if (const Handle<ExtraLights> lights = object().Find<ExtraLights>())
        _inputListeners.Add(_vehicleInput->ActivateHorn(), lights.get(), &ExtraLights::Toggle);
}

void VehicleControl::WhenEnabled()
{
    // WhenDisabled leaves _vehicleInput in place, so enabling takes up the same driver again.
    _motorActive = bool(_vehicleInput);
    AddListeners();
}

void VehicleControl::WhenDisabled()
{
    _inputListeners.Clear();
    _motorActive = false;
}

// ---- Gears --------------------------------------------------------------------------------------------------

void VehicleControl::EachFrame()
{
    if (carSetting.automaticGear || !_vehicleInput)
        return;
    const bool wantsUp = _vehicleInput->GetSpeedShiftUp();
    // The exchange has to stand on the left, where it runs in every frame. Behind wantsUp it would
    // never store a release, and only the first press would count.
    if (!std::exchange(_wantsUp, wantsUp) && wantsUp)
        ShiftUp();
    const bool wantsDown = _vehicleInput->GetSpeedShiftDown();
    if (!std::exchange(_wantsDown, wantsDown) && wantsDown)
        ShiftDown();
}

void VehicleControl::ShiftUp()
{
    const float now = game().clock().time();
    if (now < _shiftDelay || _currentGear >= int(carSetting.gears.size()) - 1)
        return;
    if (carSounds.switchGear)
        carSounds.switchGear->Play();
    // A clock time before which both shift methods refuse: one second after shifting up, a tenth
    // after shifting down. _shiftTime is a separate countdown that only UpdateSound uses.
    _shiftDelay = now + 1;
    _shiftTime = 1.5f;
    // By hand the way from reverse leads through neutral.
    if (!carSetting.automaticGear && _currentGear == 0 && !_neutralGear)
    {
        _neutralGear = true;
        return;
    }
    _neutralGear = false;
    ++_currentGear;
}

void VehicleControl::ShiftDown()
{
    const float now = game().clock().time();
    if (now < _shiftDelay || (_currentGear == 0 && !_neutralGear))
        return;
    if (carSounds.switchGear)
        carSounds.switchGear->Play();
    _shiftTime = 2;
    _shiftDelay = now + 0.1f;
    if (!carSetting.automaticGear && _currentGear <= 1)
    {
        // First, neutral, reverse.
        _neutralGear = _currentGear == 1;
        // Cleared only after the line above has read it. From first this gives neutral; from
        // neutral, which is also gear 0, it gives reverse.
        _currentGear = 0;
        return;
    }
    --_currentGear;
}

void VehicleControl::ChooseGear()
{
    // Changing between reverse and first depends on the direction of the throttle and needs a
    // speed below 5. Engine speed decides the other shifts, and the last branch stops at first so
    // that low turns never lead into reverse.
    if (_currentGear == 0 && _accel > 0)
    {
        if (_speed < 5)
            ShiftUp();
    }
    else if (_currentGear == 1 && _accel < 0)
    {
        if (_speed < 5)
            ShiftDown();
    }
    else if (_motorRPM > carSetting.shiftUpRPM && _accel > 0 && _speed > 10 && !_brake)
        ShiftUp();
    else if (_motorRPM < carSetting.shiftDownRPM && _currentGear > 1)
        ShiftDown();
}

// ---- A step -------------------------------------------------------------------------------------------------

void VehicleControl::EachStep()
{
    Body& body = *_carRigidbody;
    // A sleeping body skips the whole step, so a car with a driver is kept awake to respond to the
    // throttle.
    if (_motorActive)
        body.Wake();
    if (body.sleeping())
        return;
    _speed = Length(body.velocity()) * SpeedPerMetre;
    // A loss of more than 10 within one step counts as a crash and loosens the tyres: from 60 down
    // to 45, _slip becomes 60 / 15 = 4.
    if (_speed < _lastSpeed - 10 && _slip < 10)
        _slip = _lastSpeed / 15;
    _lastSpeed = _speed;
    _slip2 = MoveTowards(_slip2, 0, 0.1f);

    ReadInput();
    if (carSetting.carSteer)
        carSetting.carSteer->SetLocalEulerAngles({_steerRest.x, _steerRest.y, _steerRest.z - _steer * 120});
    if (carSetting.automaticGear)
        ChooseGear();

    if (_speed < 1)
        _backward = true;
    // In reverse, after the car has nearly stopped, the throttle's sign is flipped below a speed
    // of 100 (-10 times the default ratio of -10). Pulling back then counts as driving in
    // UpdateWheel, and the negative ratio in Drive turns the torque backward. ChooseGear has to
    // run before this, as it needs the sign the driver gave.
    if (_currentGear != 0)
        _backward = false;
    else if (_backward && _speed < -10 * carSetting.gears[0])
        _accel = -_accel;

    UpdateLights();
    // Full throttle brings this towards 550 / (1 - 0.9) = 5500 over many steps, starting with 550
    // and 1045; without throttle it fades by a tenth a step.
    _wantedRpm = _accel * 550 + _wantedRpm * 0.9f;
    float wheelsRpm = 0;
    int driven = 0;
    for (WheelComponent& wheel : _wheels)
    {
        if (wheel.drive)
        {
            // In neutral, or when braking in reverse or first, the engine follows the throttle
            // instead of the wheels, so it can rev while the car stands.
            const bool isIdling = _neutralGear || (_brake && _currentGear < 2);
            wheelsRpm += isIdling ? _accel * carSetting.idleRPM : wheel.collider->rpm();
            ++driven;
        }
        UpdateWheel(wheel);
    }
    Drive(UpdateBoost(), driven > 1 ? wheelsRpm / float(driven) : wheelsRpm);
    if (_hasMotorAudioSources)
        UpdateSound();
}

void VehicleControl::ReadInput()
{
    const IVehicleInput* const input = _motorActive ? _vehicleInput.get() : nullptr;
    // Without a driver or any driven wheel the controls are zeroed, and UpdateWheel then holds the
    // wheels with its coasting brake of 1000.
    if (!input || (!carWheels.frontWheelDrive && !carWheels.backWheelDrive))
    {
        _steer = _accel = 0;
        _brake = _shifting = false;
        return;
    }
    _accel = input->GetAcceleration();
    // At most 0.2 a step, so going from straight to 1 takes five steps.
    _steer = MoveTowards(_steer, input->GetSteering(), 0.2f);
    _brake = input->GetBraking();
    _shifting = input->GetShifting();
}

void VehicleControl::UpdateLights()
{
    const auto shine = [&](std::vector<CarLightProxy>& lights, bool on) {
        for (CarLightProxy& light : lights)
        {
            // Lights fade by 0.01 a step, 40 steps up to 0.4, but go out at once when the motor is
            // off. The light's own intensity holds the progress.
            const float intensity = _motorActive ? MoveTowards(light.intensity(), on ? 0.4f : 0, 0.01f) : 0;
            light.SetIntensity(intensity);
            light.SetState(intensity > 0);
        }
    };
    shine(_lightsProxies.Brake, _brake || _accel < 0 || _speed < 1);
    shine(_lightsProxies.Reverse, _speed > 2 && _currentGear == 0);
}

void VehicleControl::UpdateWheel(WheelComponent& wheel)
{
    WheelCollider& collider = *wheel.collider;
    const float ease = _speed > 1 ? 0.002f : 0.02f;
    // Puts the wheel back to the angle last stored while rolling, so that its model looks locked
    // instead of turning on.
    const auto brake = [&] {
        _wantedRpm = 0;
        collider.brakeTorque = carSetting.brakePower;
        wheel.rotation = _wheelRotate;
    };
    if (!_brake && _accel >= 0)
    {
        collider.brakeTorque = _accel == 0 || _neutralGear ? 1000 : 0;
        // _slip is shared by the four wheels and eased once for each of them. Near a standstill it
        // heads for 0.01, which makes the tyres grip hard and keeps the car from creeping.
        const float loose = _speed > 100 ? std::fabs(_steer) + 1 : _speed > 0 ? 1.5f : 0.01f;
        _slip = Lerp(_slip, loose, 0.02f);
        _wheelRotate = wheel.rotation;
    }
    else if (!_brake)
    {
        _slip = Lerp(_slip, 1, ease);
        brake();
    }
    else if (!wheel.isRear && _accel >= 0)
        collider.brakeTorque = 0;
    else
    {
        // Rear wheels come here whenever the brake is on, front wheels only if the throttle is
        // also negative. The brake alone therefore holds just the rear, and throttle on top of it
        // eases the slip towards 5.
        _slip = _accel > 0 ? Lerp(_slip, 5, Clamp01(_accel * 0.01f)) : Lerp(_slip, 1, ease);
        brake();
    }
    // More slip means less grip: with the default stiffness of 2, a total slip of 4 leaves 0.5.
    // The floor avoids dividing by zero, as both slips start at 0.
    collider.forwardFriction.stiffness = collider.sidewaysFriction.stiffness =
        carSetting.stiffness / std::max(_slip + _slip2, 1e-4f);
    collider.sidewaysFriction.extremumSlip = std::fabs(_steer) + 0.2f;

    // One turn a minute is 6 degrees a second, so 100 rpm over 0.02 s adds 12 degrees.
    wheel.rotation = Repeat(wheel.rotation + game().clock().frameTime() * collider.rpm() * 6, 360);
    wheel.rotation2 = Lerp(wheel.rotation2, collider.steerAngle, 0.1f);
    Vector3 place = wheel.startPos;
    if (collider.grounded())
    {
        UpdateSkid(wheel);
        // Height of the hub over the contact along the car's up axis. At scale 1, a height of 0.5
        // and a radius of 0.4 lower the model by 0.1; it never rises above its starting place.
        const float down = Dot(collider.object().position() - collider.contact, object().up());
        const float drop = down / object().scale().x - collider.radius;
        place.y = Clamp(wheel.startPos.y - drop, -10, wheel.startPos.y);
    }
    else
    {
        wheel.effect.SetEmission(false);
        wheel.effect.StopSound();
        place.y -= carWheels.Distance;
        // Added for each wheel in the air, so a car with all four off the ground is pushed down
        // with 2000.
        _carRigidbody->AddForce({0, -500, 0});
    }
    wheel.wheel->SetLocalPosition(place);
    wheel.wheel->SetLocalRotation(FromEuler({wheel.rotation, wheel.rotation2, 0}));
}

void VehicleControl::UpdateSkid(WheelComponent& wheel)
{
    const float slip = std::fabs(wheel.collider->sidewaysSlip);
    // Needs a grounded wheel, which UpdateWheel checks before calling.
    const std::string& ground = wheel.collider->ground->object().tag();
    bool isLoose = false;
    // The search runs on after a match, so the last entry with the tag wins. Without a match the
    // effect keeps its former clip and colour.
    for (const HitGround& kind : carSetting.hitGround)
    {
        if (kind.tag != ground)
            continue;
        const bool isSliding = (slip > 0.5f || _brake) && _speed > 1;
        wheel.effect.SetSound(isSliding ? kind.brakeSound : kind.groundSound);
        wheel.effect.SetColor(kind.brakeColor);
        isLoose = kind.grounded;
    }
    const auto skid = [&](float volume) {
        wheel.effect.SetEmission(true);
        wheel.effect.SetSoundVolume(volume);
        wheel.effect.PlaySound();
    };
    const bool isSliding = (slip > 0.6f || _brake) && _speed > 1;
    if (isLoose && _speed > 5 && !_brake && _motorActive)
        skid(0.15f);
    else if (_motorActive && isSliding && (wheel.isRear || _accel < 0))
        skid(0.33f);
    else
    {
        wheel.effect.SetEmission(false);
        wheel.effect.SetSoundVolume(Lerp(wheel.effect.volume(), 0, game().clock().frameTime() * 10));
    }
}

float VehicleControl::UpdateBoost()
{
    const float step = game().clock().frameTime();
    // A full boost drains in ten seconds at 10 a second and refills at half that rate. Once empty,
    // _shiftMotor blocks it until more than 20 has returned, about four seconds later, which
    // prevents stuttering at zero.
    if (_shifting && _currentGear > 1 && _speed > 50 && _shiftMotor && std::fabs(_steer) < 0.2f)
    {
        if (_powerShift <= 0)
            _shiftMotor = false;
        _powerShift = MoveTowards(_powerShift, 0, step * 10);
        const bool isLeft = _powerShift > 0;
        _nitroEffect.Update(1, 10, isLeft ? 50 : 0, 10, MaxSoundVolume, step);
        return isLeft ? carSetting.shiftPower : carSetting.carPower;
    }
    if (_powerShift > 20)
        _shiftMotor = true;
    _powerShift = MoveTowards(_powerShift, 100, step * 5);
    _nitroEffect.Update(0, 2, 0, 10, MaxSoundVolume, step);
    return carSetting.carPower;
}

void VehicleControl::Drive(float torque, float wheelsRpm)
{
    // The gear list needs an entry for every gear in use, including reverse at index 0.
    const float ratio = carSetting.gears[std::size_t(_currentGear)];
    _motorRPM = _motorRPM * 0.95f + std::fabs(ratio * wheelsRpm) * 0.05f;
    // Falling back to 5200 rather than stopping at 5500 makes the turns flutter at the top, where
    // efficiency is down to 0.1.
    if (_motorRPM > 5500)
        _motorRPM = 5200;
    const int entry = std::min(int(_motorRPM / EfficiencyTableStep), int(EfficiencyTable.size()) - 1);
    const float efficiency = EfficiencyTable[std::size_t(entry)];
    const float limit = _currentGear == 0 ? carSetting.LimitBackwardSpeed : carSetting.LimitForwardSpeed;
    for (WheelComponent& wheel : _wheels)
    {
        WheelCollider& collider = *wheel.collider;
        if (wheel.drive)
        {
            if (std::fabs(collider.rpm()) > std::fabs(_wantedRpm) || _brake || _accel == 0 || _neutralGear)
                collider.motorTorque = 0;
            else if (_speed < limit)
                collider.motorTorque = torque * ratio * efficiency + collider.motorTorque * 0.9f;
            else
            {
                collider.motorTorque = 0;
                collider.brakeTorque = 2000;
            }
        }
        const float most = carSetting.maxSteerAngle;
        // After a hard hit or while braking, steering only creeps towards its target. Otherwise
        // speed narrows it: with a maximum of 25 degrees, full steering at speed 100 gives 25 / 4
        // = 6.25.
        if (_brake || _slip2 > 2)
            collider.steerAngle = Lerp(collider.steerAngle, _steer * wheel.maxSteer, 0.02f);
        else
            collider.steerAngle = _steer * wheel.maxSteer / Clamp(_speed / most, 1, most);
    }
}

void VehicleControl::UpdateSound()
{
    _shiftTime = MoveTowards(_shiftTime, 0, 0.1f);
    const float last = _pitch;
    // With the defaults, 1500 turns give 1000 / 2000 + 1.2 = 1.7. Clamp returns exactly 1 at about
    // 100 turns or fewer, so the comparison below is reliable.
    _pitch = Clamp((_motorRPM - carSetting.idleRPM) / (carSetting.shiftUpRPM - carSetting.idleRPM) + 1.2f, 1, 10);
    auto& [idle, low, high] = _engineEffects;
    if (_pitch == 1)
    {
        idle.LerpVolume(MaxSoundVolume, 0.1f);
        low.LerpVolume(MaxSoundVolume / 2, 0.1f);
        high.LerpVolume(0, 0.1f);
        return;
    }
    idle.LerpVolume(std::max(0.36f - _pitch, 0.0f), 0.1f);
    // A recent shift holds the high loop back until _shiftTime has run out, about 15 steps after
    // shifting up and 20 after shifting down.
    const bool isPulling = (_pitch > last || _accel > 0) && _shiftTime == 0;
    low.LerpVolume(isPulling ? 0 : MaxSoundVolume / 2, isPulling ? 0.2f : 0.1f);
    high.LerpVolume(isPulling ? MaxSoundVolume : 0, isPulling ? 0.1f : 0.2f);
    low.SetPitch(_pitch);
    high.SetPitch(_pitch);
}

// ---- Collisions ---------------------------------------------------------------------------------------------

void VehicleControl::OnContactBegin(const Contact& contact)
{
    const Handle<VehicleControl> other = contact.other->object().FindUp<VehicleControl>();
    if (!other || !contact.otherBody)
        return;
    const Vector3 velocity = contact.relativeVelocity();
    // Each car loosens the other one, not itself. A relative speed of 3 gives 15, and from 4 on
    // the cap of 20 holds, which takes 200 steps to fade.
    other->_slip2 = std::min(Length(velocity) * 5, 20.0f);
    if (Dot(contact.ownVelocity, velocity) >= 0)
        _carRigidbody->AddForceAt(velocity * (contact.otherBody->mass() * 50), contact.point);
}

void VehicleControl::OnContactStay(const Contact& contact)
{
    if (!contact.other)
        return;
    // Replaces even a higher value from the first impact. After parting, steering stays sluggish
    // for about 80 steps, until _slip2 has dropped to 2.
    if (const Handle<VehicleControl> other = contact.other->object().FindUp<VehicleControl>())
        other->_slip2 = 10;
}

REFLECT(CarWheels)
{
    FIELDS(CarWheels, frontWheelDrive, frontRight, frontLeft, backWheelDrive, backRight, backLeft)
    FIELDS(CarWheels, Radius, Weight, Distance)
}
REFLECT_FIELDS(CarLights, brakeLights, reverseLights)
REFLECT(CarSounds)
{
    type.Field("IdleEngine", &CarSounds::IdleEngine).Optional();
    type.Field("LowEngine", &CarSounds::LowEngine).Optional();
    type.Field("HighEngine", &CarSounds::HighEngine).Optional();
    type.Field("nitro", &CarSounds::nitro).Optional();
    type.Field("switchGear", &CarSounds::switchGear).Optional();
}
REFLECT(CarParticles)
{
    type.Field("brakeParticlePerfab", &CarParticles::brakeParticlePerfab).Optional();
    type.Field("shiftParticle1", &CarParticles::shiftParticle1).Optional();
    type.Field("shiftParticle2", &CarParticles::shiftParticle2).Optional();
}
REFLECT(HitGround)
{
    FIELDS(HitGround, tag, grounded, brakeColor)
    type.Field("brakeSound", &HitGround::brakeSound).Optional();
    type.Field("groundSound", &HitGround::groundSound).Optional();
}
REFLECT(CarSetting)
{
    type.Field("carSteer", &CarSetting::carSteer).Optional();
    FIELDS(CarSetting, hitGround, cameraSwitchView, springs, dampers, stiffness, carPower, shiftPower, brakePower)
    FIELDS(CarSetting, maxSteerAngle, shiftCentre, shiftDownRPM, shiftUpRPM, idleRPM, automaticGear, gears)
    FIELDS(CarSetting, LimitBackwardSpeed, LimitForwardSpeed)
}
REFLECT(VehicleControl, Component)
{
    FIELDS(VehicleControl, wheelsLayerIndex, carWheels, carLights, carSounds, carParticles, carSetting)
}
REFLECT(TavoCar, Component)
{
    // Needed by nearly all of TavoCar's methods, which use it without checking.
    FIELDS(TavoCar, vehicleControl)
    type.Field("cameraSettings", &TavoCar::cameraSettings).Optional();
}

} // namespace game
