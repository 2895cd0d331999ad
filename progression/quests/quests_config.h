#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <string>
#include <vector>

namespace game
{

/// The remote side of the daily quests.
struct QuestsConfig
{
    REFLECTED(QuestsConfig)
    /// Ids of rules that are not offered.
    std::vector<std::string> blackList;
    bool autoReward = false;
    /// Targets are drawn at random.
    bool variation = false;
    /// Skips for each bundle of quests.
    int skipLimit = 3;
    int activityStartSession = 0;
};

} // namespace game
