/*
 * Keeps who sits on which of a vehicle's passenger rigs, as pairs beside the list of rigs there
 * are.
 */
#pragma once

#include "player/figures/rig_universal.h"
#include "vehicles/vehicle.h"

namespace game
{

/// The seats beside the driver's.
class VehiclePassengersRigsView : public Component, public IVehiclePassengers
{
    REFLECTED(VehiclePassengersRigsView)
public:
    std::vector<Handle<RigUniversal>> rigs;

    // With no rigs it is full from the start, as 0 >= 0.
    bool IsFull() const override { return GetCount() >= int(rigs.size()); }
    int GetCount() const override;
    Handle<RigUniversal> AddPassenger(IVehiclePassenger& passenger) override;
    void RemovePassenger(const IVehiclePassenger& passenger) override;
    std::vector<Handle<IVehiclePassenger>> GetPassengers() const override;

private:
    // A rig is taken for as long as a pair names it.
    struct Seated
    {
        Handle<IVehiclePassenger> passenger;
        Handle<RigUniversal> rig;
    };
    /// Who is gone holds no seat.
    void ForgetTheGone();

    std::vector<Seated> _passengers;
};

} // namespace game
