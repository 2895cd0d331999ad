/*
 * Seats passengers on the rigs of a vehicle, each on the free one nearest to them. A seat is a
 * pair of passenger and rig. A passenger who ceases to exist leaves an empty handle behind, so the
 * readers skip such pairs and AddPassenger clears them away before it looks for a free rig.
 */
#include "vehicles/views/vehicle_passengers_rigs_view.h"

#include <algorithm>
#include <limits>

namespace game
{

int VehiclePassengersRigsView::GetCount() const
{
    return int(std::ranges::count_if(_passengers, [](const Seated& seated) { return bool(seated.passenger); }));
}

void VehiclePassengersRigsView::ForgetTheGone()
{
    std::erase_if(_passengers, [](const Seated& seated) { return !seated.passenger; });
}

Handle<RigUniversal> VehiclePassengersRigsView::AddPassenger(IVehiclePassenger& passenger)
{
    ForgetTheGone();
    // Asking again gives a seated passenger the same rig, not a second one.
    const auto own = std::ranges::find(_passengers, &passenger, [](const Seated& s) { return s.passenger.get(); });
    if (own != _passengers.end())
        return own->rig;
    const Vector3 position = passenger.GetPosition();
    Handle<RigUniversal> nearest;
    float distance = std::numeric_limits<float>::infinity();
    for (const Handle<RigUniversal>& rig : rigs)
    {
        const bool isTaken = std::ranges::any_of(_passengers, [&](const Seated& s) { return s.rig == rig; });
        // An empty rig gets the best distance so far, which the test below turns down, as it wants
        // a strictly smaller one.
        const float length = rig ? Distance(rig->pivot->position(), position) : distance;
        if (isTaken || length >= distance)
            continue;
        distance = length;
        nearest = rig;
    }
    // With no rig free, nothing is noted and the caller gets an empty handle.
    if (nearest)
        _passengers.push_back({Handle<IVehiclePassenger>(&passenger, passenger.life()), nearest});
    return nearest;
}

void VehiclePassengersRigsView::RemovePassenger(const IVehiclePassenger& passenger)
{
    std::erase_if(_passengers, [&](const Seated& seated) { return seated.passenger.get() == &passenger; });
}

std::vector<Handle<IVehiclePassenger>> VehiclePassengersRigsView::GetPassengers() const
{
    std::vector<Handle<IVehiclePassenger>> seated;
    for (const Seated& each : _passengers)
    {
        if (each.passenger)
            seated.push_back(each.passenger);
    }
    return seated;
}

REFLECT(VehiclePassengersRigsView, Component) { FIELDS(VehiclePassengersRigsView, rigs) }

} // namespace game
