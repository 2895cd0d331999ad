#pragma once

#include "world/atmosphere/ambience_settings.h"

namespace game
{

class DayNightCycleHandler;
class PlayerHandler;
class PlayerMachine;

/// What is heard at a place.
struct AmbienceParameters
{
    float PrimaryVolume = 0;
    float SecondaryVolume = 0;
    /// To the producer.
    float Distance = 0;
    Handle<AmbienceSoundProducer> SecondaryProducer;
    bool HasSecondaryProducer = false;
};

/// Mixes the sound of the whole city with that of the nearest place that has one, while the player explores.
class AmbienceHandler
{
public:
    AmbienceHandler(Component& host, AmbienceBindings& bindings, const AmbienceManagerData& data);
    void Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler, DayNightCycleHandler& cycleHandler);
    void Starting() { _checkWorker.Start(); }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    AmbienceParameters ScanAmbienceParameters() const;
    Routine CheckProducers();
    Routine FadeIn();
    void OnExplorationEnter();
    void OnExplorationExit();
    void StartFade(AmbienceMixer& mixer, float volume);

    Component& _host;
    AmbienceBindings& _bindings;
    const AmbienceManagerData& _data;
    Worker _checkWorker;
    DayNightCycleHandler* _cycleHandler = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    bool _isMuted = false;
    RoutineHandle _fadingIn;
    /// Whose clips the second channel holds.
    Handle<AmbienceSoundProducer> _secondaryProducer;
    Subscriptions _listeners;
};

} // namespace game
