#pragma once

#include "flow/damage/effect_name.h"
#include "jobs/orders/order_rules.h"

namespace game
{

class CharactersCatalog;
class PedestriansSettings;
class WorkerSettings;

/// How the ambulance job runs. Distances are in metres, times in seconds.
class AmbulancePatientsSettings : public DrivingJobSettings
{
    REFLECTED(AmbulancePatientsSettings)
public:
    WorkerSettings* brainsWorker = nullptr;
    std::vector<WordIDs> callTitles;
    std::vector<OrderDifficulty> orderDifficulties;
    /// Ambulances do not hurt patients whom they touch during the job.
    bool isImmortalPatients = false;
    /// For which a call waits for the player.
    float incomeCallExpireTime = 10;
    /// Until the next call, for each refusal after the first in a row.
    float extraRejectTimeDelay = 30;
    /// For which the player may leave the vehicle during an order.
    float orderCancelTime = 10;
    /// Around the patient and his hospital, and how far from the place of a call he may lie.
    float waitingZoneRadius = 8;
    /// From patient or hospital to the middle of the vehicle.
    float boardingDistance = 3;
    float boardingTime = 3;
    float stopTime = 0.1f;
    float unBoardingTime = 1;
    /// Who moves no farther between two looks stands still.
    float stoppingMoveDistance = 2;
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
