#pragma once

#include "flow/damage/effect_name.h"
#include "jobs/driving/driving_job_settings.h"

namespace game
{

class CharactersCatalog;
class PedestriansSettings;

/// How the ambulance job runs. Distances are in metres, times in seconds.
class AmbulancePatientsSettings : public CarryingJobSettings
{
    REFLECTED(AmbulancePatientsSettings)
public:
    std::vector<WordIDs> callTitles;
    /// Ambulances do not hurt patients whom they touch during the job.
    bool isImmortalPatients = false;
    /// For which a call waits for the player.
    float incomeCallExpireTime = 10;
    /// Until the next call, for each refusal after the first in a row.
    float extraRejectTimeDelay = 30;
    EffectName healingEffect = EffectName::HealingExplosion;
    float healingEffectHeightOffset = 1;
};

class AmbulancePatientsManagerData : public Asset
{
    REFLECTED(AmbulancePatientsManagerData)
public:
    CharactersCatalog* charactersCatalog = nullptr;
    /// How patients come and go.
    PedestriansSettings* spawnSettings = nullptr;
    AmbulancePatientsSettings* settings = nullptr;
};

} // namespace game
