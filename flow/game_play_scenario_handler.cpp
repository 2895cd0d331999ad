#include "flow/game_play_scenario_handler.h"

#include "flow/event_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "ui/overlays/effects_screen.h"
#include "ui/overlays/fade_screen.h"
#include "ui/screens/respawn_screen.h"

namespace game
{

void GamePlayScenarioHandler::Init(GameMachine& gameMachine, PlayerMachine& playerMachine, EventMachine& eventMachine,
                                   PlayerHandler& playerHandler, EffectsScreen& effectsScreen, FadeScreen& fadeScreen,
                                   RespawnScreen& respawnScreen)
{
    _gameMachine = &gameMachine;
    _playerMachine = &playerMachine;
    _eventMachine = &eventMachine;
    _playerHandler = &playerHandler;
    _effectsScreen = effectsScreen;
    _fadeScreen = fadeScreen;
    _respawnScreen = respawnScreen;
}

void GamePlayScenarioHandler::AddListeners()
{
    PrisonState& prison = _playerMachine->prisonState();
    HospitalState& hospital = _playerMachine->hospitalState();
    _listeners.Add(prison.OnEnterStateEvent, this, &GamePlayScenarioHandler::OnPrisonEntered);
    _listeners.Add(prison.OnLeaveEvent, this, &GamePlayScenarioHandler::OnLeave);
    _listeners.Add(hospital.OnEnterStateEvent, this, &GamePlayScenarioHandler::OnHospitalEntered);
    _listeners.Add(hospital.OnLeaveEvent, this, &GamePlayScenarioHandler::OnLeave);
    _listeners.Add(_eventMachine->OnPlayerFastTravel, this, &GamePlayScenarioHandler::OnFastTravel);
    _listeners.Add(_respawnScreen->OnVariationButtonClicked, this, &GamePlayScenarioHandler::OnVariation);
    _listeners.Add(_respawnScreen->OnRewardShowed, this, &GamePlayScenarioHandler::OnRewardShowed);
}

void GamePlayScenarioHandler::WhenCovered(Step step) { _fadeScreen->StartRoutine(Covering(std::move(step))); }

Routine GamePlayScenarioHandler::Covering(Step step)
{
    do
    {
        if (_fadeScreen->phase() == FadePhase::Clear)
            _fadeScreen->FadeIn();
        co_await NextFrame();
    } while (_fadeScreen->phase() != FadePhase::Closed);
    step();
}

// ---- In

void GamePlayScenarioHandler::BeginFail(bool isPrison)
{
    _isPrison = isPrison;
    _isInside = false;
    const auto goIn = [this, fall = ++_fall] {
        if (fall == _fall)
            GoIn();
    };
    _respawnScreen->ShowScreen(isPrison);
    if (isPrison)
        _effectsScreen->BustedEffect(goIn);
    else
        _effectsScreen->KilledEffect(goIn);
}

void GamePlayScenarioHandler::OnVariation(bool)
{
    GoIn();
    _effectsScreen->StopFailedEffect();
}

void GamePlayScenarioHandler::OnRewardShowed() { _effectsScreen->StopFailedEffect(); }

void GamePlayScenarioHandler::GoIn()
{
    WhenCovered([this, fall = _fall] {
        // Who wants to get up on the spot waits for the advert behind the cover.
        if (fall != _fall || _respawnScreen->IsRespawnClicked() || std::exchange(_isInside, true))
            return;
        _respawnScreen->HideScreen();
        _playerHandler->Respawn(_isPrison ? RespawnType::Prison : RespawnType::Hospital);
        _fadeScreen->FadeOut([this] { _isPrison ? _playerMachine->EnterCage() : _playerMachine->EnterBed(); });
    });
}

// ---- Out

void GamePlayScenarioHandler::OnLeave(LeaveState state)
{
    const bool getsUpHere = _respawnScreen->IsRespawnClicked() && _respawnScreen->IsRewardShowed();
    WhenCovered([this, state, getsUpHere, isPrison = _isPrison, fall = _fall] {
        if (fall != _fall)
            return;
        // From here on nothing that the fall has begun goes on.
        ++_fall;
        isPrison ? _gameMachine->Release() : _gameMachine->Heal();
        if (state == LeaveState::SuperPower)
            _eventMachine->FireImmortalityStarted();
        if (state == LeaveState::Escape && !getsUpHere)
            _playerHandler->SetHealthPercent(DamagedHealthPercent);
        _fadeScreen->FadeOut();
    });
}

// ---- Fast travel

void GamePlayScenarioHandler::OnFastTravel(Vector3 position, Quaternion rotation, const std::string&)
{
    WhenCovered([this, position, rotation] {
        // He may have died meanwhile: then he stays, and only the screen opens.
        if (_playerHandler->IsExplorer())
            _playerHandler->PlayerTeleport(position, rotation);
        _fadeScreen->FadeOut();
    });
}

} // namespace game
