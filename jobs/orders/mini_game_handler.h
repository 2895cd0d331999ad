#pragma once

#include "jobs/orders/mastering_handler.h"
#include "jobs/orders/mini_game_service_data.h"

namespace game
{

/// What the jobs have to offer.
class MiniGameHandler
{
public:
    MiniGameHandler(const MiniGameServiceData& data, const MasteringHandler& mastering)
        : _data(data), _mastering(mastering)
    {
    }

    const MiniGameServiceData& GetData() const { return _data; }
    /// Null for what is no job with orders.
    const MiniGameData* GetMiniGameData(MiniGameType type) const;
    /// For reaching the level, from 1 on; null for nothing.
    const MiniGameLevelReward* GetReward(MiniGameType type, int level) const;
    /// Of all levels so far.
    int GetCurrentLevelSumXp(MiniGameType type) const;
    /// Along a strip on which all levels are equally long, 0 to 1.
    static float GetCurrentLevelProgress(MiniGameType type, int playerXp);

private:
    const MiniGameServiceData& _data;
    const MasteringHandler& _mastering;
};

} // namespace game
