/*
 * Turns a driver's inputs into the motion of one body on sprung wheels. In each step EachStep
 * reads the local velocity, Pull and SteerAngle make a pull and an angle of the inputs, and
 * WorkWheels shares them out as torques before StepWheels runs. ReadGround then sums up the
 * contacts, and its count decides the rest: TurnInTheAir with no wheel down, otherwise HoldRoll
 * and DampSpin. EachFrame only poses the visible wheels from those results. The parts found in
 * WhenCreated may be missing or switched off, which On reports as null at each use.
 */
#include "platform/cars/raycastcar.h"

#include "platform/game.h"
#include "platform/scene/layers.h"

#include <algorithm>

namespace platform
{

namespace
{

/// The part, unless it is missing or switched off.
template <class T>
T* On(const Handle<T>& part)
{
    T* const found = part.get();
    return found && found->activeAndEnabled() ? found : nullptr;
}

/// Slower than this a vehicle may change between forward and reverse (metres a second).
constexpr float TurningPoint = 0.5f;

} // namespace

// ---- Parts --------------------------------------------------------------------------------------------------

void Gearbox::Shift(int gear)
{
    // Gears index topSpeeds, reverse and neutral included, so shifting up from the last gear
    // changes nothing.
    gear = int(Clamp(float(gear), 0, float(topSpeeds.size()) - 1));
    // The automatic choice may ask for the same gear step after step; listeners hear only of
    // changes.
    if (gear == currentGear)
        return;
    currentGear = gear;
    OnShifted.Raise();
}

// Takes the speed in kilometres an hour, negative when rolling backwards, and moves by at most one
// forward gear a call.
void Gearbox::Choose(float speed, float accelerator)
{
    const float edge = TurningPoint * KilometresPerHour;
    if (accelerator < 0 && speed < edge)
        return Shift(Reverse);
    if (accelerator == 0 && std::fabs(speed) < edge)
        return Shift(Neutral);
    // Still rolling backwards without a wish to reverse: the gear waits until the car is slow
    // enough.
    if (speed < -edge)
        return;
    if (currentGear <= Neutral)
        return Shift(Neutral + 1);
    const auto top = [&](int gear) { return topSpeeds[std::size_t(gear)]; };
    // The gap between the two limits keeps the gears from flickering. With tops of 40 and 80,
    // first goes up above 38 and second comes down below 28.
    if (speed > top(currentGear) * 0.95f)
        Shift(currentGear + 1);
    else if (currentGear > Neutral + 1 && speed < top(currentGear - 1) * 0.7f)
        Shift(currentGear - 1);
}

void CarWheel::WhenCreated()
{
    const Handle<Suspension> suspension = object().FindUp<Suspension>();
    if (!generatesHardCollider || !suspension)
        return;
    // Above what the wheel rolls over: a kerb must not throw the car up.
    SphereCollider& hard = suspension->object().Add<SphereCollider>();
    // The sphere reaches from 0.55 of the wheel's radius below the suspension's origin to 0.95
    // above it.
    hard.center = {0, suspension->radius * 0.2f, 0};
    hard.radius = suspension->radius * 0.75f;
    hard.SetFriction(0);
    // Kept so that OnContactBegin can tell a wheel's touch from a crash.
    _hard = hard;
}

void CarWheel::SetHardCollider(bool on)
{
    if (_hard)
        _hard->SetEnabled(on);
}

// ---- The vehicle --------------------------------------------------------------------------------------------

void RaycastVehicle::WhenCreated()
{
    _body = object().Find<Body>();
    // Parts that are switched off are found as well, so that they work once they are switched on.
    _motor = object().FindDown<Motor>(Inactive::Included);
    _gearbox = object().FindDown<Gearbox>(Inactive::Included);
    _steeringWheel = object().FindDown<SteeringWheel>(Inactive::Included);
    _assist = object().FindDown<DrivingAssist>(Inactive::Included);
    _balance = object().FindDown<Balance>(Inactive::Included);
    _flipControl = object().FindDown<FlipControl>(Inactive::Included);
    _suspensions = object().FindAllDown<Suspension>(Inactive::Included);
    for (const Handle<Suspension>& suspension : _suspensions)
    {
        suspension->mount = object().ToLocalPoint(suspension->object().position());
        suspension->drop = suspension->rest * suspension->travel;
        // Added even when there is none: EachFrame pairs wheels and suspensions by index.
        _wheels.push_back(suspension->object().FindDown<CarWheel>(Inactive::Included));
    }
    const auto ahead = [](const Handle<Suspension>& wheel) { return wheel->mount.z; };
    if (!_suspensions.empty())
    {
        const auto [rear, front] = std::ranges::minmax(_suspensions, {}, ahead);
        // EachStep divides by this, so wheels that all sit on one axle must not make it zero.
        _wheelbase = std::max(front->mount.z - rear->mount.z, 0.5f);
    }
    _standing.reserve(_suspensions.size());
    // Without named layers, ground is whatever the car's own layer collides with and rays may hit.
    _groundMask = groundLayers.empty() ? game().layers().CollisionMask(object().layer()) & game().layers().rayMask()
                                       : game().layers().Mask(groundLayers);
    // Gives RollToLand a height to measure from before a wheel has touched anything.
    _ground = {object().position(), object().forward(), Vector3::Up};
}

Vector3 RaycastVehicle::velocity() const { return _body->velocity(); }
Vector3 RaycastVehicle::localVelocity() const { return object().ToLocalDirection(velocity()); }
Vector3 RaycastVehicle::localAngularVelocity() const { return object().ToLocalDirection(_body->angularVelocity()); }

// Takes metres a second and returns a pull for each unit of mass; WorkWheels multiplies it by the
// mass. The motor's pitch and boost are updated on the way, even when no pull results.
float RaycastVehicle::Pull(float wish, float speed, float step)
{
    Motor* const motor = On(_motor);
    if (!motor)
        return 0;
    const float kilometres = speed * KilometresPerHour;
    Gearbox* const gearbox = On(_gearbox);
    // With the ignition off the wish counts as zero, so the gearbox falls to neutral once the car
    // is slow.
    if (gearbox && gearbox->automatic)
        gearbox->Choose(kilometres, motor->ignition ? wish : 0);

    const float top = gearbox ? gearbox->topSpeeds[std::size_t(gearbox->currentGear)] : motor->pull.length();
    const float strain = top > 0 ? std::fabs(kilometres) / top : 0;
    // Accelerating at a standstill still raises the pitch, by up to a quarter.
    const float pitch = motor->ignition ? std::max(strain, std::fabs(wish) * 0.25f) : 0;
    motor->_targetPitch = MoveTowards(motor->_targetPitch, Clamp01(pitch), step * 2);
    motor->_boosting = motor->ignition && boostButton && motor->boost > 0;
    // A full store lasts boostSeconds: 100 over 4 seconds drains 25 a second.
    if (motor->_boosting)
        motor->boost = std::max(motor->boost - motor->maxBoost / motor->boostSeconds * step, 0.0f);
    // Only after the lines above, so that the pitch sinks to zero when the motor is switched off.
    if (!motor->ignition)
        return 0;
    const bool isManual = gearbox && !gearbox->automatic;
    // By hand the driver must shift: at the gear's top speed the pull ends, while an automatic
    // gearbox has no such cut.
    if (isManual && (strain >= 1 || gearbox->currentGear == Gearbox::Neutral))
        return 0;
    const bool isTooFastBackwards = wish < 0 && -kilometres > motor->reverseTopSpeed;
    const float power = motor->health * (motor->_boosting ? 1 + motor->boostPower : 1);
    return isTooFastBackwards ? 0 : wish * power * motor->pull.Evaluate(std::fabs(kilometres));
}

float RaycastVehicle::SteerAngle(Vector3 speed, float step)
{
    SteeringWheel* const wheel = On(_steeringWheel);
    if (!wheel)
        return 0;
    wheel->_input = MoveTowards(wheel->_input, steering, wheel->quickness * step);
    const float slow = 1 - Clamp01(std::fabs(speed.z) * KilometresPerHour / wheel->fastSpeed);
    // The square lets the angle shrink early: with 30 degrees slow, 10 fast and half of fastSpeed,
    // the share is 0.25 and full steering gives 15.
    const float angle = wheel->_input * Lerp(wheel->fastAngle, wheel->slowAngle, slow * slow);
    const DrivingAssist* const assist = On(_assist);
    // At low speed the direction of travel says little, and in reverse it would point the wrong
    // way.
    if (!assist || speed.z < 5)
        return angle;
    const float slide = std::atan2(speed.x, speed.z) * RadiansToDegrees;
    // Steers towards where the car is really going: sliding 20 degrees to the right with a
    // counterSteer of 0.5 adds 10. The sum stays within the full steering angle.
    return Clamp(angle + slide * assist->counterSteer, -wheel->slowAngle, wheel->slowAngle);
}

void RaycastVehicle::EachStep()
{
    _crashed = false;
    Body* const body = _body.get();
    if (!body || body->kinematic())
        return;
    const float step = game().clock().frameTime();
    const bool isDriven = On(_motor) && _motor->ignition;
    // A sleeping body would return below and never answer the accelerator.
    if (isDriven)
        body->Wake();
    if (body->sleeping())
    {
        _slide = 0;
        return;
    }

    const Vector3 speed = localVelocity();
    // Accelerating against the motion brakes first: at 10 metres a second forwards, an accelerator
    // of -1 gives no pull and full braking, until the speed is down to the turning point.
    const bool turnsRound = accelerator * speed.z < 0 && std::fabs(speed.z) > TurningPoint;
    const float wish = turnsRound ? 0 : accelerator;
    // What brakes on the way forward would hold the car from reversing.
    const float braking = turnsRound ? std::max(brake, std::fabs(accelerator)) : accelerator < 0 ? 0 : brake;
    const float rolling = wish != 0 || !isDriven ? 0 : speed.z < 0 ? coastingBackwards : coasting;
    const float pull = Pull(wish, speed.z, step);
    const float angle = SteerAngle(speed, step);

    // Collected anew each step, as suspensions may be switched on and off; the brake is shared
    // among these.
    _standing.clear();
    for (const Handle<Suspension>& suspension : _suspensions)
    {
        if (On(suspension))
            _standing.push_back(suspension.get());
    }
    if (_standing.empty())
        return;
    WorkWheels({.steerAngle = angle,
                .pull = pull,
                .braking = brakes * braking + rolling,
                .handBrake = holdsHandBrakeWhenParked && !isDriven ? 1 : handBrake,
                .isDriven = isDriven});
    StepWheels(*body, _standing, _groundMask, step);
    _wheelsMoved = true;
    ReadGround();
    if (_groundedWheels == 0)
        return TurnInTheAir(step);
    // On the ground the air controls lock again, so each jump asks for a released stick first.
    _isPitchFree = _isYawFree = false;
    if (_groundedWheels < int(_standing.size()))
        HoldRoll();
    // The turn rate that steering angle and wheelbase call for: 10 metres a second, 10 degrees and
    // 2.5 metres give about 0.7 radians a second.
    if (isDriven)
        DampSpin(speed.z * std::tan(angle * DegreesToRadians) / _wheelbase, step);
}

void RaycastVehicle::WorkWheels(const WheelWork& work)
{
    const float mass = _body->mass();
    const DrivingAssist* const assist = On(_assist);
    const Balance* const balance = On(_balance);
    const auto isStanding = [](const Handle<Suspension>& wheel) { return On(wheel) != nullptr; };
    const auto driven = std::ranges::count_if(
        _suspensions, [&](const Handle<Suspension>& wheel) { return isStanding(wheel) && wheel->driven; });
    for (const Handle<Suspension>& each : _suspensions)
    {
        if (!isStanding(each))
            continue;
        Suspension& wheel = *each;
        wheel.steerAngle = work.steerAngle * wheel.steering;
        // Torque is force times radius: a pull of 5, a mass of 1000, a radius of 0.3 and two
        // driven wheels give 750 each. The count is at least one here, as this wheel is part of
        // it.
        wheel.motorTorque = wheel.driven ? work.pull * mass * wheel.radius / float(driven) : 0;
        wheel.brakeTorque = work.braking * mass * wheel.radius / float(_standing.size());
        if (assist && assist->holdsGrip && wheel.ground)
        {
            // Held to 95 percent of load times friction times radius, for motor and brake alike.
            const float most = wheel.load * wheel.radius * wheel.forwardFriction.At(0) * 0.95f;
            wheel.motorTorque = Clamp(wheel.motorTorque, -most, most);
            wheel.brakeTorque = std::min(wheel.brakeTorque, most);
        }
        // Added after the limit above, so the hand brake can lock a wheel in spite of the assist.
        if (wheel.handBraked)
            wheel.brakeTorque += work.handBrake * mass * 10 * wheel.radius;
        // Only a driven car loses sideways grip to the hand brake; a parked one keeps it and stays
        // put.
        wheel.sidewaysFriction.stiffness =
            wheel.handBraked ? Lerp(1, handBrakeGrip, work.isDriven ? work.handBrake : 0) : 1;
        wheel.lever = balance ? balance->lean : 1;
    }
}

void RaycastVehicle::DampSpin(float wanted, float step)
{
    const DrivingAssist* const assist = On(_assist);
    if (!assist)
        return;
    const Vector3 up = object().up();
    const float spin = Dot(_body->angularVelocity(), up);
    // Free is the range from the wanted rate to half a radian a second the other way, and at least
    // that much both ways. With 0.7 wanted, a spin of 1.2 has an excess of 0.5.
    const float excess = spin - Clamp(spin, std::min(wanted, -0.5f), std::max(wanted, 0.5f));
    _body->SetAngularVelocity(_body->angularVelocity() - up * (excess * Clamp01(assist->spinDamping * step)));
}

void RaycastVehicle::HoldRoll()
{
    // Radians, and the seconds within which it comes to rest there.
    constexpr float MostRoll = 0.45f;
    constexpr float Easing = 0.2f;
    // Metres a second. Half over the edge of a quay nothing lifts it: there it falls.
    constexpr float Lifted = 0.3f;
    if (!On(_flipControl) || velocity().y < Lifted)
        return;
    const float spin = localAngularVelocity().z;
    // The nearer to the limit, the slower it may roll on: at 0.35 radians 0.1 is left, which
    // allows 0.5 a second.
    const float most = std::max(MostRoll - std::fabs(roll()), 0.0f) / Easing;
    // Acts only on a spin that leads further over; rolling back upright is left alone.
    if (spin * roll() > 0 && std::fabs(spin) > most)
        _body->SetAngularVelocity(_body->angularVelocity() - object().forward() * (spin - Clamp(spin, -most, most)));
}

void RaycastVehicle::TurnInTheAir(float step)
{
    constexpr float LetGo = 0.2f;
    // An input still held from the take-off does nothing until it has once been let go; from then
    // on it counts until the wheels touch down.
    _isPitchFree |= std::fabs(airPitch) < LetGo;
    _isYawFree |= std::fabs(airYaw) < LetGo;
    const float pitch = _isPitchFree ? airPitch : 0;
    const float yaw = _isYawFree ? airYaw : 0;
    const FlipControl* const control = On(_flipControl);
    if (!control)
        return;
    Vector3 spin = localAngularVelocity();
    // Roll is not the driver's: it is led towards a landing on the wheels.
    spin.z = MoveTowards(spin.z, RollToLand(spin.z), control->acceleration * step);
    if (pitch == 0)
        spin.x *= 1 - Clamp01(control->steadying * step);
    const auto turn = [&](float& axis, float wish) {
        // A faster turn of its own is left alone.
        const bool isFaster = axis * wish > 0 && std::fabs(axis) > control->speed * std::fabs(wish);
        if (wish != 0 && !isFaster)
            axis = MoveTowards(axis, wish * control->speed, control->acceleration * step);
    };
    turn(spin.x, pitch);
    turn(spin.y, yaw);
    _body->SetAngularVelocity(object().ToWorldDirection(spin));
}

// Zero when upright, positive with the right side raised, about pi either way on the roof.
float RaycastVehicle::roll() const { return std::atan2(object().right().y, object().up().y); }

float RaycastVehicle::RollToLand(float spin) const
{
    // Seconds: who touches the ground in the next moment is turned no more.
    constexpr float Shortest = 0.3f;
    /// Radians that the springs put right.
    constexpr float Tolerance = 0.25f;
    const float gravity = Length(game().physics().gravity());
    const float rise = velocity().y;
    const float height = std::max(object().position().y - _ground.origin.y - _rideHeight, 0.0f);
    // The time until a thrown body has fallen back to the last ground: rising at 3 with no height
    // and a gravity of 10 gives 0.6 seconds.
    const float left = std::max((rise + std::sqrt(rise * rise + 2 * gravity * height)) / gravity, Shortest);
    const float landing = roll() + spin * left;
    // The nearest full turn, so that a flip well under way is completed and not unwound: a landing
    // at 5 radians aims for 2 * Pi.
    const float upright = std::round(landing / (2 * Pi)) * 2 * Pi;
    // The steady spin that gets there in the time left. A landing already within the tolerance
    // returns the spin unchanged.
    return (Clamp(landing, upright - Tolerance, upright + Tolerance) - roll()) / left;
}

void RaycastVehicle::ReadGround()
{
    _groundedWheels = 0;
    _slide = 0;
    Vector3 origin;
    Vector3 normal;
    for (const SprungWheel* const wheel : _standing)
    {
        if (!wheel->ground)
            continue;
        ++_groundedWheels;
        origin += wheel->contact;
        normal += wheel->normal;
        _slide = std::max(_slide, std::hypot(wheel->sidewaysSlip, wheel->forwardSlip));
    }
    // In the air the last ground stays as it was, since RollToLand measures the height from it.
    if (_groundedWheels == 0)
        return;
    _ground.origin = origin / float(_groundedWheels);
    _rideHeight = object().position().y - _ground.origin.y;
    _ground.normal = Normalized(normal);
    _ground.heading = Normalized(ProjectOnPlane(object().forward(), _ground.normal));
}

void RaycastVehicle::EachFrame()
{
    // Wheels are posed only when a step has moved them since the last frame.
    if (!std::exchange(_wheelsMoved, false))
        return;
    for (std::size_t i = 0; i < _suspensions.size(); ++i)
    {
        const Suspension* const suspension = _suspensions[i].get();
        CarWheel* const wheel = On(_wheels[i]);
        if (!suspension || !wheel)
            continue;
        wheel->_turn = Repeat(wheel->_turn + suspension->spin * RadiansToDegrees * game().clock().frameTime(), 360);
        wheel->object().SetLocalPosition({0, -suspension->drop, 0});
        // The roll about the axle comes first and the steering after it, so a steered wheel still
        // rolls about its own axle.
        wheel->object().SetLocalRotation(AngleAxis(suspension->steerAngle, Vector3::Up) *
                                         AngleAxis(wheel->_turn, Vector3::Right));
    }
    // A steering wheel part may sit on the vehicle's own object, and turning that would turn the
    // car.
    if (SteeringWheel* const wheel = On(_steeringWheel); wheel && &wheel->object() != &object())
    {
        const Vector3 angles = wheel->object().localEulerAngles();
        wheel->object().SetLocalEulerAngles({angles.x, angles.y, -wheel->_input * wheel->ownAngle});
    }
}

void RaycastVehicle::OnContactBegin(const Contact& contact)
{
    const auto isWheel = [&](const Handle<CarWheel>& wheel) { return wheel && wheel->_hard.get() == contact.own; };
    // Only the speed along the normal counts, so scraping along a wall is no crash.
    const float speed = std::fabs(Dot(contact.relativeVelocity(), contact.normal));
    if (speed < crashSpeed || std::ranges::any_of(_wheels, isWheel))
        return;
    _crashed = true;
    // The sounds take turns, and the volume grows with the speed: 10 gives half, 20 and more the
    // full one.
    if (crashSource && !crashSounds.empty())
        crashSource->PlayOnce(crashSounds[std::size_t(_crashes++) % crashSounds.size()], Clamp01(speed / 20));
    OnCrash.Raise(contact);
}

REFLECT(Motor, Component) { FIELDS(Motor, pull, reverseTopSpeed, boostPower, maxBoost, boostSeconds, boost) }
REFLECT(Gearbox, Component) { FIELDS(Gearbox, topSpeeds, automatic) }
REFLECT(SteeringWheel, Component) { FIELDS(SteeringWheel, slowAngle, fastAngle, fastSpeed, quickness, ownAngle) }
REFLECT(DrivingAssist, Component) { FIELDS(DrivingAssist, counterSteer, spinDamping, holdsGrip) }
REFLECT(Balance, Component) { FIELDS(Balance, lean) }
REFLECT(FlipControl, Component) { FIELDS(FlipControl, speed, acceleration, steadying) }
REFLECT(Suspension, Component)
{
    FIELDS(Suspension, travel, rest, spring, damper, radius, mass, forwardFriction, sidewaysFriction)
    FIELDS(Suspension, steering, driven, handBraked)
}
REFLECT(CarWheel, Component) { FIELDS(CarWheel, generatesHardCollider) }
REFLECT(RaycastVehicle, Component)
{
    FIELDS(RaycastVehicle, brakes, coasting, coastingBackwards, handBrakeGrip, groundLayers, crashSpeed, crashSounds)
    type.Field("crashSource", &RaycastVehicle::crashSource).Optional();
}

} // namespace platform
