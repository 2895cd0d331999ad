#pragma once

#include "jobs/orders/orders.h"

namespace game
{

class FloatValue;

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

/// How orders are priced and timed.
class OrderRules
{
public:
    /// The first tier that the time left is enough for; null for none.
    static const OrderBonus* FindBonus(const std::vector<OrderBonus>& tiers, float remainingTime, float time);

    // A product that misses a whole number by a hair is that number.
    static int RoundDown(double value);
    static int RoundUp(double value);

    /// `extra` is what the order pays beside the distance.
    static int GetPrice(const DrivingJobSettings& settings, const OrderDifficulty& difficulty, float distance,
                        float levelMultiplier, int extra = 0);
    static float GetTime(const DrivingJobSettings& settings, const OrderDifficulty& difficulty, float distance,
                         float timeMultiplier, float extra = 0);
};

/// The places to which the orders of a job lead.
class OrderDestinations
{
public:
    /// Every DestinationPlace below the container.
    void Init(const Object& container, const std::vector<Handle<Object>>& excluded = {});

    /// Any at such a distance; if there is none, any that is farther away, and else any at all.
    const OrderDestination& Get(Vector3 from, const OrderDistance& distance);
    const OrderDestination& GetAny() const;

private:
    Game* _game = nullptr;
    std::vector<OrderDestination> _all;
    // Of the last question.
    std::vector<const OrderDestination*> _inRange;
    std::vector<const OrderDestination*> _farther;
};

} // namespace game
