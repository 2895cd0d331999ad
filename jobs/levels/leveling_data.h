#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

#include <vector>

namespace game
{

struct LevelDescription
{
    REFLECTED(LevelDescription)
    /// Needed to pass the level.
    int xp = 0;
    /// Of an order's price.
    float multiplier = 0;
};

/// The levels of all jobs.
class LevelingData : public Asset
{
    REFLECTED(LevelingData)
public:
    std::vector<LevelDescription> levels;
    /// XP for an order, by its stars.
    std::vector<int> starsToXp{0, 0, 0, 50, 100};
};

} // namespace game
