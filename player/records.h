#pragma once

#include "core/names.h"
#include "platform/base/map.h"
#include "platform/data/reflection.h"

#include <string>
#include <vector>

/// Saved records: field names are the names in the saved text; operations change the record in memory only.

namespace game
{

struct PlayerStats
{
    REFLECTED(PlayerStats)
    int level = 0;
    int xp = 0;
};
using PlayerStatsDictionary = Map<std::string, PlayerStats>;

struct PlayerData
{
    REFLECTED(PlayerData)
    int health = 100;
    /// Level and XP of each job, by its id.
    PlayerStatsDictionary levels;
    /// Element ids of the worn outfit.
    std::vector<std::string> skin;
    int stuntsCount = 0;
    int killsCount = 0;
    int stuntsSessionRecord = 0;
    int killsSessionRecord = 0;

    const std::vector<std::string>& GetSkin() const { return skin; }
    void SetSkin(std::vector<std::string> elements) { skin = std::move(elements); }
    void RemoveSkinElement(const std::string& id) { std::erase(skin, id); }
    int GetHealth() const { return health; }
    void SetHealth(int value) { health = value; }
    PlayerStats& GetStats(const std::string& id) { return levels[id]; }
    void AddStunts(int count) { stuntsCount += count; }
    void AddKills(int count) { killsCount += count; }
    int GetStuntsCount() const { return stuntsCount; }
    int GetKillsCount() const { return killsCount; }
};

} // namespace game
