/*
 * Lists the fields of the ambulance job's settings and data asset that reflection knows by name;
 * one left out here stays unknown to it.
 */
#include "jobs/ambulance/ambulance_settings.h"

#include "world/streets/pedestrians_settings.h"

namespace game
{

REFLECT(AmbulancePatientsSettings, CarryingJobSettings)
{
    FIELDS(AmbulancePatientsSettings, callTitles, isImmortalPatients, incomeCallExpireTime, extraRejectTimeDelay,
           healingEffect, healingEffectHeightOffset)
}
REFLECT(AmbulancePatientsManagerData, Asset)
{
    FIELDS(AmbulancePatientsManagerData, charactersCatalog, spawnSettings, settings)
}

} // namespace game
