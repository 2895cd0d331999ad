#include "analytics/achievement_rules.h"

namespace game
{

REFLECT(AchievementRule, Asset) { FIELDS(AchievementRule, achievement, dashboardName) }

REFLECT(LeaderboardRule, Asset) { FIELDS(LeaderboardRule, leaderboard, dashboardName, minValue, minDelta) }

} // namespace game
