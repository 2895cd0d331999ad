#pragma once

#include "flow/damage/effect_name.h"
#include "jobs/driving/driving_job_settings.h"

namespace game
{

class CharactersCatalog;
class PedestriansSettings;

/// How the taxi job runs. Distances are in metres, times in seconds.
class TaxiPassengersSettings : public CarryingJobSettings
{
    REFLECTED(TaxiPassengersSettings)
public:
    /// Turns who waits towards the player.
    WorkerSettings* autoRotationWorker = nullptr;
    float autoRotationMaxDistance = 60;
    /// Taxis do not hurt clients whom they touch during the job.
    bool isImmortalPassengers = false;
    /// Who waits lets the taxi stand beside him for a while before he gets in, and walks back when he was pushed away.
    bool canBringDown = false;
    /// Around the destination; here the taxi is stopped.
    float followRadius = 10;
    EffectName moneyExplosionEffect = EffectName::MoneyExplosion;
    float moneyExplosionHeightOffset = 1;
};

class TaxiPassengersManagerData : public Asset
{
    REFLECTED(TaxiPassengersManagerData)
public:
    CharactersCatalog* charactersCatalog = nullptr;
    /// How clients come and go.
    PedestriansSettings* spawnSettings = nullptr;
    TaxiPassengersSettings* settings = nullptr;
};

} // namespace game
