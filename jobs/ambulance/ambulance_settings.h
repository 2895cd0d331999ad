#pragma once

#include "jobs/orders/order_rules.h"

namespace game
{

class AmbulancePatientsSettings : public DrivingJobSettings
{
    REFLECTED(AmbulancePatientsSettings)
public:
    /// Ambulances do not hurt patients whom they touch during the job.
    bool isImmortalPatients = false;
    // Seconds for which a call waits for the player, and for which he may leave the vehicle during an order.
    float incomeCallExpireTime = 10;
    float orderCancelTime = 10;
};

class AmbulancePatientsManagerData : public Asset
{
    REFLECTED(AmbulancePatientsManagerData)
public:
    AmbulancePatientsSettings* settings = nullptr;
};

} // namespace game
