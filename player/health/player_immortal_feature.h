#pragma once

#include "core/time/worker.h"

namespace game
{

class EventMachine;
class PlayerHandler;

class PlayerImmortalSettings : public Asset
{
    REFLECTED(PlayerImmortalSettings)
public:
    WorkerSettings* worker = nullptr;
    /// Seconds.
    int duration = 180;
};

/// Nothing hurts the player for some minutes after he has left hospital or prison with a superpower. Counts real time,
/// pauses included.
class PlayerImmortalFeature
{
public:
    PlayerImmortalFeature(Component& root, const PlayerImmortalSettings& data);
    void Init(PlayerHandler& playerHandler, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// Anew while it is active.
    void Start();
    void Finish();
    bool IsActive() const { return _active; }
    /// What is left of it, from 1 down to 0.
    float GetPercent() const { return _percent; }

    Event<> OnStartedEvent;
    Event<float> OnUpdatedEvent;
    Event<> OnFinishedEvent;

private:
    void Check();

    const Clock& _clock;
    const PlayerImmortalSettings& _data;
    Worker _worker;
    PlayerHandler* _playerHandler = nullptr;
    EventMachine* _eventMachine = nullptr;
    std::int64_t _startTime = 0;
    bool _active = false;
    float _percent = 0;
    Subscriptions _listeners;
};

} // namespace game
