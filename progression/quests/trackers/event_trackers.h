#pragma once

#include "progression/quests/quest_tracker.h"

// Quests that count one event of the game each, without conditions of their own.

namespace game
{

/// Orders of a job, or of any.
class QuestMiniGameOrderRule : public BaseQuestRule
{
    REFLECTED(QuestMiniGameOrderRule)
public:
    MiniGameType miniGame = MiniGameType::Any;
};

class QuestMiniGameOrderTracker : public BaseQuestTracker<QuestMiniGameOrderRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    bool HasTarget() const override { return true; }

protected:
    void Track() override;
    void Guide() override { GuideToJob(rule().miniGame); }
};

/// Missions of the story.
class QuestMissionCountRule : public BaseQuestRule
{
    REFLECTED(QuestMissionCountRule)
};

class QuestMissionCountTracker : public BaseQuestTracker<QuestMissionCountRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    bool CountsMissions() const override { return true; }
    bool HasTarget() const override { return true; }
    bool HasTargetContext() const override;

protected:
    void Track() override;
};

/// Gifts taken.
class QuestLootBoxRule : public BaseQuestRule
{
    REFLECTED(QuestLootBoxRule)
};

class QuestLootBoxTracker : public BaseQuestTracker<QuestLootBoxRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    bool HasTarget() const override { return true; }

protected:
    void Track() override;
    void Guide() override;
};

/// Photo cards found.
class QuestMemeRule : public BaseQuestRule
{
    REFLECTED(QuestMemeRule)
};

class QuestMemeTracker : public BaseQuestTracker<QuestMemeRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    bool HasTarget() const override { return true; }

protected:
    void Track() override;
    void Guide() override;
};

/// Adverts watched for what they give.
class QuestWatchAdRule : public BaseQuestRule
{
    REFLECTED(QuestWatchAdRule)
};

class QuestWatchAdTracker : public BaseQuestTracker<QuestWatchAdRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    bool HasTarget() const override { return true; }

protected:
    void Track() override;
    /// To what is lent for one.
    void Guide() override;
};

/// Good stunts, while nobody is after the player.
class QuestStuntCountRule : public BaseQuestRule
{
    REFLECTED(QuestStuntCountRule)
};

class QuestStuntCountTracker : public BaseQuestTracker<QuestStuntCountRule>
{
public:
    /// Points from which on a stunt is a good one.
    static constexpr int MinScore = 80;

    using BaseQuestTracker::BaseQuestTracker;
    bool HasTarget() const override { return true; }

protected:
    void Track() override;
    void Guide() override { GuideToVehicle(); }
};

/// The points of all stunts, under the same condition.
class QuestStuntScoreRule : public BaseQuestRule
{
    REFLECTED(QuestStuntScoreRule)
};

class QuestStuntScoreTracker : public BaseQuestTracker<QuestStuntScoreRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    bool HasTarget() const override { return true; }

protected:
    void Track() override;
    void Guide() override { GuideToVehicle(); }
    int GetUpdateRate() const override { return 100; }
};

/// To come into the city.
class QuestEnterGameRule : public BaseQuestRule
{
    REFLECTED(QuestEnterGameRule)
};

class QuestEnterGameTracker : public BaseQuestTracker<QuestEnterGameRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;

protected:
    void Track() override { Increment(1); }
};

} // namespace game
