#pragma once

#include "progression/quests/quest_tracker.h"

namespace game
{

/// Runs at the event point, which stands in the city for this quest alone.
class QuestEventActionRule : public BaseQuestRule
{
    REFLECTED(QuestEventActionRule)
};

/// Pays what the last run has earned; before the first one nobody knows what that will be.
class QuestEventActionTracker : public BaseQuestTracker<QuestEventActionRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    std::string GetRewardXpText() const override { return TextOf(GetRewardXp()); }
    std::string GetRewardMoneyText() const override { return TextOf(GetRewardMoney()); }
    bool HasTarget() const override { return true; }

protected:
    void Track() override;
    void Untrack() override;
    void Guide() override;

private:
    static std::string TextOf(int reward) { return reward > 0 ? std::to_string(reward) : "???"; }
};

} // namespace game
