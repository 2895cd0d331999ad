#pragma once

#include "core/saving/result_records.h"
#include "jobs/levels/mini_game_remote_config.h"
#include "platform/base/events.h"

#include <array>
#include <optional>

namespace game
{

class PlayerProvider;
struct PlayerStats;

ENUMERATION(LevelType, Taxi, Kitchen, Hunter, Ambulance)

/// How good the player is at a job, as shown and as paid.
struct LevelModel
{
    /// From 1 on.
    int Level = 1;
    int Xp = 0;
    int RequiredXp = 0;
    /// Of the way to the next level, 0 to 1.
    float Percent = 0;
    /// On the price of an order.
    float Multiplier = 1;
};

/// The player's levels in the jobs.
class MasteringHandler
{
public:
    explicit MasteringHandler(PlayerProvider& playerProvider) : _playerProvider(playerProvider) {}

    /// None for what has no levels.
    static std::optional<LevelType> GetLevelType(MiniGameType type);
    /// Null for what is no job with orders.
    static const MiniGameRemoteData* GetConfig(MiniGameType type);
    static const MiniGameRemoteData* GetConfig(LevelType type);

    LevelModel GetLevel(LevelType type) const;
    /// None for what has no levels.
    std::optional<LevelModel> GetLevel(MiniGameType type) const;
    PlayerStats& GetStats(LevelType type) const;
    /// What is too much for the top level is lost.
    void IncrementXp(LevelType type, int xp);
    void IncrementXp(MiniGameType type, int xp);
    /// For an order that was finished with so many stars.
    static int GetXpByStars(MiniGameType type, int stars);
    /// With which the top level is reached, counted from the first one on.
    static int GetTotalXp(MiniGameType type);

    /// Told of every change.
    EventView<const LevelModel&>& OnLevelUpdated(LevelType type) { return _onLevelUpdated[std::size_t(type)]; }

private:
    PlayerProvider& _playerProvider;
    std::array<Event<const LevelModel&>, 4> _onLevelUpdated;
};

} // namespace game
