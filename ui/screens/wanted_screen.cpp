/*
 * Keeps the stars and the arrest and escape bars in step with the wanted state. Init must come
 * before AddListeners, since it stores the state whose events are subscribed there. The enter
 * event resets the widgets and turns the canvas on, the level, zone and percent events then change
 * single parts, and the exit event only turns the canvas off.
 */
#include "ui/screens/wanted_screen.h"

#include "flow/machines/game_machine.h"
#include "platform/game.h"

namespace game
{

void WantedScreen::Init(GameMachine& gameMachine)
{
    _wantedState = &gameMachine.wantedState();
    _screenCanvas->SetEnabled(false);
}

void WantedScreen::AddListeners()
{
    _listeners.Add(_wantedState->OnEnterStateEvent, this, &WantedScreen::OnEnter);
    _listeners.Add(_wantedState->OnExitStateEvent, this, &WantedScreen::OnExit);
    _listeners.Add(_wantedState->OnLevelUpdated, this, &WantedScreen::OnLevelUpdated);
    _listeners.Add(_wantedState->OnEnterArrestZoneEvent, this, &WantedScreen::ShowArrest);
    _listeners.Add(_wantedState->OnExitArrestZoneEvent, this, &WantedScreen::HideArrest);
    _listeners.Add(_wantedState->OnEnterVanishZoneEvent, this, &WantedScreen::ShowEscaping);
    _listeners.Add(_wantedState->OnExitVanishZoneEvent, this, &WantedScreen::HideEscaping);
    _listeners.Add(_wantedState->OnArrestPercentUpdatedEvent, this, &WantedScreen::OnArrestPercent);
    _listeners.Add(_wantedState->OnVanishPercentUpdatedEvent, this, &WantedScreen::OnEscapingPercent);
}

void WantedScreen::OnEnter()
{
    for (const Handle<Image>& star : _stars)
    {
        star->object().SetLocalScale(Vector3::One);
        star->SetAnchoredPosition({});
    }
    // The last chase may have ended inside a zone, so both containers are hidden and both bars
    // emptied before the canvas is shown again.
    HideEscaping();
    HideArrest();
    _escapingProgress->SetValue(0);
    _arrestProgress->SetValue(0);
    _screenCanvas->SetEnabled(true);
}

void WantedScreen::ShowEscaping()
{
    SetActive(_escapingContainer, true);
    _escapingBlink->Run();
}

void WantedScreen::HideEscaping()
{
    // Stopped first, or a blink still running could write its own values over the start state.
    _escapingBlink->Stop();
    _escapingBlink->SetStartState();
    SetActive(_escapingContainer, false);
}

void WantedScreen::OnLevelUpdated(int level)
{
    for (std::size_t i = 0; i < _stars.size(); ++i)
    {
        Image& star = *_stars[i];
        // Level 2 turns on the stars 0 and 1 and turns off the rest.
        const bool isOn = int(i) < level;
        // A star that already has the right state is skipped, so a rise from 2 to 3 plays the
        // effect for star 2 alone.
        if (isOn == star.enabled())
            continue;
        star.SetEnabled(isOn);
        if (!isOn || !activeAndEnabled())
            continue;
        // One particle element serves all the stars, so it is moved before it plays; a jump from 0
        // to 2 sends it to star 0 and then to star 1.
        _starsParticle->MoveTo(star);
        _starsParticle->Play();
        game().tweens().LocalScale(star.object(), Vector3::One * _starEffectScale,
                                   {.duration = _starEffectDuration, .ease = Ease::Wobble}, Vector3::One);
    }
}

REFLECT(WantedScreen, Component)
{
    type.Field("screenCanvas", &WantedScreen::_screenCanvas);
    type.Field("stars", &WantedScreen::_stars);
    type.Field("arrestContainer", &WantedScreen::_arrestContainer);
    type.Field("arrestProgress", &WantedScreen::_arrestProgress);
    type.Field("escapingContainer", &WantedScreen::_escapingContainer);
    type.Field("escapingProgress", &WantedScreen::_escapingProgress);
    type.Field("escapingBlink", &WantedScreen::_escapingBlink);
    type.Field("starsParticle", &WantedScreen::_starsParticle);
    type.Field("starEffectScale", &WantedScreen::_starEffectScale);
    type.Field("starEffectDuration", &WantedScreen::_starEffectDuration);
}

} // namespace game
