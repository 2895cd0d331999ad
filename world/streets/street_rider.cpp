/*
 * Turns what the driver's brain and the car report into the rider's own events. Arrival is passed
 * on, leaving a spawned car ends the role, and damage may send the driver out.
 */
#include "world/streets/street_rider.h"

#include "flow/damage/damage.h"

namespace game
{

StreetRider::StreetRider(CarUnit& carUnit, HumanActorUnit& actorUnit, std::unique_ptr<CarDriverBrain> brain)
    : _carUnit(carUnit), _actorUnit(&actorUnit), _brain(std::move(brain))
{
    _listeners.Add(_brain->ReachedDestination, this, &StreetRider::ReachedDestination);
    _listeners.Add(_brain->LeftCar, this, &StreetRider::LeftCar);
    _listeners.Add(_carUnit.damage()->OnDamaged(), this, &StreetRider::OnDamaged);
}

void StreetRider::ReachedDestination(CarDriverBrain&) { OnReachedDestination.Raise(*this); }

void StreetRider::LeftCar(CarDriverBrain&)
{
    // A car that goes back to its pool takes its driver along.
    if (!_carUnit.isSpawned())
        return;
    OnLeftCar.Raise(*this);
    Release();
}

void StreetRider::OnDamaged()
{
    // The limit itself counts: with 30, he leaves at 30 percent but stays at 31.
    if (_carUnit.damage()->GetHealthPercent() <= _brain->driverSettings().leaveCarHealthPercent)
        _brain->ExitVehicle();
}

} // namespace game
