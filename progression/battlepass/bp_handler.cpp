#include "progression/battlepass/bp_handler.h"

#include "jobs/mini_game_machine.h"
#include "progression/battlepass/bp_provider.h"

namespace game
{

void BpHandler::AddListeners()
{
    _listeners.Add(_provider.OnScreenCreatedEvent.Subscribe([this](const BattlePassScreenEvent&) { Pause(); }));
    _listeners.Add(_provider.OnScreenDisposedEvent.Subscribe([this](const BattlePassScreenEvent&) { _pause.End(); }));
    // A screen may have been opened during a cut-scene, which knows no pauses.
    _listeners.Add(_playerMachine->explorationState().OnEnterStateEvent.Subscribe([this] {
        if (_provider.HasScreen())
            Pause();
    }));
    _listeners.Add(_miniGameMachine->collectorState().OnExitStateEvent.Subscribe(
        [this] { _provider.ShowQuests(CollectorAutoShow); }));
}

void BpHandler::RemoveListeners()
{
    _listeners.Clear();
    _pause.End();
}

void BpHandler::Pause() { _pause = PlayerPause(*_playerMachine, PlayerPauseType::Shop); }

} // namespace game
