#pragma once

#include "flow/machines/player_machine.h"
#include "ui/overlays/city_scanner_screen.h"

namespace game
{

class GamePlayScenarioHandler;

struct CityScannerScenarioBindings
{
    REFLECTED(CityScannerScenarioBindings)
    Handle<CityScannerScreen> screen;
    /// From where the whole city is seen.
    Handle<Object> cityScannerLook;
};

/// Takes the player's eyes high above the city while the scanner searches it.
class CityScannerScenario
{
public:
    explicit CityScannerScenario(const CityScannerScenarioBindings& bindings) : _bindings(bindings) {}
    void Init(PlayerMachine& playerMachine, GamePlayScenarioHandler& scenarioHandler)
    {
        _playerMachine = &playerMachine;
        _scenarioHandler = &scenarioHandler;
    }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnCinematicEntered(Cinematic cinematic);
    void OnScanned();
    void OnCinematicLeft();

    CityScannerScenarioBindings _bindings;
    PlayerMachine* _playerMachine = nullptr;
    GamePlayScenarioHandler* _scenarioHandler = nullptr;
    bool _playing = false;
    Subscriptions _listeners;
};

} // namespace game
