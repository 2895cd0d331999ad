#pragma once

#include "flow/damage/effect_name.h"
#include "jobs/orders/order_rules.h"

namespace game
{

class CharactersCatalog;
class PedestriansSettings;
class WorkerSettings;

/// How the taxi job runs. Distances are in metres, times in seconds.
class TaxiPassengersSettings : public DrivingJobSettings
{
    REFLECTED(TaxiPassengersSettings)
public:
    WorkerSettings* brainsWorker = nullptr;
    /// Turns who waits towards the player.
    WorkerSettings* autoRotationWorker = nullptr;
    float autoRotationMaxDistance = 60;
    /// Taxis do not hurt clients whom they touch during the job.
    bool isImmortalPassengers = false;
    /// Who waits lets the taxi stand beside him for a while before he gets in, and walks back when he was pushed away.
    bool canBringDown = false;
    /// For which the player may leave the taxi during an order.
    float orderCancelTime = 10;
    std::vector<OrderDifficulty> orderDifficulties;
    /// Around the destination; here the taxi is stopped.
    float followRadius = 10;
    float boardingDistance = 3;
    float boardingTime = 3;
    float stopTime = 0.1f;
    float unBoardingTime = 1;
    float waitingZoneRadius = 8;
    /// Who moves no farther between two looks stands still.
    float stoppingMoveDistance = 2;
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
