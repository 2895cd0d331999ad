#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game
{

/// How many daily quests of one difficulty there are, and what each earns.
struct QuestDifficultySetting
{
    REFLECTED(QuestDifficultySetting)
    int difficulty = 0;
    int count = 0;
    int xp = 0;
    int money = 0;
};

/// Another XP target for one level.
struct BattlePassRemoteLevel
{
    REFLECTED(BattlePassRemoteLevel)
    int level = 0;
    int xp = 0;
    int levelsGain = 0;
    int questsCount = 0;
};

struct BattlePassRemoteSeason
{
    REFLECTED(BattlePassRemoteSeason)
    std::string id;
    /// The number in its title.
    int season = 0;
    /// Unix seconds.
    std::int64_t startedAt = 0;
    int durationDays = 0;
    std::vector<QuestDifficultySetting> questDifficultySettings;
    std::vector<BattlePassRemoteLevel> levelsOverrides;
};

/// The remote side of the battle pass: its seasons, the most important first.
struct BattlePassRemoteConfig
{
    REFLECTED(BattlePassRemoteConfig)
    bool offerInMenu = false;
    int offerAfterSession = 0;
    std::vector<BattlePassRemoteSeason> seasons;
};

} // namespace game
