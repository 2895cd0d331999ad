#include "flow/standing_time.h"

#include "core/start/scene_provider.h"
#include "flow/machines/player_machine.h"
#include "navigation/map/mini_map_module.h"

namespace game
{

void StandingTime::Init(PlayerMachine& playerMachine, MiniMapModule& miniMapModule, TimeScaleProvider& time,
                        SceneProvider& sceneProvider)
{
    _playerMachine = &playerMachine;
    _miniMapModule = &miniMapModule;
    _time = &time;
    _sceneProvider = &sceneProvider;
}

void StandingTime::AddListeners()
{
    const auto follow = [this](PausableState& state) {
        _listeners.Add(state.OnPauseEvent.Subscribe([this](PlayerPauseType) {
            // Tells of each change of the screen in front, too.
            if (!_player)
                _player = TimePause(*_time);
        }));
        _listeners.Add(state.OnUnPauseEvent.Subscribe([this] { _player.End(); }));
    };
    follow(_playerMachine->explorationState());
    follow(_playerMachine->prisonState());
    follow(_playerMachine->hospitalState());
    _listeners.Add(_miniMapModule->OnMapOpenedEvent.Subscribe([this] { _map = TimePause(*_time); }));
    _listeners.Add(_miniMapModule->OnMapClosedEvent.Subscribe([this] { _map.End(); }));
    // The next scene needs the time.
    _listeners.Add(_sceneProvider->OnLeavingEvent, this, &StandingTime::RemoveListeners);
}

void StandingTime::RemoveListeners()
{
    _listeners.Clear();
    _player.End();
    _map.End();
}

} // namespace game
