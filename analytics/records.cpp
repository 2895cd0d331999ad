/*
 * Looks up saved achievements and counted ids by linear search in their lists; an achievement is
 * added once, however often it is earned.
 */
#include "analytics/records.h"

#include <algorithm>

namespace game
{

bool GameServiceData::HasAchievement(Achievement achievement) const
{
    return std::ranges::find(achievements, NameOf(achievement)) != achievements.end();
}

void GameServiceData::AddAchievement(Achievement achievement)
{
    if (!HasAchievement(achievement))
        achievements.push_back(NameOf(achievement));
}

bool GameServiceData::HasId(const std::string& id) const
{
    // AddId does not check for duplicates, so a caller who wants unique ids must ask here first.
    return std::ranges::find(incrementedIds, id) != incrementedIds.end();
}

REFLECT_FIELDS(GameServiceData, counters, leaderboards, achievements, incrementedIds)

} // namespace game
