#pragma once

#include "progression/battlepass/battle_pass_remote_config.h"
#include "progression/quests/base_quest_rule.h"

#include <array>
#include <span>

namespace game
{

/// How many quests of one difficulty a day has, and what each pays.
struct QuestInfo
{
    int Count = 0;
    /// For the battle pass.
    int Xp = 0;
    int Money = 0;
};

/// The daily quests of a player who works towards one level of the battle pass.
class LevelInfo
{
public:
    /// `settings` take the place of the usual ones, difficulty by difficulty.
    LevelInfo(int level, int levelXp, std::span<const QuestDifficultySetting> settings);

    int level() const { return _level; }
    /// What leads from the level before to this one.
    int levelXp() const { return _levelXp; }
    const QuestInfo& GetDifficultySetting(QuestDifficulty difficulty) const
    {
        return _questsSetting[std::size_t(difficulty)];
    }
    /// Of all difficulties, the one that asks for all the others among them.
    int questsCount() const;

private:
    int _level;
    int _levelXp;
    /// By difficulty.
    std::array<QuestInfo, 4> _questsSetting{{{2, 60, 100}, {3, 60, 200}, {2, 60, 300}, {1, 140, 300}}};
};

} // namespace game
