#pragma once

#include "core/time/worker.h"
#include "platform/base/events.h"

#include <cstdint>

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

/// For a while after hospital or prison nothing hurts the player. The time runs by the wall clock, also in a pause.
class PlayerImmortalFeature
{
public:
    PlayerImmortalFeature(Component& host, const PlayerImmortalSettings& settings);
    void Init(PlayerHandler& playerHandler, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// Anew when it runs already.
    void Start();
    void Finish();
    bool IsActive() const { return _active; }
    /// What is left of the time, from 1 to 0.
    float GetPercent() const { return _percent; }

    Event<> OnStartedEvent;
    Event<float> OnUpdatedEvent;
    Event<> OnFinishedEvent;

private:
    void Check();

    Component& _host;
    const PlayerImmortalSettings& _data;
    Worker _worker;
    PlayerHandler* _playerHandler = nullptr;
    EventMachine* _eventMachine = nullptr;
    Subscriptions _listeners;
    /// Unix seconds.
    std::int64_t _startTime = 0;
    bool _active = false;
    float _percent = 0;
};

} // namespace game
