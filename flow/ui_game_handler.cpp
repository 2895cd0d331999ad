/*
 * Turns events of the player machine into HUD moments and switches each canvas on or off by
 * whether its seenWhile list names the moment. Events pass through Change, which enters the moment
 * at once or, during a pause, only remembers it for later. A pause also stops the pausable
 * screens, and OnUnPause resumes them before it brings back the remembered moment. Init has to
 * come before AddListeners, which uses the player machine.
 */
#include "flow/ui_game_handler.h"

#include "devtools/debug_panel.h"
#include "flow/scene_objects.h"

#include <algorithm>
#include <utility>

namespace game
{

void UIGameHandler::Init(Game& game, PlayerMachine& playerMachine)
{
    _playerMachine = &playerMachine;
    _canvases = SceneObjects::GetSceneObjects<HudCanvas>(game);
    _pausables = SceneObjects::GetSceneObjects<IPausable>(game);
}

void UIGameHandler::Follow(EventView<>& event, HudMoment moment)
{
    _listeners.Add(event.Subscribe([this, moment] { Change(moment); }));
}

void UIGameHandler::FollowPauses(Event<PlayerPauseType>& paused, Event<>& resumed)
{
    _listeners.Add(paused, this, &UIGameHandler::OnPause);
    _listeners.Add(resumed, this, &UIGameHandler::OnUnPause);
}

void UIGameHandler::AddListeners()
{
    ExplorationState& exploration = _playerMachine->explorationState();
    PrisonState& prison = _playerMachine->prisonState();
    HospitalState& hospital = _playerMachine->hospitalState();
    CutSceneState& cutScene = _playerMachine->cutSceneState();
    Follow(_playerMachine->walkingNormalState().OnEnterStateEvent, HudMoment::Walking);
    Follow(_playerMachine->walkingSelfieState().OnEnterStateEvent, HudMoment::Selfie);
    Follow(exploration.OnDrivingEvent, HudMoment::Driving);
    Follow(prison.OnEnterPrepareStateEvent, HudMoment::BeforePrison);
    Follow(prison.OnInsideEvent, HudMoment::InPrison);
    // Events that carry an argument cannot go through Follow, which takes only those without one,
    // so they get a lambda that drops it.
    _listeners.Add(prison.OnLeaveEvent.Subscribe([this](LeaveState) { Change(HudMoment::OutPrison); }));
    Follow(hospital.OnEnterPrepareStateEvent, HudMoment::BeforeHospital);
    Follow(hospital.OnInsideEvent, HudMoment::InHospital);
    _listeners.Add(hospital.OnLeaveEvent.Subscribe([this](LeaveState) { Change(HudMoment::OutHospital); }));
    _listeners.Add(cutScene.OnPresentPropertyEnterEvent.Subscribe(
        [this](const Handle<PropertyPresentRig>&) { Change(HudMoment::PresentProperty); }));
    _listeners.Add(cutScene.OnOverviewPropertyEnterEvent.Subscribe(
        [this](const Handle<PropertyOverviewRig>&) { Change(HudMoment::OverviewProperty); }));
    _listeners.Add(cutScene.OnDialogueEnterEvent.Subscribe([this](DialogueItem*) { Change(HudMoment::Dialogue); }));
    _listeners.Add(cutScene.OnCinematicEnterEvent.Subscribe([this](Cinematic) { Change(HudMoment::Cinematic); }));
    FollowPauses(exploration.OnPauseEvent, exploration.OnUnPauseEvent);
    FollowPauses(prison.OnPauseEvent, prison.OnUnPauseEvent);
    FollowPauses(hospital.OnPauseEvent, hospital.OnUnPauseEvent);
}

// ---- Canvases

void UIGameHandler::EnterState(HudMoment moment)
{
    // Set before the loop, since SetActive may lead back into EnterState. The check in the loop
    // then sees a different moment and stops, rather than overwriting canvases with the older one.
    _lastMoment = moment;
    for (const Handle<HudCanvas>& canvas : _canvases)
    {
        // A canvas whose seenWhile is empty is therefore off in every moment.
        if (canvas)
            canvas->object().SetActive(std::ranges::find(canvas->seenWhile, moment) != canvas->seenWhile.end());
        // A screen that comes back may end the moment, and the next one has set all of them.
        if (_lastMoment != moment)
            return;
    }
}

void UIGameHandler::Change(HudMoment moment)
{
    // If he starts driving while the shop is open, only _momentAfterPause becomes Driving. The
    // shop's canvases stay until OnUnPause enters Driving.
    if (_momentAfterPause)
        _momentAfterPause = moment;
    else
        EnterState(moment);
}

void UIGameHandler::OnPause(PlayerPauseType type)
{
    // Of several pauses another may have come to the front.
    if (!_momentAfterPause)
    {
        // Only the first pause stores the moment and stops the screens. A second one would
        // otherwise store Shop or Cinematic as the moment to return to.
        _momentAfterPause = _lastMoment;
        for (const Handle<IPausable>& screen : _pausables)
        {
            if (screen)
                screen->Pause();
        }
    }
    EnterState(type == PlayerPauseType::Shop ? HudMoment::Shop : HudMoment::Cinematic);
}

void UIGameHandler::OnUnPause()
{
    for (const Handle<IPausable>& screen : _pausables)
    {
        if (screen)
            screen->Resume();
    }
    // The exchange empties _momentAfterPause before EnterState runs, so a Change set off by a
    // returning canvas takes effect at once instead of being stored. One resume ends however many
    // pauses had come.
    if (const std::optional<HudMoment> moment = std::exchange(_momentAfterPause, {}))
        EnterState(*moment);
}

REFLECT_FIELDS(HudCanvas, seenWhile)
REFLECT(UIGameBindings)
{
    FIELDS(UIGameBindings, effectsScreen, cashEffectsScreen, fadeScreen, prisonScreen, hospitalScreen, wantedScreen,
           gamePlayScreen, phoneScreen, dialogueScreen, propertyOverviewScreen, receiveItemScreen, respawnScreen,
           stuntsScreen, vehicleScreen)
    OPTIONAL_FIELDS(UIGameBindings, debugPanel)
}

} // namespace game
