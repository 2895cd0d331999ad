#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <string>
#include <vector>

namespace game
{

/// A calendar of daily gifts in place of the built-in one.
struct DailyGiftsRemoteConfig
{
    REFLECTED(DailyGiftsRemoteConfig)
    std::string id;
    bool scheduleEnabled = false;
    /// Names of the gifts, that of day 1 first.
    std::vector<std::string> scheduleItems;
    /// Counts only with one amount for each gift.
    std::vector<int> scheduleMoney;
    /// Days whose gift is shown beforehand.
    std::vector<int> visibleDays;
};

} // namespace game
