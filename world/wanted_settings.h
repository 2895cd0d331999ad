#pragma once

#include "platform/base/map.h"
#include "world/units/unit_settings.h"

#include <vector>

namespace game
{

/// Police units of one kind that a wanted level keeps around the player.
struct WantedResource
{
    REFLECTED(WantedResource)
    std::vector<UnitSettings*> units;
    /// Drivers, where the units are cars.
    std::vector<UnitSettings*> secondaryUnits;
    int count = 0;
};

/// What holds for every wanted level, whoever lists the police. Times are in seconds, distances in metres.
struct WantedRuleNumbers
{
    REFLECTED(WantedRuleNumbers)
    /// The longest gap between two kills of one streak.
    float expireTime = 0;
    /// Of a streak, and of all kills at this level, that raise the level.
    int score = 0;
    int totalScore = 0;
    float vanishDistance = 0;
    float vanishTime = 0;
    float pursuitRadius = 0;
    float arrestDistance = 0;
    float arrestTime = 0;
    /// From a new level until police that are far away leave.
    float dynamicRespawnTime = 0;
    int vanishMinReward = 0;
    int vanishMaxReward = 0;
};

struct WantedRule : WantedRuleNumbers
{
    REFLECTED(WantedRule)
    std::vector<WantedResource> npcList;
    std::vector<WantedResource> vehiclesList;
};

/// How a player becomes wanted and how the police run. Times are in seconds, distances in metres, speeds in
/// metres a second.
struct WantedNumbers
{
    REFLECTED(WantedNumbers)
    /// The kills that make the player wanted for certain; the chance of each one before, 0 to 1.
    int wantedForceKillsCount = 0;
    float wantedChance = 0;
    float vanishStartDelayTime = 0;
    float arrestStartDelayTime = 0;
    float minStartingRunSpeed = 0;
    float maxStartingRunSpeed = 0;
    float minStandardRunSpeed = 0;
    float maxStandardRunSpeed = 0;
    float minDecreasingRunSpeedDistance = 0;
    float maxDecreasingRunSpeedDistance = 0;
};

class WantedSettings : public Asset, public WantedNumbers
{
    REFLECTED(WantedSettings)
public:
    WantedSettings();

    /// By wanted level.
    std::vector<WantedRule> rules;
    /// Of a kill, by the victim's type.
    Map<UnitType, int> scores;
};

class WantedManagerData : public Asset
{
    REFLECTED(WantedManagerData)
public:
    WantedSettings* settings = nullptr;
};

} // namespace game
