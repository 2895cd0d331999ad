#pragma once

#include "analytics/achievements.h"
#include "core/names.h"
#include "platform/data/assets.h"

#include <vector>

namespace game
{

struct GameServiceData;
template <class T>
class Storage;

struct AdaptiveOrderDifficulty
{
    REFLECTED(AdaptiveOrderDifficulty)
    /// Completed orders from which the entry holds.
    int orderNum = 0;
    float timeMultiplier = 1;
};

class AdaptiveDifficultyData : public Asset
{
    REFLECTED(AdaptiveDifficultyData)
public:
    /// By ascending number.
    std::vector<AdaptiveOrderDifficulty> orders;
};

/// Gives beginners in a job more time for its orders.
class AdaptiveDifficultyProvider
{
public:
    AdaptiveDifficultyProvider(Storage<GameServiceData>& storage, const AdaptiveDifficultyData& data)
        : _storage(storage), _data(data)
    {
    }
    /// The factor on the time of the next order, by the counter of completed ones.
    float GetOrderTimeMultiplier(AchievementCounterType counter) const;

private:
    Storage<GameServiceData>& _storage;
    const AdaptiveDifficultyData& _data;
};

} // namespace game
