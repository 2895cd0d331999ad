#include "navigation/objective/target_controller.h"

#include "core/texts/strings.h"
#include "flow/event_machine.h"
#include "flow/machines/player_machine.h"
#include "jobs/orders/targets.h"
#include "navigation/map/mini_map_module.h"
#include "navigation/objective/mission_target.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/quests/quest_target.h"

namespace game
{

void TargetController::Init(IMissionChain& missions, DailyQuestsProvider& dailyQuestsProvider,
                            MiniMapModule& miniMapModule, EventMachine& eventMachine, PlayerMachine& playerMachine)
{
    _missions = &missions;
    _dailyQuestsProvider = &dailyQuestsProvider;
    _navigator = &miniMapModule.navigator();
    _eventMachine = &eventMachine;
    _playerMachine = &playerMachine;
}

void TargetController::AddListeners()
{
    for (const Handle<AbstractRunnable>& runnable : {_showWidget, _hideWidget, _triggerWidget, _hideFailedWidget})
        _listeners.Add(runnable->events().onComplete, this, &TargetController::OnRunnableComplete);
    _listeners.Add(_missions->OnStartedEvent, this, &TargetController::OnMissionStarted);
    _listeners.Add(_missions->OnUpdatedEvent, this, &TargetController::OnMissionUpdated);
    _listeners.Add(_missions->OnTimerUpdatedEvent, this, &TargetController::OnMissionTimerUpdated);
    _listeners.Add(_missions->OnCompleteEvent, this, &TargetController::OnMissionComplete);
    _listeners.Add(_missions->OnFailedEvent, this, &TargetController::OnMissionFailed);
    _listeners.Add(_dailyQuestsProvider->OnActiveItemChangedEvent, this,
                   &TargetController::OnDailyQuestsActiveItemChanged);
    _listeners.Add(_eventMachine->OnTargetChooseDefault, this, &TargetController::OnTargetChooseDefault);
    _listeners.Add(_eventMachine->OnTargetChanged, this, &TargetController::OnTargetChanged);
    _listeners.Add(_eventMachine->OnTargetTimerUpdated, this, &TargetController::OnTargetTimerUpdated);
    _listeners.Add(_missionButton->onClick, this, &TargetController::OnMissionClicked);
    _listeners.Add(_submissionButton->onClick, this, &TargetController::OnSubmissionClicked);
    _listeners.Add(_navigator->OnNavigationUpdated, this, &TargetController::UpdateTargetState);
    _listeners.Add(_playerMachine->explorationState().OnEnterStateEvent, this, &TargetController::OnPlayerExplorer);
    // One that he has pinned in an earlier scene still leads him.
    if (const QuestTrackerPtr& pinned = _dailyQuestsProvider->GetActiveTracker(); pinned && !pinned->CountsMissions())
        ActivateDailyQuest(pinned);
}

// ---- The story

void TargetController::OnMissionStarted(const MissionPtr& mission)
{
    const QuestTrackerPtr& pinned = _dailyQuestsProvider->GetActiveTracker();
    if (pinned && pinned->CountsMissions())
        _isMissionNavigatorVisible = true;
    // Whoever works is led by his job, and comes back to the story when it has nothing left to do.
    if (IsJobShown())
        return UpdateWaiting(mission);
    if (pinned && !pinned->CountsMissions())
        return ActivateDailyQuest(pinned);
    ActivateMission(mission);
}

void TargetController::OnMissionUpdated(const MissionPtr& mission, const std::string&)
{
    UpdateWaiting(mission);
    if (IsMissionShown(*mission))
        AddCommand({[this](const ITargetItem& item) { UpdateWidgetTitle(item); }, _triggerWidget,
                    std::make_shared<Missions::MissionTarget>(mission), &AbstractRunnable::SetStartState});
}

void TargetController::OnMissionTimerUpdated(const MissionPtr&, float remainingSeconds)
{
    if (!HasOtherTimer())
        UpdateTimerValue(remainingSeconds);
}

void TargetController::OnMissionComplete(const MissionPtr& mission)
{
    UpdateWaiting(nullptr);
    if (!HasOtherTimer())
        HideTimer();
    if (!IsMissionShown(*mission))
        return;
    if (!mission->IsDialogue())
        _isMissionNavigatorVisible = true;
    AddCommand({[this](const ITargetItem&) { _navigator->Release(); }, _hideWidget,
                std::make_shared<Missions::MissionTarget>(mission)});
}

void TargetController::OnMissionFailed(const MissionPtr& mission)
{
    UpdateWaiting(nullptr);
    if (!HasOtherTimer())
        HideTimer();
    if (IsMissionShown(*mission))
        AddCommand({[this](const ITargetItem&) { _navigator->Release(); }, _hideFailedWidget,
                    std::make_shared<Missions::MissionTarget>(mission)});
}

bool TargetController::IsMissionShown(const IMission& mission) const
{
    return !mission.IsSilent() && Missions::MissionTarget::IsMissionOrEmpty(latestItem());
}

bool TargetController::IsJobShown() const
{
    const TargetItemPtr& item = latestItem();
    return !Missions::MissionTarget::IsMissionOrEmpty(item) && !dynamic_cast<const QuestTarget*>(item.get());
}

void TargetController::ActivateMission(const MissionPtr& mission)
{
    if (!mission->IsSilent())
        Show(std::make_shared<Missions::MissionTarget>(mission));
}

void TargetController::ShowCurrentMission()
{
    const MissionPtr mission = _missions->GetCurrentMission();
    if (mission && !mission->IsSilent())
        ActivateMission(mission);
    else
        HideAtOnce();
}

void TargetController::OnTargetChooseDefault()
{
    _isMissionNavigatorVisible = true;
    ShowCurrentMission();
}

// ---- Quests and jobs

void TargetController::OnDailyQuestsActiveItemChanged(const QuestTrackerPtr& previous, const QuestTrackerPtr& next)
{
    if (previous)
    {
        if (previous->IsFinished() && latestItem() && latestItem()->GetId() == previous->GetRuleId())
            AddCommand({{}, _hideWidget, std::make_shared<QuestTarget>(previous)});
        if (previous->CountsMissions())
            _isMissionNavigatorVisible = false;
    }
    if (next)
    {
        if (!next->CountsMissions())
            return ActivateDailyQuest(next);
        _isMissionNavigatorVisible = true;
    }
    ShowCurrentMission();
}

void TargetController::ActivateDailyQuest(const QuestTrackerPtr& tracker)
{
    if (!latestItem() || latestItem()->GetId() != tracker->GetRuleId())
        Show(std::make_shared<QuestTarget>(tracker));
}

void TargetController::OnTargetChanged(const TargetItemPtr& item)
{
    if (!item)
        return ShowCurrentMission();
    if (item->IsSilent())
        return;
    if (!item->IsComplete() && !item->IsFailed())
        return Show(item);
    HideTimer();
    AddCommand({{}, item->IsComplete() ? _hideWidget : _hideFailedWidget, item});
}

void TargetController::OnTargetTimerUpdated(const std::string& id, float remainingSeconds)
{
    if (_currentItem && _currentItem->GetId() == id)
        UpdateTimerValue(remainingSeconds);
}

// ---- The player

void TargetController::OnPlayerExplorer()
{
    if (!_currentItem)
        return;
    UpdateMissionNavigator();
    UpdateTargetState();
}

void TargetController::OnMissionClicked()
{
    // Whoever hears it shows or hides the navigator.
    _eventMachine->FireMissionWidgetClicked();
    UpdateTargetState();
    if (_currentItem && Missions::MissionTarget::IsMissionOrEmpty(_currentItem))
        _isMissionNavigatorVisible = _navigator->IsVisible();
}

void TargetController::OnSubmissionClicked() { _eventMachine->FireSubmissionWidgetClicked(); }

// ---- One after the other

void TargetController::Show(const TargetItemPtr& item)
{
    AddCommand({[this](const ITargetItem& shown) { UpdateWidgetTitle(shown); }, _showWidget, item});
}

void TargetController::HideAtOnce()
{
    object().SetActive(false);
    HideTimer();
    _currentItem = {};
    // What waits is over as well; the first one runs on, and leaves by itself.
    if (_animationQueue.empty())
        return;
    _animationQueue.erase(_animationQueue.begin() + 1, _animationQueue.end());
    _animationQueue.front().Item = {};
}

void TargetController::AddCommand(RunnableCommand command)
{
    _animationQueue.push_back(std::move(command));
    if (_animationQueue.size() == 1)
        TryRunNextCommand();
}

void TargetController::TryRunNextCommand()
{
    if (_animationQueue.empty())
        return;
    object().SetActive(true);
    // Out of sight it ends, and leaves the queue, before this function does.
    const RunnableCommand command = _animationQueue.front();
    _currentItem = command.Item;
    UpdateSubmission(*command.Item);
    if (!command.Item->HasTimer())
        HideTimer();
    UpdateMissionNavigator();
    UpdateTargetState();
    if (command.Action)
        command.Action(*command.Item);
    Play(*command.Runnable, command.SetRunnableResultState);
}

void TargetController::OnRunnableComplete()
{
    if (!_animationQueue.empty())
        _animationQueue.pop_front();
    TryRunNextCommand();
}

void TargetController::Play(AbstractRunnable& runnable, void (AbstractRunnable::*setResultState)())
{
    if (activeAndEnabled())
        return runnable.Run();
    runnable.events().onStarted.Raise();
    (runnable.*setResultState)();
    runnable.events().onComplete.Raise();
}

// ---- The lines

void TargetController::UpdateSubmission(const ITargetItem& item)
{
    if (IsWaiting(item))
        return UpdateWaiting(_missions->GetCurrentMission());
    const TargetItemPtr next = item.GetNextSubmission();
    if (next && next->IsSilent())
        return;
    ShowStep(item.IsFailed() ? nullptr : next);
}

bool TargetController::IsWaiting(const ITargetItem& item)
{
    const auto* const state = dynamic_cast<const MiniGameStateTarget*>(&item);
    return state && state->hasTimeForStory();
}

void TargetController::UpdateWaiting(const MissionPtr& mission)
{
    if (_currentItem && IsWaiting(*_currentItem))
        ShowStep(mission && !mission->IsSilent() ? std::make_shared<Missions::MissionTarget>(mission) : nullptr);
}

void TargetController::ShowStep(const TargetItemPtr& step)
{
    if (step)
        _submissionTitle->SetText(step->GetTitle());
    Present(_isSubmissionPresented, bool(step), step ? _showSubmission : _hideSubmission);
}

void TargetController::Present(bool& isPresented, bool value, const Handle<AbstractRunnable>& runnable)
{
    if (std::exchange(isPresented, value) != value)
        Play(*runnable, &AbstractRunnable::SetFinishState);
}

void TargetController::UpdateTimerValue(float remainingSeconds)
{
    _timerTitle->SetText(Strings::GetRemainingTimeMS(remainingSeconds));
    Present(_isTimerPresented, true, _showTimer);
}

bool TargetController::HasOtherTimer() const
{
    return !Missions::MissionTarget::IsMissionOrEmpty(_currentItem) && _currentItem->HasTimer();
}

void TargetController::UpdateMissionNavigator()
{
    const MissionPtr mission = _missions->GetCurrentMission();
    if (!mission || !Missions::MissionTarget::IsMissionOrEmpty(_currentItem))
        return;
    _navigator->Navigate(mission->GetTargets());
    _navigator->SetVisible(_isMissionNavigatorVisible);
}

void TargetController::UpdateTargetState()
{
    const bool isGuiding = _navigator->IsEnabled();
    _questIcon->SetSprite(isGuiding ? _mapIcon : _listIcon);
    _inactiveShader->SetEnabled(isGuiding && !_navigator->IsVisible());
}

REFLECT(TargetController, Component)
{
    type.Field("showWidget", &TargetController::_showWidget);
    type.Field("hideWidget", &TargetController::_hideWidget);
    type.Field("hideFailedWidget", &TargetController::_hideFailedWidget);
    type.Field("triggerWidget", &TargetController::_triggerWidget);
    type.Field("showTimer", &TargetController::_showTimer);
    type.Field("hideTimer", &TargetController::_hideTimer);
    type.Field("showSubmission", &TargetController::_showSubmission);
    type.Field("hideSubmission", &TargetController::_hideSubmission);
    type.Field("title", &TargetController::_title);
    type.Field("submissionTitle", &TargetController::_submissionTitle);
    type.Field("timerTitle", &TargetController::_timerTitle);
    type.Field("missionButton", &TargetController::_missionButton);
    type.Field("submissionButton", &TargetController::_submissionButton);
    type.Field("questIcon", &TargetController::_questIcon);
    type.Field("mapIcon", &TargetController::_mapIcon);
    type.Field("listIcon", &TargetController::_listIcon);
    type.Field("inactiveShader", &TargetController::_inactiveShader);
}

} // namespace game
