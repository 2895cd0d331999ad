#include "flow/ui_game_handler.h"

#include <algorithm>

namespace game
{

void UIGameHandler::Init(GameMachine& gameMachine, PlayerMachine& playerMachine, InventoryMachine& inventoryMachine,
                         SaveMachine& saveMachine, EventMachine& eventMachine, PlayerHandler& playerHandler,
                         PlayerImmortalFeature& immortalFeature, PlayerMapLimiter& playerMapLimiter,
                         PaycheckHandler& paycheckHandler, DialogueController& dialogueController,
                         MissionsHandler& missionsHandler, TimeScaleProvider& timeScale, AdvertsProvider& adverts,
                         PlayerVehicleStuntsObserver& stuntsObserver, VehicleMusicPlayer& musicPlayer,
                         PlayerVehicleObserver& vehicleObserver, RentProvider& rentProvider,
                         MiniMapModule& miniMapModule, UniteShopProvider& shop)
{
    _playerMachine = &playerMachine;
    _bindings.fadeScreen->Init();
    _bindings.effectsScreen->Init(gameMachine, playerMachine, saveMachine, eventMachine, missionsHandler,
                                  paycheckHandler);
    _bindings.respawnScreen->Init(paycheckHandler, playerMachine, eventMachine, playerHandler);
    _bindings.cashEffectsScreen->Init(inventoryMachine);
    _bindings.prisonScreen->Init(playerMachine, inventoryMachine, paycheckHandler, shop, eventMachine);
    _bindings.hospitalScreen->Init(playerMachine, inventoryMachine, paycheckHandler, shop, eventMachine);
    _bindings.wantedScreen->Init(gameMachine);
    _bindings.gamePlayScreen->Init(inventoryMachine, playerMachine, eventMachine, miniMapModule, playerHandler,
                                   playerMapLimiter, immortalFeature, rentProvider);
    _bindings.stuntsScreen->Init(stuntsObserver, paycheckHandler);
    _bindings.vehicleScreen->Init(musicPlayer, vehicleObserver, saveMachine, eventMachine);
    _bindings.dialogueScreen->Init(playerMachine, dialogueController);
    _bindings.propertyOverviewScreen->Init(playerMachine);
    _bindings.receiveItemScreen->Init(inventoryMachine, eventMachine, timeScale, adverts);
}

void UIGameHandler::Follow(EventView<>& event, const CanvasesState& state)
{
    _listeners.Add(event.Subscribe([this, &state] { Change(state); }));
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
    Follow(_playerMachine->walkingNormalState().OnEnterStateEvent, _bindings.walking);
    Follow(_playerMachine->walkingSelfieState().OnEnterStateEvent, _bindings.selfie);
    Follow(exploration.OnDrivingEvent, _bindings.driving);
    Follow(prison.OnEnterPrepareStateEvent, _bindings.beforePrison);
    Follow(prison.OnInsideEvent, _bindings.inPrison);
    _listeners.Add(prison.OnLeaveEvent.Subscribe([this](LeaveState) { Change(_bindings.outPrison); }));
    Follow(hospital.OnEnterPrepareStateEvent, _bindings.beforeHospital);
    Follow(hospital.OnInsideEvent, _bindings.inHospital);
    _listeners.Add(hospital.OnLeaveEvent.Subscribe([this](LeaveState) { Change(_bindings.outHospital); }));
    _listeners.Add(cutScene.OnPresentPropertyEnterEvent.Subscribe(
        [this](const Handle<PropertyPresentRig>&) { Change(_bindings.presentProperty); }));
    _listeners.Add(cutScene.OnOverviewPropertyEnterEvent.Subscribe(
        [this](const Handle<PropertyOverviewRig>&) { Change(_bindings.overviewProperty); }));
    _listeners.Add(cutScene.OnDialogueEnterEvent.Subscribe([this](DialogueItem*) { Change(_bindings.dialogue); }));
    _listeners.Add(cutScene.OnCinematicEnterEvent, this, &UIGameHandler::OnCinematic);
    FollowPauses(exploration.OnPauseEvent, exploration.OnUnPauseEvent);
    FollowPauses(prison.OnPauseEvent, prison.OnUnPauseEvent);
    FollowPauses(hospital.OnPauseEvent, hospital.OnUnPauseEvent);

    _bindings.gamePlayScreen->AddListeners();
    _bindings.stuntsScreen->AddListeners();
    _bindings.vehicleScreen->AddListeners();
    _bindings.dialogueScreen->AddListeners();
    _bindings.propertyOverviewScreen->AddListeners();
    _bindings.wantedScreen->AddListeners();
    _bindings.receiveItemScreen->AddListeners();
}

void UIGameHandler::RemoveListeners()
{
    _listeners.Clear();
    if (_bindings.gamePlayScreen)
        _bindings.gamePlayScreen->RemoveListeners();
    if (_bindings.stuntsScreen)
        _bindings.stuntsScreen->RemoveListeners();
    if (_bindings.vehicleScreen)
        _bindings.vehicleScreen->RemoveListeners();
    if (_bindings.dialogueScreen)
        _bindings.dialogueScreen->RemoveListeners();
    if (_bindings.propertyOverviewScreen)
        _bindings.propertyOverviewScreen->RemoveListeners();
    if (_bindings.wantedScreen)
        _bindings.wantedScreen->RemoveListeners();
    if (_bindings.receiveItemScreen)
        _bindings.receiveItemScreen->RemoveListeners();
}

void UIGameHandler::Starting()
{
    _bindings.fadeScreen->Starting();
    _bindings.gamePlayScreen->Starting();
}

// ---- Groups

void UIGameHandler::EnterState(const CanvasesState& state)
{
    for (const Handle<Object>& canvas : _bindings.all.group)
        SetActive(canvas, std::ranges::find(state.group, canvas) != state.group.end());
    _lastState = &state;
}

void UIGameHandler::Change(const CanvasesState& state)
{
    if (_stateAfterPause)
        _stateAfterPause = &state;
    else
        EnterState(state);
}

void UIGameHandler::OnCinematic(Cinematic cinematic)
{
    const CanvasesState* const own = _bindings.cinematicExtended.Find(cinematic);
    Change(own ? *own : _bindings.cinematic);
}

void UIGameHandler::OnPause(PlayerPauseType type)
{
    // Of several pauses another may have come to the front.
    if (!_stateAfterPause)
    {
        _stateAfterPause = _lastState;
        for (IPausable* const screen : _pausables)
            screen->Pause();
    }
    const CanvasesState* const own = _bindings.pauseCanvasesState.Find(type);
    EnterState(own ? *own : _bindings.cinematic);
}

void UIGameHandler::OnUnPause()
{
    for (IPausable* const screen : _pausables)
        screen->Resume();
    if (const CanvasesState* const state = std::exchange(_stateAfterPause, nullptr))
        EnterState(*state);
}

REFLECT_FIELDS(CanvasesState, group)
REFLECT_FIELDS(UIGameBindings, effectsScreen, cashEffectsScreen, fadeScreen, prisonScreen, hospitalScreen, wantedScreen,
               gamePlayScreen, phoneScreen, dialogueScreen, propertyOverviewScreen, receiveItemScreen, respawnScreen,
               all, walking, driving, selfie, beforePrison, inPrison, outPrison, beforeHospital, inHospital,
               outHospital, presentProperty, overviewProperty, dialogue, cinematic, cinematicExtended, stuntsScreen,
               vehicleScreen, pauseCanvasesState)

} // namespace game
