#pragma once

#include "progression/quests/quest_tracker.h"

namespace game
{

/// Metres covered.
class QuestDistanceRule : public BaseQuestRule
{
    REFLECTED(QuestDistanceRule)
};

class QuestDistanceTracker : public BaseQuestTracker<QuestDistanceRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;

protected:
    void Track() override;
    int GetUpdateRate() const override { return 200; }

private:
    Routine Measuring();

    /// From where the way is measured.
    Vector3 _lastPosition;
};

ENUMERATION(GameActivity, Any, Wanted, Taxi, Hunter, Kitchen, Ambulance)

/// Minutes spent with something.
class QuestPlayTimeRule : public BaseQuestRule
{
    REFLECTED(QuestPlayTimeRule)
public:
    GameActivity gameState = GameActivity::Any;
    Sprite* iconExtra = nullptr;

    /// None for what is no job.
    MiniGameType GetMiniGameType() const;
};

class QuestPlayTimeTracker : public BaseQuestTracker<QuestPlayTimeRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    const Sprite* GetExtraIcon() const override { return rule().iconExtra; }
    bool HasTarget() const override { return rule().GetMiniGameType() != MiniGameType::None; }

protected:
    void Track() override { StartRoutine(Measuring()); }
    void Guide() override;
    int GetUpdateRate() const override { return rule().gameState == GameActivity::Any ? 5 : 2; }

private:
    Routine Measuring();
    bool IsBusy() const;

    /// Seconds that are no whole minute yet.
    double _totalDuration = 0;
};

/// High up, if only for a moment.
class QuestPositionRule : public BaseQuestRule
{
    REFLECTED(QuestPositionRule)
public:
    /// Metres that he has to be above; 0 for never.
    int height = 0;
};

class QuestPositionTracker : public BaseQuestTracker<QuestPositionRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    Phrase GetTitle() const override;

protected:
    void Track() override { StartRoutine(Measuring()); }

private:
    Routine Measuring();
};

} // namespace game
