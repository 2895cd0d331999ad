#pragma once

#include "core/helpers/float_value.h"
#include "jobs/ambulance/ambulance_settings.h"
#include "jobs/mini_game_machine.h"
#include "jobs/police/hunter_settings.h"
#include "jobs/taxi/taxi_settings.h"
#include "vehicles/vehicle.h"

namespace game
{

/// The job machine with nobody around it. Vehicles are of no use below half their health.
struct PlainJobs
{
    FloatValue brokenHealth;
    TaxiPassengersSettings taxi;
    AmbulancePatientsSettings ambulance;
    HunterSettings hunter;
    /// In which the player sits.
    Handle<IEnterableVehicle> vehicle;
    MiniGameMachine machine;

    PlainJobs(Component& host, PlayerMachine& playerMachine)
        : machine(host, playerMachine, [this] { return vehicle; }, taxi, ambulance, hunter)
    {
        brokenHealth.value = 0.5f;
        for (DrivingJobSettings* const settings :
             {(DrivingJobSettings*)&taxi, (DrivingJobSettings*)&ambulance, (DrivingJobSettings*)&hunter})
            settings->brokenVehicleHealthPercent = &brokenHealth;
    }

    /// Of 60 seconds and $45.
    static OrderPtr MakeOrder()
    {
        const OrderPtr order = std::make_shared<Order>("order", 45);
        order->Time = 60;
        order->Distance = 300;
        return order;
    }
};

} // namespace game
