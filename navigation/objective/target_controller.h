#pragma once

#include "missions/chain/mission.h"
#include "navigation/objective/target_item.h"
#include "platform/interface/ui_effects.h"
#include "platform/interface/widgets.h"
#include "progression/quests/quest_tracker.h"
#include "ui/tween/abstract_runnable.h"

#include <deque>
#include <functional>

namespace game
{

class DailyQuestsProvider;
class EventMachine;
class MiniMapModule;
class NavigatorModule;
class PlayerMachine;

/// A change of the widget that waits for those before it.
struct RunnableCommand
{
    /// Done when it begins; may be empty.
    std::function<void(const ITargetItem&)> Action;
    Handle<AbstractRunnable> Runnable;
    /// What the widget shows from then on.
    TargetItemPtr Item;
    /// What is left of the animation when nobody sees it.
    void (AbstractRunnable::*SetRunnableResultState)() = &AbstractRunnable::SetFinishState;
};

/// Shows what the player is to do next, with the step on the way there and a countdown: the story's mission, unless a job
/// or the quest that he has pinned takes its place. Objectives come and go one after the other, so that none breaks into
/// the animation of another. Missions are shown the way to from here alone.
class TargetController : public Component
{
    REFLECTED(TargetController)
public:
    void Init(IMissionChain& missions, DailyQuestsProvider& dailyQuestsProvider, MiniMapModule& miniMapModule,
              EventMachine& eventMachine, PlayerMachine& playerMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnMissionStarted(const MissionPtr& mission);
    void OnMissionUpdated(const MissionPtr& mission, const std::string& stage);
    void OnMissionTimerUpdated(const MissionPtr& mission, float remainingSeconds);
    void OnMissionComplete(const MissionPtr& mission);
    void OnMissionFailed(const MissionPtr& mission);
    void OnDailyQuestsActiveItemChanged(const QuestTrackerPtr& previous, const QuestTrackerPtr& next);
    void OnTargetChanged(const TargetItemPtr& item);
    void OnTargetTimerUpdated(const std::string& id, float remainingSeconds);
    void OnTargetChooseDefault();
    void OnPlayerExplorer();
    void OnMissionClicked();
    void OnSubmissionClicked();

    void ActivateMission(const MissionPtr& mission);
    void ActivateDailyQuest(const QuestTrackerPtr& tracker);
    void ShowCurrentMission();
    /// Nothing is left to do.
    void HideAtOnce();
    /// A mission that the player may see, with nothing but missions on the widget.
    bool IsMissionShown(const IMission& mission) const;
    /// Neither the story nor a quest, but what a job wants from the player.
    bool IsJobShown() const;
    /// What the widget shows when all that waits has had its turn; null for nothing.
    const TargetItemPtr& latestItem() const
    {
        return _animationQueue.empty() ? _currentItem : _animationQueue.back().Item;
    }

    void Show(const TargetItemPtr& item);
    void UpdateWidgetTitle(const ITargetItem& item) { _title->SetText(item.GetTitle()); }
    void AddCommand(RunnableCommand command);
    void TryRunNextCommand();
    void OnRunnableComplete();

    void UpdateSubmission(const ITargetItem& item);
    /// Between two orders there is time for the story: its goal stands below that of the job.
    static bool IsWaiting(const ITargetItem& item);
    void UpdateWaiting(const MissionPtr& mission);
    /// On the second line; null for none.
    void ShowStep(const TargetItemPtr& step);
    void UpdateTimerValue(float remainingSeconds);
    void HideTimer() { Present(_isTimerPresented, false, _hideTimer); }
    /// A job's countdown has the line for itself.
    bool HasOtherTimer() const;
    /// While a mission is shown the navigator leads to its targets.
    void UpdateMissionNavigator();
    /// The map if the navigator guides somewhere, grey while it is hidden; a list otherwise.
    void UpdateTargetState();
    /// Brings a line into view or takes it away, if it is not so already.
    void Present(bool& isPresented, bool value, const Handle<AbstractRunnable>& runnable);
    /// Out of sight it is over at once.
    void Play(AbstractRunnable& runnable, void (AbstractRunnable::*setResultState)());

    Handle<AbstractRunnable> _showWidget;
    Handle<AbstractRunnable> _hideWidget;
    Handle<AbstractRunnable> _hideFailedWidget;
    /// The objective has moved on.
    Handle<AbstractRunnable> _triggerWidget;
    Handle<AbstractRunnable> _showTimer;
    Handle<AbstractRunnable> _hideTimer;
    Handle<AbstractRunnable> _showSubmission;
    Handle<AbstractRunnable> _hideSubmission;
    Handle<Label> _title;
    Handle<Label> _submissionTitle;
    Handle<Label> _timerTitle;
    Handle<Button> _missionButton;
    Handle<Button> _submissionButton;
    Handle<Image> _questIcon;
    const Sprite* _mapIcon = nullptr;
    const Sprite* _listIcon = nullptr;
    /// On the icon.
    Handle<Greying> _inactiveShader;

    IMissionChain* _missions = nullptr;
    DailyQuestsProvider* _dailyQuestsProvider = nullptr;
    NavigatorModule* _navigator = nullptr;
    EventMachine* _eventMachine = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    /// The first one runs.
    std::deque<RunnableCommand> _animationQueue;
    TargetItemPtr _currentItem;
    /// Whether the player wants to be led to his missions.
    bool _isMissionNavigatorVisible = false;
    bool _isSubmissionPresented = false;
    bool _isTimerPresented = false;
    Subscriptions _listeners;
};

} // namespace game
