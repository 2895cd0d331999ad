#pragma once

#include "platform/cars/wheels.h"
#include "vehicles/cars/car_effects.h"
#include "vehicles/vehicle.h"

#include <array>

namespace game
{

class ExtraLights;
class ResetCar;

struct CarWheels
{
    REFLECTED(CarWheels)
    bool frontWheelDrive = true;
    Handle<Object> frontRight;
    Handle<Object> frontLeft;
    bool backWheelDrive = true;
    Handle<Object> backRight;
    Handle<Object> backLeft;

    float Radius = 0.4f;
    /// Kilograms, for its spin.
    float Weight = 1000;
    /// Metres that the spring gives way.
    float Distance = 0.2f;
};

struct CarLights
{
    REFLECTED(CarLights)
    std::vector<Handle<Light>> brakeLights;
    std::vector<Handle<Light>> reverseLights;
};

struct CarSounds
{
    REFLECTED(CarSounds)
    Handle<AudioSource> IdleEngine;
    Handle<AudioSource> LowEngine;
    Handle<AudioSource> HighEngine;
    Handle<AudioSource> nitro;
    Handle<AudioSource> switchGear;
};

struct CarParticles
{
    REFLECTED(CarParticles)
    /// A template, copied to each wheel.
    Handle<ParticleSystem> brakeParticlePerfab;
    Handle<ParticleSystem> shiftParticle1;
    Handle<ParticleSystem> shiftParticle2;
};

/// What tyres do to a kind of ground.
struct HitGround
{
    REFLECTED(HitGround)
    std::string tag = "street";
    /// Loose ground smokes without a slide.
    bool grounded = false;
    AudioClip* brakeSound = nullptr;
    AudioClip* groundSound = nullptr;
    Color brakeColor;
};

struct CarSetting
{
    REFLECTED(CarSetting)
    /// The steering wheel that one sees.
    Handle<Object> carSteer;
    std::vector<HitGround> hitGround;
    std::vector<Handle<Object>> cameraSwitchView;

    float springs = 25000;
    float dampers = 1500;
    float stiffness = 2;
    float carPower = 120;
    /// In place of the power while boosting.
    float shiftPower = 150;
    float brakePower = 8000;
    float maxSteerAngle = 25;
    /// The centre of mass.
    Vector3 shiftCentre{0, -0.8f, 0};

    float shiftDownRPM = 1500;
    float shiftUpRPM = 2500;
    float idleRPM = 500;
    bool automaticGear = true;
    /// Ratios; the first is reverse.
    std::vector<float> gears{-10, 9, 6, 4.5f, 3, 2.5f};
    float LimitBackwardSpeed = 60;
    float LimitForwardSpeed = 220;
};

/// A car on four wheel colliders: engine, gears, boost, tyres, and what one sees and hears of them. Speeds are in its
/// own display unit.
class VehicleControl : public Component, public ContactListener
{
    REFLECTED(VehicleControl)
public:
    /// Layer of the wheel colliders.
    int wheelsLayerIndex = 0;
    CarWheels carWheels;
    CarLights carLights;
    CarSounds carSounds;
    CarParticles carParticles;
    CarSetting carSetting;

    void SetInput(const Handle<IVehicleInput>& input);
    float speed() const { return _speed; }
    int currentGear() const { return _currentGear; }
    bool neutralGear() const { return _neutralGear; }
    float motorRPM() const { return _motorRPM; }
    /// What is left of the boost, 0 to 100.
    float powerShift() const { return _powerShift; }

    void ShiftUp();
    void ShiftDown();

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;
    void EachStep() override;
    void OnContactBegin(const Contact& contact) override;
    void OnContactStay(const Contact& contact) override;

private:
    struct WheelComponent
    {
        Handle<Object> wheel;
        Handle<WheelCollider> collider;
        WheelEffect effect;
        Vector3 startPos;
        // Degrees.
        float rotation = 0;
        float rotation2 = 0;
        float maxSteer = 0;
        bool drive = false;
        bool isRear = false;
    };

    void AddListeners();
    void ReadInput();
    void ChooseGear();
    void UpdateLights();
    void UpdateWheel(WheelComponent& wheel);
    void UpdateSkid(WheelComponent& wheel);
    float UpdateBoost();
    void Drive(float torque, float wheelsRpm);
    void UpdateSound();

    Handle<Body> _carRigidbody;
    std::array<WheelComponent, 4> _wheels;
    CarLightsProxies _lightsProxies;
    EngineEffects _engineEffects;
    bool _hasMotorAudioSources = false;
    NitroEffect _nitroEffect;
    Vector3 _steerRest;

    Handle<IVehicleInput> _vehicleInput;
    Subscriptions _inputListeners;
    bool _motorActive = false;

    float _powerShift = 100;
    float _speed = 0;
    float _lastSpeed = -10;
    int _currentGear = 0;
    bool _neutralGear = true;
    float _motorRPM = 0;
    bool _backward = false;

    float _steer = 0;
    float _accel = 0;
    bool _brake = false;
    // One press of a button is one gear, however long it lasts.
    bool _wantsUp = false;
    bool _wantsDown = false;
    /// The boost is pressed, and it may run.
    bool _shifting = false;
    bool _shiftMotor = true;

    float _pitch = 1;
    float _shiftTime = 0;
    float _shiftDelay = 0;
    float _wantedRpm = 0;
    float _wheelRotate = 0;
    /// How loose the tyres are, by driving and by collisions.
    float _slip = 0;
    float _slip2 = 0;
};

/// The wheel-collider car as the city's vehicles are known.
class TavoCar : public Component, public IVehicle, public IVehicleTachometer
{
    REFLECTED(TavoCar)
public:
    Handle<VehicleControl> vehicleControl;
    const VehicleCameraData* cameraSettings = nullptr;

    void SetInput(const Handle<IVehicleInput>& input) override { vehicleControl->SetInput(input); }
    Handle<Object> GetTransform() const override { return object(); }
    Handle<Body> GetRigidBody() const override { return object().Find<Body>(); }
    float GetSpeed() const override { return vehicleControl->speed(); }
    const VehicleCameraData* GetCameraSettings() const override { return cameraSettings; }
    const std::vector<Handle<Object>>& GetCameraViewsPositions() const override
    {
        return vehicleControl->carSetting.cameraSwitchView;
    }
    bool IsGrounded() const override { return true; }
    bool HasSiren() const override { return false; }
    Handle<IVehicleActivator> GetActivator() const override { return {}; }
    Handle<IVehicleTachometer> GetTachometer() const override { return {const_cast<TavoCar*>(this), life()}; }
    Handle<IVehicleOptimizer> GetOptimizer() const override { return {}; }
    VehicleType GetVehicleType() const override { return VehicleType::Car; }

    int GetCurrentGear() const override { return vehicleControl->currentGear(); }
    float GetMotorRpm() const override { return vehicleControl->motorRPM(); }
    float GetPowerShift() const override { return vehicleControl->powerShift(); }
    bool HasPowerShift() const override { return true; }
    bool IsAutomaticGear() const override { return vehicleControl->carSetting.automaticGear; }
    bool IsNeutralGear() const override { return vehicleControl->neutralGear(); }
};

} // namespace game
