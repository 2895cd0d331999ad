#pragma once

#include "platform/base/curve.h"
#include "platform/base/events.h"
#include "platform/cars/tyres.h"
#include "platform/sound/audio.h"

#include <string>
#include <vector>

namespace platform
{

inline constexpr float KilometresPerHour = 3.6f;

/// What moves a raycast vehicle, how willingly and how fast.
class Motor : public Component
{
    REFLECTED(Motor)
public:
    /// Metres a second squared at full power, over kilometres an hour; the last key is the top speed.
    Curve pull;
    float reverseTopSpeed = 45;
    /// What the boost adds, as a share of the pull.
    float boostPower = 0.6f;
    float maxBoost = 100;
    /// How long a full reserve lasts.
    float boostSeconds = 5;

    bool ignition = false;
    /// Scales the power, 0 to 1.
    float health = 1;
    float boost = 100;

    /// How high the engine turns, from 0 idle to 1.
    float targetPitch() const { return _targetPitch; }
    bool boosting() const { return _boosting; }

private:
    friend class RaycastVehicle;
    float _targetPitch = 0;
    bool _boosting = false;
};

/// Without one the motor pulls in one go.
class Gearbox : public Component
{
    REFLECTED(Gearbox)
public:
    static constexpr int Reverse = 0;
    static constexpr int Neutral = 1;

    /// Kilometres an hour that each gear reaches: reverse, neutral, first…
    std::vector<float> topSpeeds{45, 0, 45, 80, 120, 165, 230};
    bool automatic = true;
    int currentGear = Neutral;
    Event<> OnShifted;

    void Shift(int gear);

private:
    friend class RaycastVehicle;
    /// Kilometres an hour, negative backwards.
    void Choose(float speed, float accelerator);
};

/// Turns the front wheels, and its own object like a steering wheel.
class SteeringWheel : public Component
{
    REFLECTED(SteeringWheel)
public:
    /// Degrees of the wheels at rest, and at the fast speed in kilometres an hour.
    float slowAngle = 35;
    float fastAngle = 6;
    float fastSpeed = 150;
    /// Full turns of the input a second.
    float quickness = 5;
    /// Degrees that the object turns about its z axis.
    float ownAngle = 110;

    float input() const { return _input; }

private:
    friend class RaycastVehicle;
    float _input = 0;
};

/// Helps whoever drives with two keys to hold a slide.
class DrivingAssist : public Component
{
    REFLECTED(DrivingAssist)
public:
    /// Share of the slide's angle that the front wheels follow by themselves.
    float counterSteer = 0.85f;
    /// Share of the spin taken away each second.
    float spinDamping = 3.5f;
    /// Neither the motor nor the brakes make a wheel slide.
    bool holdsGrip = true;
};

/// Keeps the body upright in bends.
class Balance : public Component
{
    REFLECTED(Balance)
public:
    /// 0 stays level, 1 leans as real springs would.
    float lean = 0.3f;
};

/// Turns the vehicle in the air as the driver wishes, and rolls it just so far that it comes down on its wheels. With one
/// side on the ground it keeps it from rolling over.
class FlipControl : public Component
{
    REFLECTED(FlipControl)
public:
    // Radians a second, and how soon they are reached.
    float speed = 2;
    float acceleration = 2;
    /// Share of the pitching taken away each second while nobody asks for it. Short vehicles are thrown over by ramps.
    float steadying = 0;
};

/// Where a wheel hangs: its object stands at the hub with the spring pressed together.
class Suspension : public Component, public SprungWheel
{
    REFLECTED(Suspension)
public:
    /// Share of the steering; negative turns the other way.
    float steering = 0;
    bool driven = true;
    bool handBraked = false;
};

/// The wheel that one sees, below its suspension, with a form that cannot enter walls.
class CarWheel : public Component
{
    REFLECTED(CarWheel)
public:
    void WhenCreated() override;
    /// The ground is met by casts either way.
    void SetHardCollider(bool on);
    bool generatesHardCollider = true;

private:
    friend class RaycastVehicle;
    Handle<SphereCollider> _hard;
    /// Degrees that it has rolled.
    float _turn = 0;
};

/// The ground below a vehicle.
struct GroundFrame
{
    Vector3 origin;
    Vector3 heading;
    Vector3 normal;
};

/// A car, van or bike that stands on casts. The parts lie on its object and below it, and each may be missing or
/// switched off.
class RaycastVehicle : public Component, public ContactListener
{
    REFLECTED(RaycastVehicle)
public:
    /// After the hooks that steer.
    static constexpr int Order = 200;

