#pragma once

#include "flow/pausable.h"
#include "jobs/orders/orders.h"
#include "platform/base/events.h"
#include "platform/interface/widgets.h"

namespace game
{

class AbstractRunnable;
class DrivingJobState;
class EventMachine;
class MiniGameMachine;

/// Asks who wants to leave his vehicle during an order whether he gives that up, and counts the seconds in which he may
/// come back.
class OrdersScreen : public Component, public IPausable
{
    REFLECTED(OrdersScreen)
public:
    void Init(MiniGameMachine& miniGameMachine, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// Begins anew.
    void WhenEnabled() override;
    void Pause() override;
    void Resume() override;

private:
    void FollowTimer(DrivingJobState& state);
    void OnOrderQuitRequested();
    void OnOrderQuitAccepted();
    void HideDialogue();
    void OnDialogueHidden();
    void OnOrderCancelled();
    void OnTimerStarted(float remainingTime);
    void OnTimerUpdated(float remainingTime);
    void OnTimerStopped();
    /// On while there is something to see.
    void UpdateCanvas();

    Handle<Canvas> _canvas;
    Handle<AbstractRunnable> _showDialogue;
    Handle<AbstractRunnable> _hideDialogue;
    Handle<Button> _acceptButton;
    Handle<Button> _cancelButton;
    Handle<Object> _timerContainer;
    Handle<Label> _timerText;

    MiniGameMachine* _miniGameMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    bool _isDialogueVisible = false;
    bool _isDialogueLeaving = false;
    bool _isTimerStarted = false;
    bool _isPaused = false;
    Subscriptions _listeners;
};

} // namespace game
