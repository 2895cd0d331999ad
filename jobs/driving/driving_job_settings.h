#pragma once

#include "jobs/orders/orders.h"

namespace game
{

class FloatValue;
class WorkerSettings;

/// What the settings of all jobs at the wheel have in common. Times are in seconds, distances in metres.
class DrivingJobSettings : public Asset
{
    REFLECTED(DrivingJobSettings)
public:
    /// Share of its health below which the vehicle is of no use to the job.
    FloatValue* brokenVehicleHealthPercent = nullptr;
    int orderGoldReward = 1;
    // Of the price, before the player's level raises it.
    int orderMinPrice = 20;
    int orderMaxPrice = 150;
    /// On top of what the distance gives.
    float orderStartTime = 5;
    /// The best first.
    std::vector<OrderBonus> orderBonuses;
    std::vector<OrderDistance> orderDistances;
    // How the circle on the ground goes away.
    float zoneReleaseDelay = 1;
    float zoneShrinkDuration = 0.5f;

    float EmergencyExitHealthPercent() const;
    /// Null for none.
    const OrderBonus* CreateOrderBonus(float remainingTime, float time) const;
};

/// The same for jobs that carry somebody, a client, from where he waits to where he wants to go.
class CarryingJobSettings : public DrivingJobSettings
{
    REFLECTED(CarryingJobSettings)
public:
    /// Watches who waits and who rides.
    WorkerSettings* brainsWorker = nullptr;
    std::vector<OrderDifficulty> orderDifficulties;
    /// For which the player may leave the vehicle during an order.
    float orderCancelTime = 10;
    /// Of the circle around the client and his destination.
    float waitingZoneRadius = 8;
    /// From the client to the middle of the vehicle.
    float boardingDistance = 3;
    /// For which the vehicle stands beside him before he gets in, and at his destination before he gets out.
    float boardingTime = 3;
    float unBoardingTime = 1;
    /// In which the vehicle is brought to a stop at the destination.
    float stopTime = 0.1f;
    /// Who moves no farther between two looks stands still.
    float stoppingMoveDistance = 2;
};

} // namespace game
