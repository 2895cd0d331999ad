/*
 * Keeps the player's progress in the jobs that have levels, and reads from the remote config what
 * a level needs and pays. The stats hold a level counted from 0 and the XP gathered within it;
 * GetLevel turns them into the model that is shown, counted from 1. IncrementXp changes the stats,
 * moves up as many levels as the XP allows and then tells the listeners of that job. The overloads
 * for a game type do nothing, or give none, where there are no levels.
 */
#include "jobs/levels/mastering_handler.h"

#include "core/configuration/config_provider.h"
#include "shop/player_provider.h"

#include <algorithm>

namespace game
{

std::optional<LevelType> MasteringHandler::GetLevelType(MiniGameType type)
{
    switch (type)
    {
    case MiniGameType::Taxi: return LevelType::Taxi;
    case MiniGameType::Kitchen: return LevelType::Kitchen;
    case MiniGameType::Hunter: return LevelType::Hunter;
    case MiniGameType::Ambulance: return LevelType::Ambulance;
    default: return {};
    }
}

const MiniGameRemoteData* MasteringHandler::GetConfig(MiniGameType type)
{
    const std::optional<LevelType> level = GetLevelType(type);
    return level ? GetConfig(*level) : nullptr;
}

const MiniGameRemoteData* MasteringHandler::GetConfig(LevelType type)
{
    const MiniGameRemoteConfig& config = *ConfigProvider::config()->MiniGameConfig;
    switch (type)
    {
    case LevelType::Taxi: return &config.taxi;
    case LevelType::Kitchen: return &config.kitchen;
    case LevelType::Hunter: return &config.police;
    case LevelType::Ambulance: return &config.ambulance;
    }
    return nullptr;
}

PlayerStats& MasteringHandler::GetStats(LevelType type) const
{
    // In the order of LevelType, which is the index. A new type needs a key here and a place in
    // the array of events.
    static constexpr const char* Keys[] = {"taxi", "kitchen", "hunter", "ambulance"};
    return _playerProvider.GetStats(Keys[std::size_t(type)]);
}

LevelModel MasteringHandler::GetLevel(LevelType type) const
{
    const PlayerStats& stats = GetStats(type);
    LevelModel model{.Level = stats.level + 1, .Xp = stats.xp};
    const std::vector<LevelDescription>& levels = GetConfig(type)->levels;
    if (levels.empty())
        return model;
    // A stored level outside the config is read as the nearest one there. With level 1 and 30 XP
    // stored, and 120 needed, the model says level 2 and 0.25 of the way.
    const LevelDescription& level = levels[std::min(std::size_t(std::max(stats.level, 0)), levels.size() - 1)];
    model.RequiredXp = level.xp;
    model.Percent = level.xp > 0 ? Clamp01(float(stats.xp) / float(level.xp)) : 0;
    model.Multiplier = level.multiplier;
    return model;
}

std::optional<LevelModel> MasteringHandler::GetLevel(MiniGameType type) const
{
    const std::optional<LevelType> level = GetLevelType(type);
    return level ? std::optional(GetLevel(*level)) : std::nullopt;
}

int MasteringHandler::GetXpByStars(MiniGameType type, int stars)
{
    const MiniGameRemoteData* const config = GetConfig(type);
    // The stars are the index. With {0, 0, 0, 50, 100}, three stars bring 50, and five are past
    // the end and bring 0.
    return config && stars >= 0 && stars < int(config->starsToXp.size()) ? config->starsToXp[std::size_t(stars)] : 0;
}

int MasteringHandler::GetTotalXp(MiniGameType type)
{
    const MiniGameRemoteData* const config = GetConfig(type);
    int sum = 0;
    // The last level is left out, as nothing comes after it: 100, 200 and 300 give 300. Adding to
    // i, not subtracting from the size, keeps an empty list from wrapping around.
    for (std::size_t i = 0; config && i + 1 < config->levels.size(); ++i)
        sum += config->levels[i].xp;
    return sum;
}

void MasteringHandler::IncrementXp(MiniGameType type, int xp)
{
    if (const std::optional<LevelType> level = GetLevelType(type))
        IncrementXp(*level, xp);
}

void MasteringHandler::IncrementXp(LevelType type, int xp)
{
    const std::vector<LevelDescription>& levels = GetConfig(type)->levels;
    if (levels.empty())
        return;
    const int last = int(levels.size()) - 1;
    PlayerStats& stats = GetStats(type);
    stats.xp += xp;
    // One gain can pass several levels. With levels of 100, 200 and 500 and 80 XP on the first, a
    // gain of 250 makes 330; 230 remain after the first and 30 after the second. That is the last
    // level, so the 30 are dropped below.
    while (stats.level < last && stats.xp >= levels[std::size_t(stats.level)].xp)
        stats.xp -= levels[std::size_t(stats.level++)].xp;
    if (stats.level >= last)
    {
        stats.level = last;
        stats.xp = 0;
    }
    // Raised once for a call, however many levels were passed, and after the stats are settled.
    _onLevelUpdated[std::size_t(type)].Raise(GetLevel(type));
}

} // namespace game
