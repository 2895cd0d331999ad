/*
 * Keeps named timers and day counters in one stored record, with times as absolute unix seconds,
 * so that they go on while the game is closed. Each change is saved first and told to the event
 * machine afterwards. The controller's worker calls UpdateTimers and UpdateCounters in its process
 * step, and these remove what is over through StopTimer and RemoveCounter.
 */
#include "core/time/timer_provider.h"

#include "core/saving/records.h"
#include "core/saving/storage.h"
#include "core/time/times.h"
#include "flow/event_machine.h"
#include "platform/game.h"

namespace game
{

void TimerProvider::StartTimer(const std::string& id, std::int64_t cooldown)
{
    const std::int64_t now = Times::UtcNowDateTimeSeconds(_game.clock());
    _storage.GetData()->timers[id] = {id, now, now + cooldown};
    _storage.Save();
    _eventMachine.FireTimerStarted(id, cooldown);
}

std::int64_t TimerProvider::GetRemainingTime(const std::string& id) const
{
    const std::shared_ptr<TimerStorage> data = _storage.GetData();
    const TimerRecord* const timer = data->timers.Find(id);
    // A start more than a day ahead means that the clock was set back since, and the timer counts
    // as over. A smaller step back only lengthens the wait: 60 seconds become 3660 after one hour
    // back.
    if (!timer || Times::IsFarAhead(_game.clock(), timer->startTimestamp))
        return 0;
    const std::int64_t now = Times::UtcNowDateTimeSeconds(_game.clock());
    return timer->finishTimestamp > now ? timer->finishTimestamp - now : 0;
}

void TimerProvider::StopTimer(const std::string& id)
{
    // The name may stand in the entry that goes.
    const std::string name = id;
    if (!_storage.GetData()->timers.Erase(name))
        return;
    _storage.Save();
    _eventMachine.FireTimerStopped(name);
}

void TimerProvider::UpdateTimers()
{
    // Listeners may start and stop timers: walk the names as they stand now.
    std::vector<std::string> ids;
    for (const auto& [id, timer] : _storage.GetData()->timers)
        ids.push_back(id);
    std::vector<std::string> over;
    for (const std::string& id : ids)
    {
        if (!_storage.GetData()->timers.Contains(id))
            continue;
        if (const std::int64_t remaining = GetRemainingTime(id); remaining > 0)
            _eventMachine.FireTimerUpdated(id, remaining);
        else
            over.push_back(id);
    }
    for (const std::string& id : over)
        StopTimer(id);
}

void TimerProvider::IncrementCounter(const std::string& id, int max)
{
    CounterDictionary& counters = _storage.GetData()->counters;
    // The first count fixes the max and the day; a later call with another max leaves the stored
    // one.
    if (!counters.Contains(id))
        counters.Add(id, {id, 0, max, Times::NowDateSeconds(_game.clock())});
    const int count = ++counters[id].count;
    _storage.Save();
    _eventMachine.FireTimerCounterUpdated(id, count);
}

int TimerProvider::GetCounter(const std::string& id) const
{
    const std::shared_ptr<TimerStorage> data = _storage.GetData();
    const CounterRecord* const counter = data->counters.Find(id);
    return counter ? counter->count : 0;
}

void TimerProvider::RemoveCounter(const std::string& id)
{
    CounterDictionary& counters = _storage.GetData()->counters;
    const CounterRecord* const counter = counters.Find(id);
    if (!counter)
        return;
    const std::string name = id;
    // Worked out before the erase, which ends the entry that counter points to. A max of 0 or less
    // sets no limit, so such a counter is never reported as reached.
    const bool reached = counter->max > 0 && counter->count >= counter->max;
    counters.Erase(name);
    _storage.Save();
    _eventMachine.FireTimerCounterRemoved(name, reached);
}

void TimerProvider::UpdateCounters()
{
    const std::int64_t today = Times::NowDateSeconds(_game.clock());
    std::vector<std::string> past;
    for (const auto& [id, counter] : _storage.GetData()->counters)
    {
        // Dates are local midnights, so a smaller one is a past day. One far ahead would otherwise
        // hold its counter until that day came.
        if (counter.date < today || Times::IsFarAhead(_game.clock(), counter.date))
            past.push_back(id);
    }
    for (const std::string& id : past)
        RemoveCounter(id);
}

void TimerController::Init()
{
    _worker.SetProcessCallback([this]() -> Routine {
        _timerProvider.UpdateTimers();
        _timerProvider.UpdateCounters();
        co_return;
    });
}

REFLECT(TimerServiceData, Asset) { FIELDS(TimerServiceData, worker) }

} // namespace game
