#pragma once

#include "navigation/objective/target_item.h"
#include "platform/interface/ui_effects.h"
#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"

#include <deque>
#include <functional>

namespace game
{

class EventMachine;
class MiniMapModule;
class NavigatorModule;

/// A change of the widget that waits for those before it.
struct RunnableCommand
{
    /// Done when it begins; may be empty.
    std::function<void(const ITargetItem&)> Action;
    Handle<AbstractRunnable> Runnable;
    /// What the widget shows from then on.
    TargetItemPtr Item;
};

/// Shows what the player is to do next, with the step on the way there and a countdown. Objectives come and go one after
/// the other, so that none breaks into the animation of another.
class TargetController : public Component
{
    REFLECTED(TargetController)
public:
    void Init(MiniMapModule& miniMapModule, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnTargetChanged(const TargetItemPtr& item);
    void OnTargetTimerUpdated(const std::string& id, float remainingSeconds);
    /// Nothing is left to do.
    void HideAtOnce() { object().SetActive(false); }
    void OnMissionClicked();
    void OnSubmissionClicked();

    void AddCommand(RunnableCommand command);
    void TryRunNextCommand();
    void OnRunnableComplete();

    void UpdateSubmission(const ITargetItem& item);
    void HideTimer() { Present(_isTimerPresented, false, _hideTimer); }
    /// The map if the navigator guides somewhere, grey while it is hidden; a list otherwise.
    void UpdateTargetState();
    /// Brings a line into view or takes it away, if it is not so already.
    void Present(bool& isPresented, bool value, const Handle<AbstractRunnable>& runnable);
    /// Out of sight it is over at once.
    void Play(AbstractRunnable& runnable);

    Handle<AbstractRunnable> _showWidget;
    Handle<AbstractRunnable> _hideWidget;
    Handle<AbstractRunnable> _hideFailedWidget;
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

    NavigatorModule* _navigator = nullptr;
    EventMachine* _eventMachine = nullptr;
    /// The first one runs.
    std::deque<RunnableCommand> _animationQueue;
    TargetItemPtr _currentItem;
    bool _isSubmissionPresented = false;
    bool _isTimerPresented = false;
    Subscriptions _listeners;
};

} // namespace game
