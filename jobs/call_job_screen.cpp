/*
 * Offers an incoming call and takes it if the player does nothing. ShowCall fills the labels and
 * starts a tween that moves the progress bar and calls OnAccept at its end. HideCall and leaving
 * the job stop that tween, and clicks on the buttons go to the methods of the derived screen.
 */
#include "jobs/call_job_screen.h"

#include "core/texts/strings.h"
#include "jobs/orders/place_settings.h"
#include "platform/game.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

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
    // A tween still running would accept a call after the job was left.
    _autoAcceptTween.Stop();
    DrivingJobScreen::OnExitJob();
}

void CallJobScreen::ShowCall(const std::string& title, const Order& order, float seconds)
{
    const PlaceSettings& place = *order.Destination.Place;
    _incomeCallTitle->SetText(title);
    _incomeCallRegion->SetText(place.GetRegion(game()));
    _incomeCallAddress->SetText(place.GetTitle(game()) + " " + Strings::FormatDistance(RoundToInt(order.Distance)));
    _incomePrice->SetText(Strings::FormatAmountSigned(order.Price));
    _incomePrice->SetColor(order.Difficulty->GetColor());
    // The last call may still be on its way out; two animations must not work on the offer at
    // once.
    _incomeCallHide->Stop();
    _incomeCallShow->Run();
    // The tween of an earlier call would otherwise accept this one too soon.
    _autoAcceptTween.Stop();
    // A call that waits 10 seconds is accepted after 10 * 0.8 = 8, so the answer comes 2 seconds
    // before it would expire.
    _autoAcceptTween = game().tweens().Value(0.0f, 1.0f,
                                             {.duration = seconds * AutoAcceptShare,
                                              .ease = Ease::Linear,
                                              .owner = life(),
                                              .onComplete = [this] { OnAccept(); }},
                                             [progress = _acceptProgress](float share) { progress->SetValue(share); });
}

void CallJobScreen::HideCall()
{
    // Once the offer is answered or gone, the tween must not accept it again.
    _autoAcceptTween.Stop();
    _incomeCallShow->Stop();
    _incomeCallHide->Run();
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
