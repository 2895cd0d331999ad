#include "jobs/taxi/taxi_settings.h"

#include "core/time/worker.h"
#include "world/streets/pedestrians_settings.h"

namespace game
{

REFLECT(TaxiPassengersSettings, DrivingJobSettings)
{
    FIELDS(TaxiPassengersSettings, brainsWorker, autoRotationWorker, autoRotationMaxDistance, isImmortalPassengers,
           canBringDown, orderCancelTime, orderDifficulties, followRadius, boardingDistance, boardingTime, stopTime,
           unBoardingTime, waitingZoneRadius, stoppingMoveDistance, moneyExplosionEffect, moneyExplosionHeightOffset)
}
REFLECT(TaxiPassengersManagerData, Asset)
{
    FIELDS(TaxiPassengersManagerData, charactersCatalog, spawnSettings, settings)
}

} // namespace game
