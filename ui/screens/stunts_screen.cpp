/*
 * Shows the running stunt combo and then its result, driven by the observer's events. Completing
 * or cancelling locks the display while the closing animation plays; the animation calls back
 * OnPay for the reward and ComboHidden to unlock. Combos are counted during the lock too, so one
 * begun meanwhile can appear afterwards.
 */
#include "ui/screens/stunts_screen.h"

#include "flow/paycheck_handler.h"
#include "platform/base/text.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"

namespace game
{

void StuntsScreen::Init(PlayerVehicleStuntsObserver& stuntsObserver, PaycheckHandler& paycheckHandler)
{
    _stuntsObserver = &stuntsObserver;
    _paycheckHandler = &paycheckHandler;
}

void StuntsScreen::AddListeners()
{
    _listeners.Add(_stuntsObserver->OnStartedEvent, this, &StuntsScreen::OnStarted);
    _listeners.Add(_stuntsObserver->OnCompleteEvent, this, &StuntsScreen::OnComplete);
    _listeners.Add(_stuntsObserver->OnCanceledEvent, this, &StuntsScreen::OnCanceled);
    _listeners.Add(_stuntsObserver->OnUpdatedEvent, this, &StuntsScreen::OnUpdated);
}

void StuntsScreen::Show()
{
    _scoreText->SetText("");
    _stuntsText->SetText("");
    _stuntsShow->Run();
}

void StuntsScreen::OnStarted()
{
    // Counted before the lock is checked, because the end of each combo counts down regardless. If
    // B starts while A's result is shown, the count is 1 and ComboHidden then shows B.
    if (++_startedCount > 1 || _updateLocked)
        return;
    // A first update with Count 1 thus plays no count animation; a change to 2 does.
    _stuntsCount = 1;
    Show();
}

void StuntsScreen::OnUpdated(const StuntData& stunt)
{
    if (_updateLocked)
        return;
    _scoreText->SetText(Format("{0} x {1}", stunt.GetScore(), stunt.Count));
    _stuntsText->SetText(stunt.Title);
    if (std::exchange(_stuntsCount, stunt.Count) != stunt.Count)
        _stuntsCountUpdated->Run();
}

void StuntsScreen::OnComplete(const StuntData& stunt)
{
    --_startedCount;
    // The last one is still on the screen; this one is paid without being shown.
    if (std::exchange(_updateLocked, true))
        return _paycheckHandler->Pay(stunt);
    // Copied because payment comes later, when the animation calls OnPay.
    _lastCompleteStunt = stunt;
    _scoreText->SetText(std::to_string(stunt.GetTotalScore()));
    _stuntsText->SetText(stunt.Title);
    _stuntsComplete->Run();
}

void StuntsScreen::OnCanceled()
{
    --_startedCount;
    // While a result is on the screen, a cancelled combo is only counted down.
    if (!std::exchange(_updateLocked, true))
        _stuntsFailed->Run();
}

void StuntsScreen::OnPay() { _paycheckHandler->Pay(_lastCompleteStunt); }

void StuntsScreen::ComboHidden()
{
    _updateLocked = false;
    if (_startedCount > 0)
        Show();
}

REFLECT(StuntsScreen, Component)
{
    type.Field("scoreText", &StuntsScreen::_scoreText);
    type.Field("stuntsText", &StuntsScreen::_stuntsText);
    type.Field("stuntsShow", &StuntsScreen::_stuntsShow);
    type.Field("stuntsComplete", &StuntsScreen::_stuntsComplete);
    type.Field("stuntsFailed", &StuntsScreen::_stuntsFailed);
    type.Field("stuntsCountUpdated", &StuntsScreen::_stuntsCountUpdated);
    // Bound by name for the animations; without these two the reward would not be paid and the
    // display would stay locked.
    type.Operation("OnPay", &StuntsScreen::OnPay);
    type.Operation("ComboHidden", &StuntsScreen::ComboHidden);
}

} // namespace game
