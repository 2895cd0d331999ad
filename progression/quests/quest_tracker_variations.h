#pragma once

#include "progression/quests/daily_quests_service_data.h"

#include <span>

namespace platform
{
class Game;
}

namespace game
{

/// Chooses what a new quest has to reach.
class QuestTrackerVariations
{
public:
    QuestTrackerVariations(Game& game, const DailyQuestsServiceData& data) : _game(game), _data(data) {}
    int GetVariation(const BaseQuestRule& rule) const;

private:
    int GetVariation(std::span<const int> variants) const;

    Game& _game;
    const DailyQuestsServiceData& _data;
};

} // namespace game
