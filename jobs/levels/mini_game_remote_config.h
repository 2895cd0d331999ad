#pragma once

#include "jobs/levels/leveling_data.h"

#include <vector>

namespace game
{

/// The remote side of one job.
struct MiniGameRemoteData
{
    REFLECTED(MiniGameRemoteData)
    bool menu = true;
    bool autoOrder = true;
    std::vector<LevelDescription> levels;
    std::vector<int> starsToXp;
    std::vector<int> rewardsLevels;
};

struct MiniGameRemoteConfig
{
    REFLECTED(MiniGameRemoteConfig)
    MiniGameRemoteData taxi;
    MiniGameRemoteData police;
    MiniGameRemoteData ambulance;
    MiniGameRemoteData kitchen;
    /// Of an order's rewards, for an advert.
    int maxRewardsMultiplier = 0;
};

} // namespace game
