/*
 * Ties a pooled car, a pooled driver and the brain that steers into one role, and takes it apart
 * again. SpawnRider builds it, then Drive runs it frame by frame. What the brain and the car
 * report comes back as the role's own events or as an order to get out. The units stay the pools'
 * property; the brain belongs to the role.
 */
#include "world/units/street_rider.h"

#include "flow/damage/damage.h"

namespace game
{

namespace
{

/// How high a new car stands above the road (m).
constexpr float SpawnHeight = 1.3f;

} // namespace

StreetRider::StreetRider(CarUnit& carUnit, HumanActorUnit& actorUnit, std::unique_ptr<CarDriverBrain> brain)
    : _carUnit(carUnit), _actorUnit(&actorUnit), _brain(std::move(brain))
{
    _listeners.Add(_brain->ReachedDestination, this, &StreetRider::ReachedDestination);
    _listeners.Add(_brain->LeftCar, this, &StreetRider::LeftCar);
    _listeners.Add(_carUnit.damage()->OnDamaged(), this, &StreetRider::OnDamaged);
}

void StreetRider::Drive(float frameTime)
{
    // Without a vehicle the count starts over from the current place, so stuckTime covers only
    // time at the wheel.
    if (!CanMove())
        return _standstill.Restart(GetPosition());
    _standstill.Count(frameTime, GetPosition());
    _brain->Update(frameTime);
}

void StreetRider::ReachedDestination(CarDriverBrain&) { OnReachedDestination.Raise(*this); }

void StreetRider::LeftCar(CarDriverBrain&)
{
    // A car that goes back to its pool takes its driver along.
    if (!_carUnit.isSpawned())
        return;
    OnLeftCar.Raise(*this);
    // Damage to the abandoned car no longer reaches the brain after this.
    Release();
}

void StreetRider::OnDamaged()
{
    if (_carUnit.damage()->GetHealthPercent() <= _brain->driverSettings().leaveCarHealthPercent)
        _brain->ExitVehicle();
}

std::unique_ptr<StreetRider> SpawnRider(SpawnManager& pools, UnitSettings& car, UnitSettings& driver,
                                        const DriverSettings& driving, std::vector<Vector3> route)
{
    // The route needs at least two points: the first gives the place, the second the heading,
    // flattened so that the car starts level on a slope.
    const Vector3 position = route[0] + Vector3{0, SpawnHeight, 0};
    const Quaternion rotation = LookRotation(Flat(route[1] - route[0]));
    CarUnit& carUnit = pools.Car.Pool(car, position, rotation);
    HumanActorUnit& actorUnit = pools.Actor.Pool(driver, position, rotation);
    actorUnit.SetRig(carUnit.driverRig());
    auto brain = std::make_unique<CarDriverBrain>(driving);
    brain->EnterVehicle(carUnit.enterableVehicle());
    brain->SetWaypoints(std::move(route), false, false);
    return std::make_unique<StreetRider>(carUnit, actorUnit, std::move(brain));
}

void ReleaseDriver(SpawnManager& pools, StreetRider& rider)
{
    // Taking him empties the role's pointer, so a second call releases nobody.
    if (HumanActorUnit* const driver = rider.TakeActorUnit())
        pools.Actor.Release(*driver);
}

void ReleaseRider(SpawnManager& pools, StreetRider& rider)
{
    rider.Release();
    ReleaseDriver(pools, rider);
    if (rider.carUnit().isSpawned())
        pools.Car.Release(rider.carUnit());
}

} // namespace game
