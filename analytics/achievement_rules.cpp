/*
 * Decides from the saved counters and achievements whether a rule's achievement is earned, and
 * registers the rule assets and their fields for reflection.
 */
#include "analytics/achievement_rules.h"

#include "analytics/records.h"

#include <algorithm>

namespace game
{

bool AchievementCounterRule::IsReady(const GameServiceData& persistent) const
{
    // The bound is inclusive: with count 10, a counter of 10 is enough and 9 is not.
    return persistent.GetCount(counter) >= count;
}

bool AchievementCombinationRule::IsReady(const GameServiceData& persistent) const
{
    // An empty combination yields true, so such a rule is ready at once.
    return std::ranges::all_of(combination,
                               [&](Achievement achievement) { return persistent.HasAchievement(achievement); });
}

REFLECT(AchievementRule, Asset) { FIELDS(AchievementRule, achievement, dashboardName) }

REFLECT(AchievementCounterRule, AchievementRule) { FIELDS(AchievementCounterRule, counter, count) }

REFLECT(AchievementCombinationRule, AchievementRule) { FIELDS(AchievementCombinationRule, combination) }

REFLECT(LeaderboardRule, Asset) { FIELDS(LeaderboardRule, leaderboard, dashboardName, minValue, minDelta) }

REFLECT(AchievementsManagerData, Asset)
{
    FIELDS(AchievementsManagerData, counterRules, combinationRules, leaderboardRules)
}

} // namespace game
