#pragma once

#include "vehicles/ai/car_driver_brain.h"
#include "vehicles/ai/standstill.h"
#include "world/units/car_unit.h"
#include "world/units/human_actor_unit.h"
#include "world/units/roles.h"
#include "world/units/spawn_manager.h"

#include <memory>

namespace game
{

/// The role of a car that somebody drives: who sits in it, and what steers it.
class StreetRider : public IRoleDirty, public IReleasable, public IRolePositioned, public IUnitProvider
{
public:
    StreetRider(CarUnit& carUnit, HumanActorUnit& actorUnit, std::unique_ptr<CarDriverBrain> brain);

    OwnedEvent<StreetRider, StreetRider&> OnReachedDestination;
    /// The driver has got out into the street.
    OwnedEvent<StreetRider, StreetRider&> OnLeftCar;

    CarUnit& carUnit() const { return _carUnit; }
    CarDriverBrain& brain() const { return *_brain; }
    /// Null once somebody has taken him out of the role: he is given back once.
    HumanActorUnit* actorUnit() const { return _actorUnit; }
    HumanActorUnit* TakeActorUnit() { return std::exchange(_actorUnit, nullptr); }
    /// Once a frame.
    void Drive(float frameTime);
    /// For how long (s) somebody has driven it and got no farther than from one place of a queue to the next.
    float stuckTime() const { return _standstill.time(); }
    /// Hears no more of its car and driver.
    void Release() { _listeners.Clear(); }

    ITimeMark& GetDirtyMark() override { return _dirtyMark; }
    bool CanRelease() const override { return true; }
    float GetLifeTime() const override { return _carUnit.lifetime(); }
    Vector3 GetPosition() const override { return _carUnit.position(); }
    bool CanMove() const override { return _brain->HasVehicle(); }
    int GetUnitID() const override { return _carUnit.id(); }
    IUnit* GetUnit() const override { return &_carUnit; }

private:
    void ReachedDestination(CarDriverBrain& brain);
    void LeftCar(CarDriverBrain& brain);
    void OnDamaged();

    CarUnit& _carUnit;
    HumanActorUnit* _actorUnit;
    std::unique_ptr<CarDriverBrain> _brain;
    TimeMark _dirtyMark;
    Standstill _standstill;
    Subscriptions _listeners;
};

/// A car with its driver, about to set out along the route, at whose first point it stands. `driver` is an actor.
std::unique_ptr<StreetRider> SpawnRider(SpawnManager& pools, UnitSettings& car, UnitSettings& driver,
                                        const DriverSettings& driving, std::vector<Vector3> route);
/// He has got out.
void ReleaseDriver(SpawnManager& pools, StreetRider& rider);
/// Gives back both, or whichever nobody else has given back; the role hears nothing more.
void ReleaseRider(SpawnManager& pools, StreetRider& rider);

} // namespace game
