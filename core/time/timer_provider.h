#pragma once

#include "core/time/worker.h"

#include <cstdint>
#include <string>

namespace game
{

class EventMachine;
template <class T>
class Storage;
struct TimerStorage;

class TimerServiceData : public Asset
{
    REFLECTED(TimerServiceData)
public:
    WorkerSettings* worker = nullptr;
};

/// Named countdowns and counters of a day that outlast the run.
class TimerProvider
{
public:
    TimerProvider(Game& game, Storage<TimerStorage>& storage, TimerServiceData& data, EventMachine& eventMachine)
        : _game(game), _storage(storage), _data(data), _eventMachine(eventMachine)
    {
    }
    TimerServiceData& GetData() const { return _data; }

    /// Starts or restarts the timer for so many seconds.
    void StartTimer(const std::string& id, std::int64_t cooldown);
    /// 0 for an unknown or finished timer.
    std::int64_t GetRemainingTime(const std::string& id) const;
    void StopTimer(const std::string& id);
    /// Tells what is left of each and ends those that are over.
    void UpdateTimers();

    /// Counts until the first refresh after local midnight.
    void IncrementCounter(const std::string& id, int max);
    int GetCounter(const std::string& id) const;
    /// May be negative.
    int GetRemainingCounter(const std::string& id, int total) const { return total - GetCounter(id); }
    void RemoveCounter(const std::string& id);
    void UpdateCounters();

private:
    Game& _game;
    Storage<TimerStorage>& _storage;
    TimerServiceData& _data;
    EventMachine& _eventMachine;
};

/// Refreshes the timers while a gameplay scene runs.
class TimerController
{
public:
    TimerController(Component& gamePlayHandler, TimerProvider& timerProvider)
        : _timerProvider(timerProvider), _worker(gamePlayHandler, *timerProvider.GetData().worker)
    {
    }
    void Init();
    void Starting() { _worker.Start(); }

private:
    TimerProvider& _timerProvider;
    Worker _worker;
};

} // namespace game
