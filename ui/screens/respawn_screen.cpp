/*
 * Offers a choice after death or arrest: get up at once for a rewarded advert, or go on to the
 * hospital or prison. ShowScreen sets up one of the two cases and starts the bar; the buttons lead
 * to OnRespawn or OnGoOn, and the outcome leaves through the flags, the events and the player
 * machine. A refused or cancelled advert ends like going on.
 */
#include "ui/screens/respawn_screen.h"

#include "core/configuration/config_provider.h"
#include "flow/event_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/player_handler.h"
#include "platform/base/text.h"
#include "platform/game.h"

namespace game
{

void RespawnScreen::Init(PaycheckHandler& paycheckHandler, PlayerMachine& playerMachine, EventMachine& eventMachine,
                         PlayerHandler& playerHandler)
{
    _paycheckHandler = &paycheckHandler;
    _playerMachine = &playerMachine;
    _eventMachine = &eventMachine;
    _playerHandler = &playerHandler;
}

void RespawnScreen::WhenEnabled()
{
    _clicks.Add(_respawnButton->onClick, this, &RespawnScreen::OnRespawn);
    _clicks.Add(_hospital.button->onClick, this, &RespawnScreen::OnGoOn);
    _clicks.Add(_prison.button->onClick, this, &RespawnScreen::OnGoOn);
}

void RespawnScreen::ShowScreen(bool isPrison)
{
    // Cleared even when the setting keeps the screen away, so answers from the last time are not
    // read as new ones.
    _isRespawnClicked = false;
    _isRewardShowed = false;
    if (!ConfigProvider::config()->ShowRespawnScreen)
        return;
    _isPrison = isPrison;
    for (const RespawnCase* const shown : {&_hospital, &_prison})
    {
        // With isPrison true, the prison gives true == true and is on, the hospital false == true
        // and is off; with false it is the other way round.
        const bool isOn = (shown == &_prison) == isPrison;
        SetActive(shown->respawnActionText, isOn);
        SetActive(shown->respawnButtonText, isOn);
        SetActive(shown->respawnIcon, isOn);
        SetActive(shown->option, isOn);
    }
    const Handle<Slider> progress = isPrison ? _prison.progress : _hospital.progress;
    _autoAcceptTween.Stop();
    // The tween only moves the bar. Nothing here happens when it is full; whoever waits has to ask
    // IsChoosing.
    _autoAcceptTween = game().tweens().Value(0.0f, 1.0f, {.duration = HoldDuration, .owner = progress.life()},
                                             [progress](float share) { progress->SetValue(share); });
    _canvas->SetEnabled(true);
}

void RespawnScreen::HideScreen()
{
    _canvas->SetEnabled(false);
    _autoAcceptTween.Stop();
}

void RespawnScreen::OnRespawn()
{
    // Set before hiding, which stops the tween behind IsChoosing: from then on this flag tells a
    // wish to respawn from a choice that ran out.
    _isRespawnClicked = true;
    HideScreen();
    // A request that is not taken would never answer.
    if (!_paycheckHandler->ShowRewarded(
            life(), Format("respawn_{0}", place()), [this] { OnRewarded(); }, [this] { OnCancelled(); }))
        OnCancelled();
}

void RespawnScreen::OnGoOn()
{
    _isRespawnClicked = false;
    HideScreen();
    OnVariationButtonClicked.Raise(_isPrison);
    _eventMachine->FireButtonClick(place());
}

void RespawnScreen::OnCancelled()
{
    _isRespawnClicked = false;
    _isRewardShowed = false;
    OnVariationButtonClicked.Raise(_isPrison);
}

void RespawnScreen::OnRewarded()
{
    // Listeners are called before the flag is set, so during this event IsRewardShowed is still
    // false.
    OnRewardShowed.Raise();
    _isRewardShowed = true;
    _playerHandler->EnableRespawn();
    if (_isPrison)
        _playerMachine->ArrestedRespawn(LeaveState::Escape);
    else
        _playerMachine->KilledRespawn(LeaveState::Escape);
    _eventMachine->FireExitPlacementSelected("respawn_screen", place());
}

REFLECT_FIELDS(RespawnCase, respawnActionText, respawnButtonText, respawnIcon, option, progress, button)

REFLECT(RespawnScreen, Component)
{
    type.Field("canvas", &RespawnScreen::_canvas);
    type.Field("respawnButton", &RespawnScreen::_respawnButton);
    type.Field("hospital", &RespawnScreen::_hospital);
    type.Field("prison", &RespawnScreen::_prison);
}

} // namespace game
