#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

#include <cstdint>
#include <vector>

namespace game
{

/// The partner's promotion, whose codes are earned by useful actions in the game.
class HamsterServiceData : public Asset
{
    REFLECTED(HamsterServiceData)
public:
    bool active = true;
    /// Seconds until the welcome screen, without counted actions in a session, and between two counted ones.
    std::int64_t firstRunCooldown = 180;
    std::int64_t firstSessionTrackCooldown = 180;
    std::int64_t trackCooldown = 30;
    /// For each code of a day.
    std::vector<int> defaultActionsCount{5, 7, 9, 9};
};

} // namespace game
