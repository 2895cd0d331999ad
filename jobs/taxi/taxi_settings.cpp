#include "jobs/taxi/taxi_settings.h"

#include "core/time/worker.h"
#include "world/streets/pedestrians_settings.h"

namespace game
{

REFLECT(TaxiPassengersSettings, CarryingJobSettings)
{
    FIELDS(TaxiPassengersSettings, autoRotationWorker, autoRotationMaxDistance, isImmortalPassengers, canBringDown,
           followRadius, moneyExplosionEffect, moneyExplosionHeightOffset)
}
REFLECT(TaxiPassengersManagerData, Asset)
{
    FIELDS(TaxiPassengersManagerData, charactersCatalog, spawnSettings, settings)
}

} // namespace game
