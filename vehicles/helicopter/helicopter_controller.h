#pragma once

#include "platform/sound/audio.h"
#include "vehicles/helicopter/rotor_controller.h"
#include "vehicles/vehicle.h"

namespace game
{

class IDamage;

/// Flies by the force of its engine, which pulls along its own up: the second stick raises and lowers that force, the
/// first one tilts and turns the body.
class HelicopterController : public Component, public IVehicle, public IVehicleTachometer
{
    REFLECTED(HelicopterController)
public:
    Handle<Body> body;
    Handle<Object> bodyTransform;
    /// So far below the body the ground is when it stands.
    Handle<Object> groundChecker;
    Handle<AudioSource> engineSoundSource;
    std::vector<Handle<RotorController>> mainRotors;
    std::vector<Handle<RotorController>> subRotors;
    const VehicleCameraData* cameraSettings = nullptr;
    std::vector<Handle<Object>> cameraPositions;

    // Metres a second squared of lift: the most, and what a second of the stick adds and takes.
    float accelerationMax = 20;
    float accelerationTakeOff = 0.1f;
    float accelerationLanding = 0.12f;
    // Metres a second squared.
    float forwardForce = 10;
    float groundingForce = 50;
    // Radians a second squared.
    float cyclicForce = 2;
    float tailForce = 2;
    float autoLevelForce = 2;
    /// Newtons for each of `cyclicForce` that a tilted body is pushed sideways.
    float cyclicForceMultiplier = 10;
    /// Cosine of the tilt up to which the ground holds it.
    float groundingMinDot = 0.8f;
    /// Height in the world at which there is no lift left.
    float maxHeight = 50;

    void SetInput(const Handle<IVehicleInput>& input) override;
    Handle<Object> GetTransform() const override { return bodyTransform; }
    Handle<Body> GetRigidBody() const override { return body; }
    float GetSpeed() const override { return Length(body->velocity()) * UnitsToKms; }
    const VehicleCameraData* GetCameraSettings() const override { return cameraSettings; }
    const std::vector<Handle<Object>>& GetCameraViewsPositions() const override { return cameraPositions; }
    bool IsGrounded() const override { return _isOnGround; }
    bool HasSiren() const override { return false; }
    Handle<IVehicleActivator> GetActivator() const override { return {}; }
    Handle<IVehicleTachometer> GetTachometer() const override;
    Handle<IVehicleOptimizer> GetOptimizer() const override { return {}; }
    VehicleType GetVehicleType() const override { return VehicleType::Helicopter; }

    int GetCurrentGear() const override { return _engineForce > 0 ? 1 : 0; }
    float GetMotorRpm() const override { return _pitch * Clamp01(GetSpeed() / MaxSpeed) * EngineMaxRpm; }
    float GetPowerShift() const override { return 0; }
    bool HasPowerShift() const override { return false; }
    bool IsAutomaticGear() const override { return true; }
    bool IsNeutralGear() const override { return _engineForce == 0; }

    /// Without a driver the engine goes off.
    void TryParkVehicle();
    void SetRotorsState(bool on);
    float engineForce() const { return _engineForce; }

    void WhenCreated() override;
    void WhenEnabled() override { TryParkVehicle(); }
    void EachFrame() override;
    void EachStep() override;

private:
    static constexpr float MaxSpeed = 150;
    static constexpr float UnitsToKms = 2.7f;
    static constexpr float EngineMaxRpm = 5200;

    void SetEngineForce(float force);
    void OnDamaged();
    void OnDamageReset();
    void OnReset() { StartRoutine(Resetting()); }
    Routine Resetting();
    /// Notices take-off and landing. True while the ground holds the helicopter.
    bool FeelGround();
    void Fly(Vector3 groundPull);

    Handle<IDamage> _damage;
    Handle<IVehicleInput> _input;
    bool _hasInput = false;
    Subscription _resets;
    /// Steering and acceleration; none on the ground.
    Vector2 _hMove;
    /// Metres a second squared; below 0 it pushes down.
    float _engineForce = 0;
    /// Share of its power that the engine still has.
    float _health = 1;
    float _pitch = 0;
    float _minGroundDistance = 0;
    bool _isOnGround = true;
    int _groundLayers = 0;

    // How the body was tilted in the last step: its axes on the level, and how far its up leans along them.
    Vector3 _flatForward;
    Vector3 _flatRight;
    float _forwardDot = 0;
    float _rightDot = 0;
};

} // namespace game
