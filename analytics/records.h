#pragma once

#include "analytics/achievements.h"
#include "core/names.h"
#include "platform/base/map.h"
#include "platform/data/reflection.h"

#include <cstdint>
#include <string>
#include <vector>

/// Saved records: field names are the names in the saved text; operations change the record in memory only.

namespace game
{

using AchievementCounterDictionary = Map<std::string, int>;
using LeaderboardCounterDictionary = Map<std::string, std::int64_t>;

struct GameServiceData
{
    REFLECTED(GameServiceData)
    AchievementCounterDictionary counters;
    LeaderboardCounterDictionary leaderboards;
    std::vector<std::string> achievements;
    /// Ids that were counted once and never again.
    std::vector<std::string> incrementedIds;

    int GetCount(AchievementCounterType type) const { return counters.Get(NameOf(type)); }
    void SetCount(AchievementCounterType type, int count) { counters[NameOf(type)] = count; }
    void IncrementCount(AchievementCounterType type) { ++counters[NameOf(type)]; }
    std::int64_t GetScore(Leaderboard board) const { return leaderboards.Get(NameOf(board)); }
    void SetScore(Leaderboard board, std::int64_t score) { leaderboards[NameOf(board)] = score; }
    bool HasAchievement(Achievement achievement) const;
    void AddAchievement(Achievement achievement);
    bool HasId(const std::string& id) const;
    void AddId(const std::string& id) { incrementedIds.push_back(id); }
};

} // namespace game
