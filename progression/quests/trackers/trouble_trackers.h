#pragma once

#include "progression/quests/quest_tracker.h"

// Quests about the police, prison, hospital and health.

namespace game
{

/// Escapes from the police.
class QuestWantedStarsRule : public BaseQuestRule
{
    REFLECTED(QuestWantedStarsRule)
public:
    /// The least that the player had when he escaped.
    int stars = 0;
};

class QuestWantedStarsTracker : public BaseQuestTracker<QuestWantedStarsRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    Phrase GetTitle() const override;

protected:
    void Track() override;
};

/// Times that the player is wanted with so many stars.
class QuestWantedAchieveStarsRule : public BaseQuestRule
{
    REFLECTED(QuestWantedAchieveStarsRule)
public:
    int stars = 0;
};

class QuestWantedAchieveStarsTracker : public BaseQuestTracker<QuestWantedAchieveStarsRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    Phrase GetTitle() const override;

protected:
    void Track() override;
};

namespace Rules
{

ENUMERATION(GameState, Arrested, Killed)

} // namespace Rules

/// Arrests or deaths, counted when they are over.
class QuestGetStateRule : public BaseQuestRule
{
    REFLECTED(QuestGetStateRule)
public:
    Rules::GameState gameState = Rules::GameState::Arrested;
};

class QuestGetStateTracker : public BaseQuestTracker<QuestGetStateRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;

protected:
    void Track() override;
};

/// Times that the player restores his health, by himself.
class QuestHealthUpRule : public BaseQuestRule
{
    REFLECTED(QuestHealthUpRule)
};

class QuestHealthUpTracker : public BaseQuestTracker<QuestHealthUpRule>
{
public:
    /// Seconds after prison or hospital in which he is healed without his doing.
    static constexpr int LeaveDuration = 6;

    using BaseQuestTracker::BaseQuestTracker;

protected:
    void Track() override;

private:
    /// Unix seconds; 0 for never.
    std::int64_t _lastLeaveTime = 0;
};

} // namespace game
