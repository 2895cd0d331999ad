#pragma once

#include "progression/quests/quest_tracker.h"

namespace game
{

/// A quest that counts nothing by itself.
class PlainQuest : public BaseQuestTracker<BaseQuestRule>
{
public:
    explicit PlainQuest(Game& game, const std::string& id = "quest", int target = 5, bool countsMissions = false)
        : BaseQuestTracker(game, _rule), _countsMissions(countsMissions)
    {
        _rule.ruleId = id;
        CreateProgress(target);
    }
    Phrase GetTitle() const override { return "Quest"; }
    bool CountsMissions() const override { return _countsMissions; }
    using BaseQuestTracker::Increment;

    int rate = 1;

protected:
    void Track() override {}
    int GetUpdateRate() const override { return rate; }

private:
    BaseQuestRule _rule;
    bool _countsMissions;
};

} // namespace game
