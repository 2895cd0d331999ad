#pragma once

#include "world/wanted/wanted_settings.h"

#include <string>
#include <vector>

namespace game
{

struct WantedRemoteResource
{
    REFLECTED(WantedRemoteResource)
    /// Names of their settings.
    std::vector<std::string> units;
    std::vector<std::string> secondaryUnits;
    int count = 0;
};

struct WantedRemoteRule : WantedRuleNumbers
{
    REFLECTED(WantedRemoteRule)
    std::vector<WantedRemoteResource> npcList;
    std::vector<WantedRemoteResource> vehiclesList;
};

struct WantedRemoteScore
{
    REFLECTED(WantedRemoteScore)
    /// A UnitType, or a number that means none.
    int unitType = 0;
    int score = 0;
};

/// The wanted settings as the remote configuration writes them, with names in place of references.
struct WantedRemoteConfig : WantedNumbers
{
    REFLECTED(WantedRemoteConfig)
    std::vector<WantedRemoteRule> rules;
    std::vector<WantedRemoteScore> scores;

    static WantedRemoteConfig Create(const WantedSettings& settings);
};

} // namespace game
