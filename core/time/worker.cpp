/*
 * Runs one coroutine on the host that goes through the steps and the wait until Stop ends it.
 */
#include "core/time/worker.h"

namespace game
{

Worker::Worker(Component& host, const WorkerSettings& settings)
    : _host(host), _settings(settings), _timer(Seconds(settings.rate))
{
}

void Worker::Start()
{
    if (!_settings.enabled || _active || !_host)
        return;
    _routine.Stop();
    _active = true;
    _routine = _host->StartRoutine(Loop());
}

void Worker::Stop()
{
    if (!_settings.enabled || !_active)
        return;
    _routine.Stop();
    _routine = {};
    _active = false;
}

// Taken by value: a lambda's routine uses captures that live in the callable, which must last
// until the routine ends.
Routine Worker::Run(WorkerCallback step)
{
    Routine routine = step ? step() : Routine();
    // An unset step also costs a frame, so a cycle without a pre-process step lasts longer than
    // the rate.
    if (routine)
        co_await std::move(routine);
    else
        co_await NextFrame();
}

Routine Worker::Loop()
{
    co_await Run(_onStarted);
    while (_active)
    {
        co_await Run(_onPreProcess);
        co_await _timer;
        co_await Run(_onProcess);
    }
}

REFLECT(WorkerSettings, Asset) { FIELDS(WorkerSettings, workerName, enabled, rate, debug) }

} // namespace game
