#pragma once

#include "core/saving/result_records.h"
#include "platform/base/events.h"
#include "platform/base/routines.h"
#include "platform/data/phrase.h"
#include "progression/quests/base_quest_rule.h"
#include "progression/quests/quest_progress.h"

#include <memory>
#include <string>

namespace platform
{
class Game;
}

namespace game
{

class IQuestTracker;
struct QuestContext;
struct QuestPersistentItem;
class TargetList;
/// A quest outlives its day while somebody still shows it.
using QuestTrackerPtr = std::shared_ptr<IQuestTracker>;

/// One quest of the day: what it asks for, how far the player is, what it pays. It counts only in a gameplay scene, from
/// StartTracking to StopTracking. Kinds derive from BaseQuestTracker; the rest of the game knows them by this alone.
class IQuestTracker : public std::enable_shared_from_this<IQuestTracker>
{
public:
    IQuestTracker(Game& game, const BaseQuestRule& rule);
    IQuestTracker(const IQuestTracker&) = delete;
    IQuestTracker& operator=(const IQuestTracker&) = delete;
    virtual ~IQuestTracker() { _routine.Stop(); }

    /// Progress was made; with whether it is enough for a notice.
    Event<const QuestTrackerPtr&, bool> OnChangedEvent;
    /// Once, after the last change.
    Event<const QuestTrackerPtr&> OnCompleteEvent;

    // ---- What it asks for

    const BaseQuestRule& GetRule() const { return _rule; }
    const std::string& GetRuleId() const { return _rule.ruleId; }
    QuestDifficulty GetDifficulty() const { return _rule.difficulty; }
    /// Tells the same quest with another target apart.
    std::string GetId() const;
    /// In the player's language.
    virtual Phrase GetTitle() const;
    bool HasDescription() const { return _rule.description != NoText; }
    Phrase GetDescription() const;
    /// May be null.
    const Sprite* GetIcon() const { return _rule.icon; }
    /// Of what the quest is to be done with; null for most.
    virtual const Sprite* GetExtraIcon() const { return nullptr; }
    /// Its steps are missions of the story, which then show the way themselves.
    virtual bool CountsMissions() const { return false; }

    // ---- Progress

    void CreateProgress(int target) { _progress = {0, target}; }
    /// Tells nobody, even when it is finished.
    void RestoreProgress(int playerCount, int targetCount) { _progress = {playerCount, targetCount}; }
    QuestProgress& GetProgress() { return _progress; }
    const QuestProgress& GetProgress() const { return _progress; }
    bool IsFinished() const { return _progress.IsFinished(); }
    /// Does what is left at once.
    void Skip() { Increment(_progress.GetTargetCount()); }
    void TriggerIncrement() { Increment(1); }

    // ---- Reward

    void SetRewardXp(int xp) { _rewardXp = xp; }
    int GetRewardXp() const { return _rewardXp; }
    virtual std::string GetRewardXpText() const { return std::to_string(_rewardXp); }
    void SetRewardMoney(int money) { _rewardMoney = money; }
    int GetRewardMoney() const { return _rewardMoney; }
    virtual std::string GetRewardMoneyText() const { return std::to_string(_rewardMoney); }
    void SetRewardBox(bool hasBox) { _hasRewardBox = hasBox; }
    bool HasRewardBox() const { return _hasRewardBox; }
    void SetRewardReceived(bool received) { _rewardReceived = received; }
    bool IsRewardReceived() const { return _rewardReceived; }

    // ---- Its place among the others

    void SetOrder(int order) { _order = order; }
    int GetOrder() const { return _order; }
    /// The quest's share of the saved record, as it is now.
    const std::shared_ptr<QuestPersistentItem>& GetPersistentData();

    // ---- In a gameplay scene

    /// `context` stays until StopTracking.
    void StartTracking(const QuestContext& context);
    void StopTracking();

    /// The player can be led to what the quest needs…
    virtual bool HasTarget() const { return false; }
    /// …and it is there now.
    virtual bool HasTargetContext() const { return true; }
    // While it is tracked. The player has pinned the quest, so it leads him; or he has unpinned it.
    void UserTargetActivated();
    void UserTargetDeactivated();
    /// Somebody else leads him now, so the quest keeps its hands off the navigator.
    void UserTargetLost() { _guidance.Clear(); }

protected:
    /// Begins to count: adds to `_listeners`, which end with the tracking, or runs `_routine`.
    virtual void Track() = 0;
    /// Takes away what Track has left in the scene.
    virtual void Untrack() {}
    /// Points the navigator at what the quest needs, with listeners in `_guidance` for what changes that.
    virtual void Guide() {}
    /// A notice is due at each multiple of it.
    virtual int GetUpdateRate() const { return 1; }

    /// The only way in which progress is made.
    void Increment(int amount);
    bool IsUserTarget() const;
    /// While it is tracked.
    const QuestContext& context() const { return *_context; }
    /// Runs until tracking ends, in place of the one before.
    void StartRoutine(Routine routine);

    // ---- Ways to lead the player, for Guide

    void Navigate(const std::shared_ptr<TargetList>& list);
    /// To the next place of the list, if the quest leads him.
    void NavigateNext();
    void NavigateToVehicle();
    /// To a vehicle; out of sight while he drives.
    void GuideToVehicle();
    /// To where the job begins; out of sight while he works.
    void GuideToJob(MiniGameType job);

    Game& _game;
    Subscriptions _listeners;
    Subscriptions _guidance;

private:
    const BaseQuestRule& _rule;
    QuestProgress _progress{0, 0};
    const QuestContext* _context = nullptr;
    RoutineHandle _routine;
    int _order = 0;
    int _rewardXp = 0;
    int _rewardMoney = 0;
    bool _hasRewardBox = false;
    bool _rewardReceived = false;
    std::shared_ptr<QuestPersistentItem> _persistent;
};

/// A kind of quest: the game events that it counts under the conditions of its rule.
template <std::derived_from<BaseQuestRule> TRule>
class BaseQuestTracker : public IQuestTracker
{
public:
    using Rule = TRule;
    BaseQuestTracker(Game& game, const TRule& rule) : IQuestTracker(game, rule) {}

protected:
    const TRule& rule() const { return static_cast<const TRule&>(GetRule()); }
};

} // namespace game
