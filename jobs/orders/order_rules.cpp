#include "jobs/orders/order_rules.h"

#include "core/helpers/float_value.h"
#include "jobs/orders/place_settings.h"
#include "platform/game.h"

#include <algorithm>
#include <cmath>

namespace game
{

// ---- Prices and times

float DrivingJobSettings::EmergencyExitHealthPercent() const { return brokenVehicleHealthPercent->value; }

const OrderBonus* DrivingJobSettings::CreateOrderBonus(float remainingTime, float time) const
{
    return OrderRules::FindBonus(orderBonuses, remainingTime, time);
}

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

// ---- Places

void OrderDestinations::Init(const Object& container, const std::vector<Handle<Object>>& excluded)
{
    _game = &container.game();
    for (const Handle<DestinationPlace>& place : container.FindAllDown<DestinationPlace>())
    {
        if (std::ranges::find(excluded, Handle<Object>(place->object())) == excluded.end())
            _all.push_back({place->object(), place->GetSettings()});
    }
}

const OrderDestination& OrderDestinations::Get(Vector3 from, const OrderDistance& distance)
{
    _inRange.clear();
    _farther.clear();
    for (const OrderDestination& destination : _all)
    {
        const float away = Distance(from, destination.Transform->position());
        if (away > distance.minDistance)
            _farther.push_back(&destination);
        if (away >= distance.minDistance && away <= distance.maxDistance)
            _inRange.push_back(&destination);
    }
    const std::vector<const OrderDestination*>& fitting = _inRange.empty() ? _farther : _inRange;
    return fitting.empty() ? GetAny() : *fitting[std::size_t(_game->random().Index(int(fitting.size())))];
}

const OrderDestination& OrderDestinations::GetAny() const
{
    return _all.at(std::size_t(_game->random().Index(int(_all.size()))));
}

REFLECT(DrivingJobSettings, Asset)
{
    FIELDS(DrivingJobSettings, brokenVehicleHealthPercent, orderGoldReward, orderMinPrice, orderMaxPrice,
           orderStartTime, orderBonuses, orderDistances, zoneReleaseDelay, zoneShrinkDuration)
}

} // namespace game
