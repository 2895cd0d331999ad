/*
 * Offers an incoming call on a panel with the order's details, two buttons and a slider that fills
 * until the call is accepted by itself. A click on accept and the end of the slider's tween both
 * lead to OnAccept, which a derived screen implements, as it does OnReject. InitCalls has to come
 * before the first click, because the click handlers use the pointers it stores.
 */
#include "jobs/driving/call_job_screen.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "flow/event_machine.h"
#include "platform/base/text.h"
#include "platform/game.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

void CallJobScreen::InitCalls(const char* jobName, MiniGameMachine& machine, EventMachine& eventMachine,
                              AdvertsProvider& adverts)
{
    // Only the pointer is kept, so the text has to outlive the screen, as a string literal does.
    _jobName = jobName;
    _machine = &machine;
    _eventMachine = &eventMachine;
    _adverts = &adverts;
}

void CallJobScreen::AddListeners()
{
    DrivingJobScreen::AddListeners();
    _listeners.Add(_acceptButton->onClick, this, &CallJobScreen::OnAcceptClicked);
    _listeners.Add(_rejectButton->onClick, this, &CallJobScreen::OnRejectClicked);
}

void CallJobScreen::PrepareElements()
{
    DrivingJobScreen::PrepareElements();
    _incomeCallShow->SetStartState();
}

void CallJobScreen::OnExitJob()
{
    // The countdown ends before the base leaves the job, or it could still call OnAccept
    // afterwards.
    _autoAcceptTween.Stop();
    DrivingJobScreen::OnExitJob();
}

void CallJobScreen::ShowCall(const Phrase& title, const Order& order, float seconds)
{
    _incomeCallTitle->SetText(title);
    WriteOrder(order, *_incomeCallRegion, *_incomeCallAddress, *_incomePrice);
    // The panel may still be on its way out after the last call, and the two animations must not
    // run against each other.
    _incomeCallHide->Stop();
    _incomeCallShow->Run();
    // An earlier call's countdown must not accept the new call too soon.
    _autoAcceptTween.Stop();
    // A call of 10 seconds fills the slider in 10 * 0.8 = 8 seconds and is then accepted, 2
    // seconds before its time is up.
    _autoAcceptTween = game().tweens().Value(0.0f, 1.0f,
                                             {.duration = seconds * AutoAcceptShare,
                                              .ease = Ease::Linear,
                                              .owner = life(),
                                              .onComplete = [this] { OnAccept(); }},
                                             [progress = _acceptProgress](float share) { progress->SetValue(share); });
}

void CallJobScreen::HideCall()
{
    _autoAcceptTween.Stop();
    _incomeCallShow->Stop();
    _incomeCallHide->Run();
}

void CallJobScreen::OnAcceptClicked()
{
    // The countdown calls OnAccept directly, so this event stands for real clicks only.
    _eventMachine->FireButtonClick(Format("btn_{0}_accept", _jobName));
    OnAccept();
}

void CallJobScreen::OnRejectClicked()
{
    _eventMachine->FireButtonClick(Format("btn_{0}_reject", _jobName));
    OnReject();
    // The refusal is handled first, so the advert comes up over a job that has already moved on.
    _adverts->ShowInterstitial(AdvertsPlacements::CancelMiniOrder(_jobName), InterStyle::Gift);
}

REFLECT(CallJobScreen, DrivingJobScreen)
{
    type.Field("incomeCallTitle", &CallJobScreen::_incomeCallTitle);
    type.Field("incomeCallRegion", &CallJobScreen::_incomeCallRegion);
    type.Field("incomeCallAddress", &CallJobScreen::_incomeCallAddress);
    type.Field("incomePrice", &CallJobScreen::_incomePrice);
    type.Field("acceptButton", &CallJobScreen::_acceptButton);
    type.Field("acceptProgress", &CallJobScreen::_acceptProgress);
    type.Field("rejectButton", &CallJobScreen::_rejectButton);
    type.Field("incomeCallShow", &CallJobScreen::_incomeCallShow);
    type.Field("incomeCallHide", &CallJobScreen::_incomeCallHide);
}

} // namespace game
