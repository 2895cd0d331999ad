#pragma once

#include "progression/quests/quest_tracker.h"

#include <typeindex>
#include <unordered_map>

namespace game
{

/// Makes the tracker that belongs to a rule. Each kind of quest has its line in the constructor.
class QuestTrackerFactory
{
public:
    explicit QuestTrackerFactory(Game& game);
    QuestTrackerPtr CreateQuestTracker(const BaseQuestRule& rule) const;

private:
    template <class TTracker>
    void Add()
    {
        using Rule = TTracker::Rule;
        _creators[typeid(Rule)] = [](Game& game, const BaseQuestRule& rule) -> QuestTrackerPtr {
            return std::make_shared<TTracker>(game, static_cast<const Rule&>(rule));
        };
    }

    Game& _game;
    std::unordered_map<std::type_index, QuestTrackerPtr (*)(Game&, const BaseQuestRule&)> _creators;
};

} // namespace game