    // ---- The driver's wishes

    /// -1 to 1. Backwards comes with the brake: it brakes first, then reverses.
    float accelerator = 0;
    // 0 to 1.
    float brake = 0;
    float handBrake = 0;
    // -1 to 1.
    float steering = 0;
    // What is held from the ground on counts only once it was let go.
    float airPitch = 0;
    float airYaw = 0;
    bool boostButton = false;
    bool holdsHandBrakeWhenParked = true;

    // ---- Settings

    /// Metres a second squared.
    float brakes = 9;
    /// Without accelerator. The low gear holds back more.
    float coasting = 1;
    float coastingBackwards = 3;
    /// Share of the sideways grip that the hand brake leaves.
    float handBrakeGrip = 0.6f;
    std::vector<std::string> groundLayers;
    /// Metres a second along the normal at which a touch of the body is a crash.
    float crashSpeed = 5;
    std::vector<AudioClip*> crashSounds;
    Handle<AudioSource> crashSource;
    OwnedEvent<RaycastVehicle, const Contact&> OnCrash;

    // ---- Reads

    Vector3 velocity() const;
    Vector3 localVelocity() const;
    Vector3 localAngularVelocity() const;
    int groundedWheels() const { return _groundedWheels; }
    const GroundFrame& ground() const { return _ground; }
    int groundMask() const { return _groundMask; }
    /// In the last step.
    bool crashed() const { return _crashed; }
    /// Metres a second at which the tyres slide over the ground.
    float slide() const { return _slide; }
    Body& body() const { return *_body; }
    const std::vector<Handle<Suspension>>& suspensions() const { return _suspensions; }
    const std::vector<Handle<CarWheel>>& wheels() const { return _wheels; }

    void WhenCreated() override;
    void EachStep() override;
    void EachFrame() override;
    void OnContactBegin(const Contact& contact) override;

private:
    /// Metres a second squared, forward positive.
    float Pull(float accelerator, float speed, float step);
    float SteerAngle(Vector3 speed, float step);
    /// What the wheels have to do in a step, all together.
    struct WheelWork
    {
        /// Degrees.
        float steerAngle;
        // Metres a second squared.
        float pull;
        float braking;
        /// 0 to 1.
        float handBrake;
        bool isDriven;
    };
    /// Shares it out.
    void WorkWheels(const WheelWork& work);
    /// Holds back a spin that is faster than what the front wheels ask for, in radians a second.
    void DampSpin(float wanted, float step);
    /// Who meets a ramp with one side alone is not rolled over by it.
    void HoldRoll();
    void TurnInTheAir(float step);
    /// Radians about its long axis, from upright.
    float roll() const;
    /// Radians a second about its long axis with which it comes down on its wheels, as near as can be to what it has.
    float RollToLand(float spin) const;
    void ReadGround();

    Handle<Body> _body;
    Handle<Motor> _motor;
    Handle<Gearbox> _gearbox;
    Handle<SteeringWheel> _steeringWheel;
    Handle<DrivingAssist> _assist;
    Handle<Balance> _balance;
    Handle<FlipControl> _flipControl;
    std::vector<Handle<Suspension>> _suspensions;
    /// Each in its suspension's place; some may be none.
    std::vector<Handle<CarWheel>> _wheels;
    std::vector<SprungWheel*> _standing;
    GroundFrame _ground;
    /// Of the object above the ground, when it last touched it.
    float _rideHeight = 0;
    int _groundMask = -1;
    float _wheelbase = 1;
    int _groundedWheels = 0;
    int _crashes = 0;
    float _slide = 0;
    bool _crashed = false;
    bool _wheelsMoved = true;
    // Let go since the last touch of the ground.
    bool _isPitchFree = false;
    bool _isYawFree = false;
};

} // namespace platform
