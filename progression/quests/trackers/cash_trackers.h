#pragma once

#include "progression/quests/quest_tracker.h"

namespace game
{

/// Money earned: with stunts, picked up, in a job, or anyhow. The first that is set counts.
class QuestCashRule : public BaseQuestRule
{
    REFLECTED(QuestCashRule)
public:
    MiniGameType miniGame = MiniGameType::None;
    bool onStunt = false;
    bool onDrop = false;

    bool HasMiniGameCondition() const { return miniGame != MiniGameType::None; }
};

class QuestCashTracker : public BaseQuestTracker<QuestCashRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    bool HasTarget() const override { return rule().HasMiniGameCondition() || rule().onStunt; }

protected:
    void Track() override;
    void Guide() override;
    int GetUpdateRate() const override { return 10; }

private:
    void Earn(int amount);
};

/// Money spent.
class QuestSpendCashRule : public BaseQuestRule
{
    REFLECTED(QuestSpendCashRule)
};

class QuestSpendCashTracker : public BaseQuestTracker<QuestSpendCashRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;

protected:
    void Track() override;
};

} // namespace game
