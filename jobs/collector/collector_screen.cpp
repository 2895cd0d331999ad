/*
 * Shows a run by answering the events of the state, and passes the player's choices to the
 * handler. Entering the state fills in the texts and runs the intro, whose completion asks the
 * handler to start collecting; the state's start event then brings up the play part, and its
 * finish event the summary. Time and count are read from the state when they are shown. Init must
 * come before AddListeners, which uses the state.
 */
#include "jobs/collector/collector_screen.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "jobs/collector/collector_handler.h"

#include <algorithm>
#include <utility>

namespace game
{

void CollectorScreen::Init(CollectorHandler& handler, CollectorState& state, EventMachine& eventMachine)
{
    _handler = &handler;
    _state = &state;
    _eventMachine = &eventMachine;
}

void CollectorScreen::AddListeners()
{
    _listeners.Add(_state->OnEnterStateEvent, this, &CollectorScreen::OnEnterState);
    _listeners.Add(_state->OnStartCollectingEvent, this, &CollectorScreen::OnStartCollecting);
    _listeners.Add(_state->OnCollectEvent, this, &CollectorScreen::OnCollect);
    _listeners.Add(_state->OnFinishCollectingEvent, this, &CollectorScreen::OnFinishCollecting);
    _listeners.Add(_state->OnExitStateEvent, this, &CollectorScreen::OnExitState);
    _listeners.Add(startStateRunnable->events().onComplete.Subscribe([this] { _handler->StartCollecting(); }));
    _listeners.Add(continueButton->onClick, this, &CollectorScreen::OnContinueClicked);
    _listeners.Add(leaveButton->onClick, this, &CollectorScreen::OnLeaveClicked);
}

// ---- Seen or not

void CollectorScreen::UpdateVisible() { object().SetActive(_state->isActive() && !_isPaused); }

void CollectorScreen::Pause()
{
    _isPaused = true;
    UpdateVisible();
}

void CollectorScreen::Resume()
{
    _isPaused = false;
    UpdateVisible();
}

void CollectorScreen::OnEnterState()
{
    const CollectorActivityData& activity = _handler->GetActivity();
    title->SetText(Ln::Get(game(), activity.title));
    description->SetText(Ln::Get(game(), activity.description));
    for (const Handle<Image>& icon : {startIcon, counterIcon, summaryProgressIcon})
        icon->SetSprite(activity.collectibleIcon);
    summaryRewardIcon->SetSprite(activity.rewardIcon);
    // Zero counts as low time, so the first update of a run with, say, 120 seconds left sees a
    // change and sets both the good colour and the text, whatever the last run left behind.
    _lastRemainingTime = 0;
    UpdateVisible();
    startStateRunnable->Run();
}

void CollectorScreen::OnExitState()
{
    // An intro that is still running must end with the state, since its completion would ask for a
    // run to start.
    startStateRunnable->Stop();
    UpdateVisible();
}

// ---- The run

void CollectorScreen::EachFrame()
{
    if (_state->IsCollectingActive())
        UpdateTimer();
}

void CollectorScreen::OnStartCollecting(const CollectorStartData&)
{
    UpdateTimer();
    UpdateCounter();
    playStateRunnable->Run();
}

void CollectorScreen::UpdateTimer()
{
    const float remaining = _state->RemainingTime();
    const float last = std::exchange(_lastRemainingTime, remaining);
    const bool isLow = remaining <= WarningTime;
    // Acts only when the limit is crossed: from 10.2 to 9.9 seconds the colour turns and the
    // warning plays once, from 9.9 to 9.8 nothing happens. A bonus that lifts 9 to 12 restores the
    // good colour silently, and the warning can then play again.
    if (isLow != (last <= WarningTime))
    {
        timer->SetColor(isLow ? timerWarningColor : timerGoodColor);
        if (isLow)
        {
            timerTriggerRunnable->Run();
            lowTimeFeedback->Play();
        }
    }
    if (FloorToInt(remaining) != FloorToInt(last))
        timer->SetText(Strings::GetRemainingTimeMS(remaining));
}

void CollectorScreen::UpdateCounter()
{
    counter->SetText(Strings::GetCounter(_state->CollectedCount(), _state->StartData()->CurrentMaximum));
}

void CollectorScreen::OnCollect(const CollectorCollectData& data)
{
    if (data.BonusTime > 0)
    {
        timerAddition->SetText(Strings::GetPositiveSignedCount(FloorToInt(data.BonusTime)));
        timerAdditionTriggerRunnable->Run();
    }
    // The state has added the item before it raises this event, so the counter already shows the
    // new count.
    UpdateCounter();
    scoreTriggerRunnable->Run();
    timerTriggerRunnable->Run();
}

void CollectorScreen::OnFinishCollecting(const CollectorFinishData& data)
{
    if (data.IsTimeOut)
        ringFeedback->Play();
    const int most = _state->StartData()->CurrentMaximum;
    summaryCounter->SetText(std::to_string(data.PlayerCount));
    summaryRewardXp->SetText(Strings::GetPositiveSignedCount(data.PlayerRewardXp));
    summaryRewardMoney->SetText(Strings::GetPositiveSignedCount(data.PlayerRewardMoney));
    summaryProgress->SetValue(data.Progress);
    // Whole percents, rounded down: 2 of 3 gives 200 / 3 = 66. The lower bound of 1 avoids a
    // division by zero when the maximum is 0.
    summaryProgressText->SetText(Strings::GetPercents(data.PlayerCount * 100 / std::max(most, 1)));
    summaryProgressMaxCount->SetText(std::to_string(most));
    const CollectorActivityData& activity = _handler->GetActivity();
    // The icon goes by equal numbers, the text below by IsRecord, so they can differ: 40 collected
    // against a record of 40 shows the win icon, yet without IsRecord the text names the previous
    // record.
    const bool isBest = data.PlayerCount == data.PlayerRecord;
    summaryResultIcon->SetSprite(isBest ? activity.winIcon : activity.failIcon);
    summaryRecord->SetText(data.IsRecord ? Ln::Get(game(), WordIDs::minigame_new_record)
                                         : Ln::Get(game(), WordIDs::minigame_prev_record, data.PlayerRecord));
    finishStateRunnable->Run();
}

void CollectorScreen::OnContinueClicked()
{
    _eventMachine->FireButtonClick(ContinueTapBtn);
    _handler->FinishActivity();
}

void CollectorScreen::OnLeaveClicked()
{
    _eventMachine->FireButtonClick(LeaveBtn);
    _handler->LeaveActivity();
}

REFLECT(CollectorScreen, Component)
{
    FIELDS(CollectorScreen, startStateRunnable, playStateRunnable, finishStateRunnable, scoreTriggerRunnable,
           timerTriggerRunnable, timerAdditionTriggerRunnable, title, description, timer, timerAddition, counter,
           summaryCounter, summaryRecord, summaryRewardXp, summaryRewardMoney, summaryProgressText,
           summaryProgressMaxCount, counterIcon, startIcon, summaryRewardIcon, summaryResultIcon, summaryProgressIcon,
           summaryProgress, continueButton, leaveButton, timerGoodColor, timerWarningColor, lowTimeFeedback,
           ringFeedback)
}

} // namespace game
