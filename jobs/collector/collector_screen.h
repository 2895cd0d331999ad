#pragma once

#include "flow/pausable.h"
#include "jobs/collector/collector_state.h"
#include "platform/effects/feedback.h"
#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

class CollectorHandler;
class EventMachine;

/// What the player sees of a run: what it is about, then time and count, at last what it was worth. Its object is off
/// between the runs.
class CollectorScreen : public Component, public IPausable
{
    REFLECTED(CollectorScreen)
public:
    /// Seconds that are left when the clock turns red.
    static constexpr float WarningTime = 10;
    static constexpr const char* ContinueTapBtn = "collector_tap_continue";
    static constexpr const char* LeaveBtn = "collector_leave";

    // One for each part of the run. The run starts when the first has ended.
    Handle<AbstractRunnable> startStateRunnable;
    Handle<AbstractRunnable> playStateRunnable;
    Handle<AbstractRunnable> finishStateRunnable;
    Handle<AbstractRunnable> scoreTriggerRunnable;
    Handle<AbstractRunnable> timerTriggerRunnable;
    Handle<AbstractRunnable> timerAdditionTriggerRunnable;
    Handle<Label> title;
    Handle<Label> description;
    Handle<Label> timer;
    Handle<Label> timerAddition;
    Handle<Label> counter;
    Handle<Label> summaryCounter;
    Handle<Label> summaryRecord;
    Handle<Label> summaryRewardXp;
    Handle<Label> summaryRewardMoney;
    Handle<Label> summaryProgressText;
    Handle<Label> summaryProgressMaxCount;
    Handle<Image> counterIcon;
    Handle<Image> startIcon;
    Handle<Image> summaryRewardIcon;
    Handle<Image> summaryResultIcon;
    Handle<Image> summaryProgressIcon;
    Handle<Slider> summaryProgress;
    Handle<Button> continueButton;
    Handle<Button> leaveButton;
    Color timerGoodColor;
    Color timerWarningColor;
    Handle<FeedbackPlayer> lowTimeFeedback;
    Handle<FeedbackPlayer> ringFeedback;

    void Init(CollectorHandler& handler, CollectorState& state, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    void Pause() override;
    void Resume() override;
    void EachFrame() override;

private:
    void OnEnterState();
    void OnExitState();
    void OnStartCollecting(const CollectorStartData&);
    void OnCollect(const CollectorCollectData& data);
    void OnFinishCollecting(const CollectorFinishData& data);
    void OnContinueClicked();
    void OnLeaveClicked();
    void UpdateVisible();
    void UpdateTimer();
    void UpdateCounter();

    CollectorHandler* _handler = nullptr;
    CollectorState* _state = nullptr;
    EventMachine* _eventMachine = nullptr;
    float _lastRemainingTime = 0;
    bool _isPaused = false;
    Subscriptions _listeners;
};

} // namespace game
