#include "navigation/objective/target_controller.h"

#include "core/texts/strings.h"
#include "flow/event_machine.h"
#include "navigation/map/mini_map_module.h"

namespace game
{

void TargetController::Init(MiniMapModule& miniMapModule, EventMachine& eventMachine)
{
    _navigator = &miniMapModule.navigator();
    _eventMachine = &eventMachine;
}

void TargetController::AddListeners()
{
    for (const Handle<AbstractRunnable>& runnable : {_showWidget, _hideWidget, _hideFailedWidget})
        _listeners.Add(runnable->events().onComplete, this, &TargetController::OnRunnableComplete);
    _listeners.Add(_eventMachine->OnTargetChooseDefault, this, &TargetController::HideAtOnce);
    _listeners.Add(_eventMachine->OnTargetChanged, this, &TargetController::OnTargetChanged);
    _listeners.Add(_eventMachine->OnTargetTimerUpdated, this, &TargetController::OnTargetTimerUpdated);
    _listeners.Add(_missionButton->onClick, this, &TargetController::OnMissionClicked);
    _listeners.Add(_submissionButton->onClick, this, &TargetController::OnSubmissionClicked);
    _listeners.Add(_navigator->OnNavigationUpdated, this, &TargetController::UpdateTargetState);
}

// ---- What happens

void TargetController::OnTargetChanged(const TargetItemPtr& item)
{
    if (!item)
        return HideAtOnce();
    if (item->IsSilent())
        return;
    if (item->IsComplete() || item->IsFailed())
    {
        HideTimer();
        return AddCommand({{}, item->IsComplete() ? _hideWidget : _hideFailedWidget, item});
    }
    AddCommand({[this](const ITargetItem& shown) { _title->SetText(shown.GetTitle()); }, _showWidget, item});
}

void TargetController::OnTargetTimerUpdated(const std::string& id, float remainingSeconds)
{
    if (!_currentItem || _currentItem->GetId() != id)
        return;
    _timerTitle->SetText(Strings::GetRemainingTimeMS(remainingSeconds));
    Present(_isTimerPresented, true, _showTimer);
}

void TargetController::OnMissionClicked()
{
    // Whoever hears it shows or hides the navigator.
    _eventMachine->FireMissionWidgetClicked();
    UpdateTargetState();
}

void TargetController::OnSubmissionClicked() { _eventMachine->FireSubmissionWidgetClicked(); }

// ---- One after the other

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
    UpdateTargetState();
    if (command.Action)
        command.Action(*command.Item);
    Play(*command.Runnable);
}

void TargetController::OnRunnableComplete()
{
    if (!_animationQueue.empty())
        _animationQueue.pop_front();
    TryRunNextCommand();
}

void TargetController::Play(AbstractRunnable& runnable)
{
    if (activeAndEnabled())
        return runnable.Run();
    runnable.events().onStarted.Raise();
    runnable.SetFinishState();
    runnable.events().onComplete.Raise();
}

// ---- The lines

void TargetController::UpdateSubmission(const ITargetItem& item)
{
    const TargetItemPtr next = item.GetNextSubmission();
    if (next && next->IsSilent())
        return;
    const bool isShown = next && !item.IsFailed();
    if (isShown)
        _submissionTitle->SetText(next->GetTitle());
    Present(_isSubmissionPresented, isShown, isShown ? _showSubmission : _hideSubmission);
}

void TargetController::Present(bool& isPresented, bool value, const Handle<AbstractRunnable>& runnable)
{
    if (std::exchange(isPresented, value) != value)
        Play(*runnable);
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
