#pragma once

#include "vehicles/ai/backing_out.h"
#include "vehicles/ai/car_driver_waypoints.h"
#include "vehicles/ai/driver_patience.h"
#include "vehicles/ai/driver_settings.h"
#include "vehicles/ai/road_ahead.h"
#include "vehicles/ai/way_round.h"
#include "vehicles/controls/vehicle_inputs.h"
#include "vehicles/vehicle.h"

#include <array>
#include <vector>

namespace game
{

/// Drives a car along a route: slows down for turns, keeps away from other cars, backs out where it is stuck. Its owner
/// lets it think once a frame.
class CarDriverBrain : public IVehicleDriver
{
public:
    explicit CarDriverBrain(const DriverSettings& settings) : _settings(&settings) {}

    /// At the end of a route that does not lead round. Listeners may take the car away, and the brain with it.
    OwnedEvent<CarDriverBrain, CarDriverBrain&> ReachedDestination;
    /// The driver has got out, by himself or not.
    OwnedEvent<CarDriverBrain, CarDriverBrain&> LeftCar;

    const DriverSettings& driverSettings() const { return *_settings; }
    void ChangeDriverSettings(const DriverSettings& settings) { _settings = &settings; }

    /// False for what can't be driven, or lets nobody in.
    bool EnterVehicle(const Handle<IEnterableVehicle>& car);
    void ExitVehicle();
    bool HasVehicle() const { return bool(_vehicle); }

    /// Looped, it has no end. Otherwise the car stops there before it has arrived, or rolls on.
    void SetWaypoints(std::vector<Vector3> waypoints, bool looped, bool brakeOnReach);
    bool IsMoving() const { return _move; }

    void ActivateSiren();
    void DeactivateSiren();

    void Update(float deltaTime);

    const Life& life() const override { return _life; }
    Handle<IVehicleInput> GetVehicleInput() const override;
    void OnExitVehicle() override;
    bool CanForceExitVehicle() const override { return true; }

private:
    void ChangeTemperament();
    /// As fast as the way ahead allows.
    float TargetSpeed(Vector3 position, float toEnd) const;
    /// Whether the driver has arrived just now.
    bool Arrives(float toEnd, bool isAhead, float speed);
    void WatchRoad(float deltaTime);
    void DealWithObstacle();
    void SoundHorn(float deltaTime);
    void StopForOthers(float deltaTime);
    bool WaitsForOthers() const;
    // Each may take over the controls.
    void CheckOverturn(float deltaTime);
    void CheckObstacles(float deltaTime);
    void CheckStuck(float deltaTime);
    void Dodge(Vector3 position);

    const DriverSettings* _settings;
    AIVehicleInput _input;
    CarDriverWaypoints _waypointer;
    bool _move = false;
    bool _brakeOnReach = false;

    Handle<IVehicle> _vehicle;
    /// Remembered after the driver has left: it may have another driver then.
    Handle<IEnterableVehicle> _enterableVehicle;
    Handle<Object> _carTransform;
    Handle<Body> _carRigidbody;

    // What he does in this step.
    float _acceleration = 0;
    float _steering = 0;
    bool _braking = false;

    float _overturnTimer = 0;
    float _obstacleCheckTimer = 0;
    float _dodgeTimer = 0;
    float _dodgeSteering = 0;

    RoadAhead _road;
    float _roadTimer = 0;
    /// In this frame.
    bool _hasLookedAhead = false;
    DriverPatience _patience;
    WayRound _wayRound;
    BackingOut _backingOut;

    /// Who stands in his way now, and for how long.
    int _blocker = 0;
    float _blockerTime = 0;
    /// To whom he has sounded the horn, the last few.
    std::array<int, 4> _warned{};
    std::size_t _nextWarned = 0;

    float _nextSpeedChangeTime = 0;
    float _maxSpeedPercent = 1;
    float _accelPercent = 1;
    float _brakePercent = 1;

    OwnLife _life;
};

} // namespace game
