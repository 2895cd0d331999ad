#include "jobs/ambulance/ambulance_settings.h"

#include "core/time/worker.h"
#include "world/streets/pedestrians_settings.h"

namespace game
{

REFLECT(AmbulancePatientsSettings, DrivingJobSettings)
{
    FIELDS(AmbulancePatientsSettings, brainsWorker, callTitles, orderDifficulties, isImmortalPatients,
           incomeCallExpireTime, extraRejectTimeDelay, orderCancelTime, waitingZoneRadius, boardingDistance,
           boardingTime, stopTime, unBoardingTime, stoppingMoveDistance, healingEffect, healingEffectHeightOffset)
}
REFLECT(AmbulancePatientsManagerData, Asset)
{
    FIELDS(AmbulancePatientsManagerData, charactersCatalog, spawnSettings, settings)
}

} // namespace game
