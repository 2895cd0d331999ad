#pragma once

#include "jobs/orders/orders.h"

namespace game
{

class DrivingJobSettings;

/// How orders are priced and timed.
class OrderRules
{
public:
    /// The first tier that the time left is enough for; null for none.
    static const OrderBonus* FindBonus(const std::vector<OrderBonus>& tiers, float remainingTime, float time);

    // A product that misses a whole number by a hair is that number.
    static int RoundDown(double value);
    static int RoundUp(double value);

    // For jobs at the wheel. `extra` is what the order pays or lasts beside the distance.
    static int GetPrice(const DrivingJobSettings& settings, const OrderDifficulty& difficulty, float distance,
                        float levelMultiplier, int extra = 0);
    static float GetTime(const DrivingJobSettings& settings, const OrderDifficulty& difficulty, float distance,
                         float timeMultiplier, float extra = 0);
};

} // namespace game
