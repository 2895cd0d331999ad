/*
 * Flies a helicopter in two beats. Each frame the sticks are read into the tilt and the engine
 * force; each physics step the ground is felt and the forces are applied to the body. Every change
 * of engine force passes through SetEngineForce, which limits it by health and keeps rotors and
 * engine sound in line. SetInput decides whether there is a driver; without one the engine is off
 * and the body is merely held to the ground.
 */
#include "vehicles/helicopter/helicopter_controller.h"

#include "core/helpers/audio.h"
#include "core/helpers/tags_layers.h"
#include "flow/damage/damage.h"
#include "platform/game.h"

#include <cmath>

namespace game
{

namespace
{

constexpr float PitchEngineMax = 1.2f;
constexpr float PitchEngineDivider = 40;
// Degrees a second for each metre a second squared of lift.
constexpr float RotorMainMultiplier = 80;
constexpr float RotorSubMultiplier = 40;
constexpr float MinGroundDistanceMultiplier = 2;
/// Only below this share of its health does the engine weaken.
constexpr float MinSensitiveDamage = 0.4f;

/// Zero for a direction that points straight up or down.
Vector3 Level(Vector3 direction)
{
    direction.y = 0;
    return Length(direction) > 1e-5f ? Normalized(direction) : Vector3::Zero;
}

} // namespace

void HelicopterController::WhenCreated()
{
    // The height of the checker over its parent is the distance at which the body counts as
    // standing.
    _minGroundDistance = std::abs(groundChecker->localPosition().y);
    _groundLayers = TagsLayers::GetGroundLayers(game().layers());
    _damage = object().Find<IDamage>();
    if (_damage)
    {
        _damage->OnDamaged().Add(this, &HelicopterController::OnDamaged);
        _damage->OnReset().Add(this, &HelicopterController::OnDamageReset);
        // Takes over the present health at once. This already reaches the rotors and the engine
        // sound, so these must be assigned by now.
        OnDamageReset();
    }
    Audio::SetVelocityUpdateMode(object(), VelocityUpdate::EachStep);
}

Handle<IVehicleTachometer> HelicopterController::GetTachometer() const
{
    // The interface wants a handle to a mutable object although this getter is const.
    return Handle<IVehicleTachometer>(const_cast<HelicopterController*>(this), life());
}

// ---- Engine

void HelicopterController::SetInput(const Handle<IVehicleInput>& input)
{
    // Dropped first, so that a former driver can no longer reset the helicopter.
    _resets = {};
    _input = input;
    // Remembers that an input was given, which lets EachFrame notice when the handle has since
    // become empty.
    _hasInput = bool(input);
    if (!_hasInput)
        return TryParkVehicle();
    _resets = input->ResetVehicle().Subscribe([this] { OnReset(); });
    SetRotorsState(true);
    engineSoundSource->Play();
}

void HelicopterController::TryParkVehicle()
{
    if (_hasInput)
        return;
    SetRotorsState(false);
    SetEngineForce(0);
}

void HelicopterController::SetRotorsState(bool on)
{
    for (const auto* const rotors : {&mainRotors, &subRotors})
    {
        for (const Handle<RotorController>& rotor : *rotors)
            rotor->SetEnabled(on);
    }
}

void HelicopterController::SetEngineForce(float force)
{
    // Damage limits only the lift, not the downward push: with a maximum of 20 and a health of 0.5
    // the force may lie between -20 and 10.
    _engineForce = std::min(std::max(force, -accelerationMax), accelerationMax * _health);
    // At a force of 20 the main rotors get 1600 degrees a second and the others 800. A negative
    // force stops them, as the rotor clamps at 0.
    for (const Handle<RotorController>& rotor : mainRotors)
        rotor->SetRotorSpeed(_engineForce * RotorMainMultiplier);
    for (const Handle<RotorController>& rotor : subRotors)
        rotor->SetRotorSpeed(_engineForce * RotorSubMultiplier);
    // A force of 20 gives a pitch of 0.5; the upper limit would take a force of 48.
    _pitch = Clamp(_engineForce / PitchEngineDivider, 0, PitchEngineMax);
    engineSoundSource->pitch = _pitch;
}

void HelicopterController::OnDamaged()
{
    // Health of 0.2 leaves 0.2 / 0.4 = half the power; from 0.4 upwards there is full power.
    _health = Clamp01(_damage->GetHealthPercent() / MinSensitiveDamage);
    // Sets the same force again so that the new limit takes hold at once.
    SetEngineForce(_engineForce);
}

void HelicopterController::OnDamageReset()
{
    _health = _damage->GetHealthPercent();
    SetEngineForce(_engineForce);
}

// ---- Flight

void HelicopterController::EachFrame()
{
    if (!_hasInput)
        return;
    const IVehicleInput* const input = _input.get();
    // The input went away without a call to SetInput: park as if the driver had left.
    if (!input)
        return SetInput({});
    _hMove = _isOnGround ? Vector2::Zero : Vector2{input->GetSteering(), input->GetAcceleration()};
    const float collective = input->GetAccelerationSecondary();
    const float frameTime = game().clock().frameTime();
    // Only the sign of the stick counts. In the air a centred stick leaves the force as it is. The
    // ground case comes before lowering, so that holding the stick down while standing builds up
    // no negative force.
    if (collective > 0)
        SetEngineForce(_engineForce + accelerationTakeOff * frameTime);
    else if (_isOnGround && _engineForce <= 0)
        SetEngineForce(0);
    else if (collective < 0)
        SetEngineForce(_engineForce - accelerationLanding * frameTime);
}

// Landing and take-off have different conditions, so the state doesn't flicker at the limit. With
// a standing distance of 1.5 the ray reaches 3: at 2 a standing helicopter takes off only with
// positive force, and beyond 3 it is in the air regardless. Landing needs 1.5 or less and no lift.
bool HelicopterController::FeelGround()
{
    const RayHit ground = game().physics().Ray(body->object().position(), -Vector3::Up,
                                               _minGroundDistance * MinGroundDistanceMultiplier, _groundLayers);
    const bool isNear = ground && ground.distance <= _minGroundDistance;
    if (!ground || (_isOnGround && !isNear && _engineForce > 0))
        _isOnGround = false;
    else if (!_isOnGround && isNear && _engineForce <= 0)
    {
        _isOnGround = true;
        SetEngineForce(0);
        // The step of landing itself still counts as free; the hold starts with the next one.
        return false;
    }
    return _isOnGround;
}

void HelicopterController::EachStep()
{
    // One that rests where it was parked has nothing to feel.
    if (!_hasInput && body->sleeping())
        return;
    // FeelGround must come first, as it updates the state even when the tilt is too great. The
    // limit of 0.8 allows a tilt of about 37 degrees.
    const bool isHeld = FeelGround() && Clamp01(body->object().up().y) >= groundingMinDot;
    if (_hasInput)
        return Fly(isHeld ? -Vector3::Up * (groundingForce * body->mass()) : Vector3::Zero);
    if (!isHeld)
        return;
    // Not as a force, which would never let it rest.
    Motion motion = body->motion();
    // With a frame time of 0.02 seconds this adds 1 metre a second, against the body's own up.
    motion.velocity -= body->object().up() * (groundingForce * game().clock().frameTime());
    body->SetMotion(motion);
}

void HelicopterController::Fly(Vector3 groundPull)
{
    const Object& place = body->object();
    const float mass = body->mass();
    // Lift fades evenly with height: half is left at 25 of 50, none from 50 upwards.
    const float lift = _engineForce * (1 - Clamp01(place.position().y / maxHeight)) * mass;
    // Pulling the stick back tilts the body but gives no backward thrust.
    const float move = std::max(0.0f, forwardForce * _hMove.y * mass);

    Vector3 cyclicTorque;
    if (!_isOnGround)
    {
        cyclicTorque = {cyclicForce * _hMove.y, 0, -cyclicForce * _hMove.x};
        // Uses the tilt noted in the previous step; the fields are renewed only below.
        Vector3 lean = _flatForward * _forwardDot + _flatRight * _rightDot;
        // The two level directions need not be at right angles once the body tilts, so their sum
        // can grow longer than 1.
        if (Length(lean) > 1)
            lean = Normalized(lean);
        body->AddForce(lean * (cyclicForce * cyclicForceMultiplier));
        body->AddTorque(Vector3::Up * (_hMove.x * tailForce), ForceMode::Acceleration);
    }

    _flatForward = Level(place.forward());
    _flatRight = Level(place.right());
    _forwardDot = Dot(place.up(), _flatForward);
    _rightDot = Dot(place.up(), _flatRight);
    // Works against the tilt and against the stick. At the defaults, full forward gives 2 and a
    // forward lean of 0.5 gives -1, which leaves 1.
    const Vector3 levelling{-autoLevelForce * _forwardDot, 0, autoLevelForce * _rightDot};

    body->AddLocalTorque(levelling + cyclicTorque, ForceMode::Acceleration);
    body->AddLocalForce(Vector3::Up * lift + Vector3::Forward * move + groundPull);
}

Routine HelicopterController::Resetting()
{
    co_await PhysicsStep();
    // Lifts it by a metre and keeps only the heading, so that it comes free of what it lies on and
    // stands upright.
    bodyTransform->SetPose(bodyTransform->position() + Vector3::Up, FromEuler({0, bodyTransform->eulerAngles().y, 0}));
    body->SetVelocity({});
    body->SetAngularVelocity({});
}

REFLECT(HelicopterController, Component)
{
    FIELDS(HelicopterController, body, bodyTransform, groundChecker, engineSoundSource, mainRotors, subRotors,
           cameraPositions, accelerationMax, accelerationTakeOff, accelerationLanding, forwardForce, cyclicForce,
           tailForce, cyclicForceMultiplier, autoLevelForce, groundingForce, groundingMinDot, maxHeight)
    type.Field("cameraSettings", &HelicopterController::cameraSettings).Optional();
}

} // namespace game
