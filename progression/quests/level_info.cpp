#include "progression/quests/level_info.h"

namespace game
{

LevelInfo::LevelInfo(int level, int levelXp, std::span<const QuestDifficultySetting> settings)
    : _level(level), _levelXp(levelXp)
{
    for (const QuestDifficultySetting& setting : settings)
    {
        if (setting.difficulty >= 0 && setting.difficulty < int(_questsSetting.size()))
            _questsSetting[std::size_t(setting.difficulty)] = {setting.count, setting.xp, setting.money};
    }
}

int LevelInfo::questsCount() const
{
    int count = 0;
    for (const QuestInfo& setting : _questsSetting)
        count += setting.Count;
    return count;
}

} // namespace game
