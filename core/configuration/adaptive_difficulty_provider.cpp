#include "core/configuration/adaptive_difficulty_provider.h"

#include "analytics/records.h"
#include "core/saving/storage.h"

namespace game
{

float AdaptiveDifficultyProvider::GetOrderTimeMultiplier(AchievementCounterType counter) const
{
    const int completed = _storage.GetData()->GetCount(counter);
    float multiplier = 1;
    for (const AdaptiveOrderDifficulty& order : _data.orders)
    {
        if (completed >= order.orderNum)
            multiplier = order.timeMultiplier;
    }
    return multiplier;
}

REFLECT_FIELDS(AdaptiveOrderDifficulty, orderNum, timeMultiplier)

REFLECT(AdaptiveDifficultyData, Asset) { FIELDS(AdaptiveDifficultyData, orders) }

} // namespace game
