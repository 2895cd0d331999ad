#include "jobs/orders/order_rules.h"

#include "jobs/driving/driving_job_settings.h"

#include <algorithm>
#include <cmath>

namespace game
{

const OrderBonus* OrderRules::FindBonus(const std::vector<OrderBonus>& tiers, float remainingTime, float time)
{
    const float ratio = time > 0 ? remainingTime / time : 0;
    const auto tier =
        std::ranges::find_if(tiers, [ratio](const OrderBonus& bonus) { return bonus.remainingTimePercent <= ratio; });
    return tier == tiers.end() ? nullptr : &*tier;
}

int OrderRules::RoundDown(double value) { return int(std::floor(value + 0.0001)); }
int OrderRules::RoundUp(double value) { return int(std::ceil(value - 0.0001)); }

int OrderRules::GetPrice(const DrivingJobSettings& settings, const OrderDifficulty& difficulty, float distance,
                         float levelMultiplier, int extra)
{
    const int price = RoundDown(double(distance) / difficulty.distancePerDollar) + extra;
    return RoundDown(double(levelMultiplier) * std::clamp(price, settings.orderMinPrice, settings.orderMaxPrice));
}

float OrderRules::GetTime(const DrivingJobSettings& settings, const OrderDifficulty& difficulty, float distance,
                          float timeMultiplier, float extra)
{
    return (settings.orderStartTime + std::ceil(distance / difficulty.distancePerSecond) + extra) * timeMultiplier;
}

} // namespace game
