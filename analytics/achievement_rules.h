#pragma once

#include "analytics/achievements.h"
#include "platform/data/assets.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace game
{

// The game service's own names.

ENUMERATION(AchievementNames, MountainLevel1, MountainLevel2, HomeLevel1, HomeLevel2, GunLevel1, GunLevel2,
            VehicleLevel1, VehicleLevel2, TaxiLevel1, TaxiLevel2, TaxiLevel3, TaxiLevel4, AmbulanceLevel1,
            AmbulanceLevel2, AmbulanceLevel3, AmbulanceLevel4, HunterLevel1, HunterLevel2, HunterLevel3, HunterLevel4,
            KitchenLevel1, KitchenLevel2, KitchenLevel3, KitchenLevel4, MiniGamesLevel1, MiniGamesLevel2, KillerLevel1,
            KillerLevel2, KillerLevel3, KillerLevel4, PrisonLevel1, PrisonLevel2, PrisonLevel3, HospitalLevel1,
            HospitalLevel2, HospitalLevel3, MoneyLevel1, MoneyLevel2, MoneyLevel3, MoneyLevel4)
ENUMERATION(LeaderboardNames, Stunt, Money)

struct GameServiceData;

class AchievementRule : public Asset
{
    REFLECTED(AchievementRule)
public:
    Achievement achievement = Achievement::MountainLevel1;
    AchievementNames dashboardName = AchievementNames::MountainLevel1;

    /// Whether the player has deserved it.
    virtual bool IsReady(const GameServiceData& /*persistent*/) const { return false; }
};

/// For what he has done often enough.
class AchievementCounterRule : public AchievementRule
{
    REFLECTED(AchievementCounterRule)
public:
    AchievementCounterType counter = AchievementCounterType::None;
    int count = 0;

    bool IsReady(const GameServiceData& persistent) const override;
};

/// For having all of these.
class AchievementCombinationRule : public AchievementRule
{
    REFLECTED(AchievementCombinationRule)
public:
    std::vector<Achievement> combination;

    bool IsReady(const GameServiceData& persistent) const override;
};

class LeaderboardRule : public Asset
{
    REFLECTED(LeaderboardRule)
public:
    Leaderboard leaderboard = Leaderboard::Money;
    LeaderboardNames dashboardName = LeaderboardNames::Stunt;
    /// The smallest score reported.
    std::int64_t minValue = 0;
    /// How far a score must exceed the last one.
    std::int64_t minDelta = 0;
};

/// All rules, each list in the order in which they are tested.
class AchievementsManagerData : public Asset
{
    REFLECTED(AchievementsManagerData)
public:
    std::vector<AchievementCounterRule*> counterRules;
    std::vector<AchievementCombinationRule*> combinationRules;
    std::vector<LeaderboardRule*> leaderboardRules;
};

/// Where achievements and scores are reported to.
class IAchievementService
{
public:
    virtual ~IAchievementService() = default;
    /// The callback runs only when the service has taken it.
    virtual void SendAchievement(const AchievementRule& rule, std::function<void()> onSuccess = {}) = 0;
    virtual void SendScore(const LeaderboardRule& rule, std::int64_t score, std::function<void()> onSuccess = {}) = 0;
};

} // namespace game
