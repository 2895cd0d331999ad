/*
 * Seats and releases a driver and passengers, and works out where they can stand outside. Three
 * possible exits are derived from the exit point and probed with rays: CanExit asks only whether
 * one is free, while the position getters also look for ground and fall back on the bare exit
 * point. Enter puts a present driver out through Exit before it seats the new one. The vehicle's
 * other components are found on first use and kept.
 */
#include "vehicles/vehicle_enterable_view.h"

#include "core/helpers/tags_layers.h"
#include "flow/damage/damage.h"
#include "platform/game.h"

#include <algorithm>
#include <limits>

namespace game
{

namespace
{

// Metres.
constexpr float GroundHeightOffset = 1;
constexpr float GroundSearchHeight = 4;
constexpr float GroundFinalOffset = 1;
constexpr float DefaultCarHeight = 2;
constexpr float DriverRadius = 0.7f;

constexpr int AllLayers = ~0;

// A search that finds nothing is repeated at the next call, so a component that appears later is
// still picked up.
template <class T>
const Handle<T>& FindOnce(Handle<T>& found, const Object& object)
{
    if (!found)
        found = object.Find<T>();
    return found;
}

} // namespace

REFLECT(VehicleEnterableView, Component)
{
    FIELDS(VehicleEnterableView, exitPoint)
    type.Operation("Lock", &VehicleEnterableView::Lock);
    type.Operation("Unlock", &VehicleEnterableView::Unlock);
}

// ---- The driver

bool VehicleEnterableView::Enter(IVehicleDriver& driver)
{
    // Both questions come before Exit, so a refusal changes nothing. Locks and wrecks are not
    // looked at here: the caller asks CanEnter first.
    if (_driver)
    {
        if (!_driver->CanForceExitVehicle() || !CanExit())
            return false;
        Exit();
    }
    _driver = Handle<IVehicleDriver>(&driver, driver.life());
    // The input is in place before listeners hear of the new driver.
    GetVehicle()->SetInput(driver.GetVehicleInput());
    _onEnter.Raise();
    return true;
}

// Without a driver this still clears the input and raises the event.
void VehicleEnterableView::Exit()
{
    // Out before he hears of it: he may ask for the exit again.
    if (const Handle<IVehicleDriver> driver = std::exchange(_driver, {}))
        driver->OnExitVehicle();
    GetVehicle()->SetInput({});
    _onExit.Raise();
}

bool VehicleEnterableView::CanEnter() const
{
    const Handle<IDamage> damage = GetDamageSystem();
    // A vehicle without a damage component counts as intact. A present driver is no obstacle here;
    // Enter settles that.
    return !_isLocked && !(damage && damage->IsDead());
}

// ---- Ways out

std::array<Vector3, 3> VehicleEnterableView::ExitPositions() const
{
    const Vector3 up = Vector3::Up * GroundHeightOffset;
    const Vector3 origin = object().position();
    const Vector3 left = exitPoint->position();
    // Mirroring in the vehicle's own space works whichever way it faces: a local offset of (-1.2,
    // 0, 0.3) becomes (1.2, 0, 0.3).
    Vector3 mirrored = object().ToLocalDirection(left - origin);
    mirrored.x = -mirrored.x;
    // The order is a preference, since GetExitPosition takes the first that will do. The roof exit
    // lies 2 + 1 = 3 metres above the origin.
    return {left + up, origin + object().ToWorldDirection(mirrored) + up, origin + Vector3::Up * DefaultCarHeight + up};
}

bool VehicleEnterableView::IsFree(Vector3 exit) const
{
    const int obstacles = TagsLayers::GetVehicleExitObstaclesLayers(game().layers());
    const Vector3 way = exit - object().position();
    std::array<RayHit, 4> hits;
    // The ray runs past the exit by the driver's radius, so that he does not end up inside a wall:
    // an exit 1.5 metres away is probed for 2.2.
    const int count =
        game().physics().RayAll(object().position(), Normalized(way), Length(way) + DriverRadius, obstacles, hits);
    const auto isOther = [this](const RayHit& hit) { return hit.transform != &object(); };
    // Only the first count entries hold hits, and those on the vehicle itself don't block the way.
    // The exit also needs something below it within 4 metres.
    return std::none_of(hits.begin(), hits.begin() + count, isOther) &&
           game().physics().Ray(exit, -Vector3::Up, GroundSearchHeight, obstacles);
}

bool VehicleEnterableView::FindStand(Vector3 exit, Vector3& stand) const
{
    if (!IsFree(exit))
        return false;
    // Looks again on all layers, because the surface to stand on may be one that is no obstacle.
    const RayHit ground = game().physics().Ray(exit, -Vector3::Up, GroundSearchHeight, AllLayers);
    // Written even when no ground was hit, so callers may use it only after a true result.
    stand = ground.point + Vector3::Up * GroundFinalOffset;
    return bool(ground);
}

bool VehicleEnterableView::CanExit() const
{
    return std::ranges::any_of(ExitPositions(), [this](Vector3 exit) { return IsFree(exit); });
}

Vector3 VehicleEnterableView::GetExitPosition() const
{
    Vector3 stand;
    for (const Vector3 exit : ExitPositions())
    {
        if (FindStand(exit, stand))
            return stand;
    }
    // Nothing fits: the exit point as it is, neither raised nor tested.
    return exitPoint->position();
}

Vector3 VehicleEnterableView::GetNearExitPosition(Vector3 position) const
{
    Vector3 nearest = exitPoint->position();
    // Infinity lets the first stand win; on a tie the earlier exit stays.
    float distance = std::numeric_limits<float>::infinity();
    Vector3 stand;
    for (const Vector3 exit : ExitPositions())
    {
        if (FindStand(exit, stand) && Distance(stand, position) < distance)
        {
            nearest = stand;
            distance = Distance(stand, position);
        }
    }
    return nearest;
}

// ---- Passengers

bool VehicleEnterableView::CanEnterPassenger() const
{
    const Handle<IVehiclePassengers> passengers = GetPassengers();
    const Handle<IDamage> damage = GetDamageSystem();
    return passengers && !(damage && damage->IsDead()) && !passengers->IsFull();
}

bool VehicleEnterableView::EnterPassenger(IVehiclePassenger& passenger)
{
    if (!CanEnterPassenger())
        return false;
    const Handle<RigUniversal> seat = GetPassengers()->AddPassenger(passenger);
    // The seat can still be refused after the check; the passenger is told only once he has one.
    if (!seat)
        return false;
    passenger.OnEnterVehicle(seat);
    return true;
}

void VehicleEnterableView::ExitPassenger(IVehiclePassenger& passenger)
{
    const Handle<IVehiclePassengers> passengers = GetPassengers();
    // Without room to get out the passenger keeps his seat and is told nothing.
    if (!passengers || !CanExit())
        return;
    passengers->RemovePassenger(passenger);
    passenger.OnExitVehicle();
}

void VehicleEnterableView::ExitPassengers()
{
    // This also covers a vehicle without a passengers component, so the call below has something
    // to work on.
    if (GetPassengersCount() == 0)
        return;
    // The list is returned by value, so removing passengers during the loop does not disturb it.
    for (const Handle<IVehiclePassenger>& passenger : GetPassengers()->GetPassengers())
    {
        if (passenger)
            ExitPassenger(*passenger);
    }
}

int VehicleEnterableView::GetPassengersCount() const
{
    const Handle<IVehiclePassengers> passengers = GetPassengers();
    return passengers ? passengers->GetCount() : 0;
}

// ---- The other parts of the vehicle

Handle<IVehiclePassengers> VehicleEnterableView::GetPassengers() const { return FindOnce(_passengers, object()); }

Handle<IDamage> VehicleEnterableView::GetDamageSystem() const { return FindOnce(_damage, object()); }

Handle<IVehicle> VehicleEnterableView::GetVehicle() const { return FindOnce(_vehicle, object()); }

void VehicleEnterableView::ActivateOptimization()
{
    if (const Handle<IVehicleOptimizer> optimizer = GetVehicle()->GetOptimizer())
        optimizer->ActivateOptimization();
}

void VehicleEnterableView::DeactivateOptimization()
{
    if (const Handle<IVehicleOptimizer> optimizer = GetVehicle()->GetOptimizer())
        optimizer->DeactivateOptimization();
}

} // namespace game
