/*
 * Looks up what a job offers by its type: its data, the reward for a level, and the player's xp as
 * a total or as a share of the whole strip. Data comes from the asset, levels and xp from the
 * mastering side.
 */
#include "jobs/orders/mini_game_handler.h"

#include "core/saving/records.h"

namespace game
{

const MiniGameData* MiniGameHandler::GetMiniGameData(MiniGameType type) const
{
    switch (type)
    {
    case MiniGameType::Taxi: return _data.taxiData;
    case MiniGameType::Kitchen: return _data.kitchenData;
    case MiniGameType::Hunter: return _data.policeData;
    case MiniGameType::Ambulance: return _data.ambulanceData;
    default: return nullptr;
    }
}

const MiniGameLevelReward* MiniGameHandler::GetReward(MiniGameType type, int level) const
{
    const MiniGameData* const data = GetMiniGameData(type);
    // Must come before the config is dereferenced below, which is not checked for null.
    if (!data)
        return nullptr;
    // From afar the rewards can be moved to other levels.
    const std::vector<int>& levels = MasteringHandler::GetConfig(type)->rewardsLevels;
    for (std::size_t i = 0; i < data->levelRewards.size(); ++i)
    {
        // Matched by index, and the asset's own level counts where the list is too short. With {3}
        // over own levels 2 and 5, level 3 finds the first reward, 5 the second, 2 none.
        if ((i < levels.size() ? levels[i] : data->levelRewards[i].level) == level)
            return &data->levelRewards[i];
    }
    return nullptr;
}

int MiniGameHandler::GetCurrentLevelSumXp(MiniGameType type) const
{
    const std::optional<LevelType> job = MasteringHandler::GetLevelType(type);
    if (!job)
        return 0;
    const std::vector<LevelDescription>& levels = MasteringHandler::GetConfig(type)->levels;
    const PlayerStats& stats = _mastering.GetStats(*job);
    // The stats hold only the xp since the last level-up, so finished levels are added: level 2
    // with 30 xp over levels of 100 and 200 gives 330.
    int sum = levels.empty() ? 0 : stats.xp;
    for (int i = 0; i < stats.level && i < int(levels.size()); ++i)
        sum += levels[std::size_t(i)].xp;
    return sum;
}

float MiniGameHandler::GetCurrentLevelProgress(MiniGameType type, int playerXp)
{
    const MiniGameRemoteData* const config = MasteringHandler::GetConfig(type);
    if (!config || config->levels.size() < 2)
        return 0;
    // One step fewer than levels, so the last adds nothing after clamping. Levels of 100, 200 and
    // 300 make steps of 0.5; 200 xp gives 0.5 + 0.5 * 100 / 200 = 0.75.
    const float step = 1 / float(config->levels.size() - 1);
    float progress = 0;
    for (const LevelDescription& level : config->levels)
    {
        if (playerXp < level.xp)
            return Clamp01(progress + step * float(playerXp) / float(level.xp));
        playerXp -= level.xp;
        progress += step;
    }
    return Clamp01(progress);
}

} // namespace game
