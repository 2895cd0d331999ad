/*
 * Lists the fields of both settings classes for reflection, and answers from them when a vehicle
 * counts as broken and which bonus the remaining time earns.
 */
#include "jobs/driving/driving_job_settings.h"

#include "core/helpers/float_value.h"
#include "core/time/worker.h"
#include "jobs/orders/order_rules.h"

namespace game
{

// The pointer is null by default and is not tested, so the asset must be assigned before a job
// looks at its vehicle's damage.
float DrivingJobSettings::EmergencyExitHealthPercent() const { return brokenVehicleHealthPercent->value; }

const OrderBonus* DrivingJobSettings::CreateOrderBonus(float remainingTime, float time) const
{
    return OrderRules::FindBonus(orderBonuses, remainingTime, time);
}

REFLECT(DrivingJobSettings, Asset)
{
    FIELDS(DrivingJobSettings, brokenVehicleHealthPercent, orderGoldReward, orderMinPrice, orderMaxPrice,
           orderStartTime, orderBonuses, orderDistances, zoneReleaseDelay, zoneShrinkDuration)
}
REFLECT(CarryingJobSettings, DrivingJobSettings)
{
    FIELDS(CarryingJobSettings, brainsWorker, orderDifficulties, orderCancelTime, waitingZoneRadius, boardingDistance,
           boardingTime, unBoardingTime, stopTime, stoppingMoveDistance)
}

} // namespace game
