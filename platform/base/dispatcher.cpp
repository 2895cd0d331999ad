/*
 * Queues steps and runs them on a later frame. Run gathers the posted steps of earlier frames and
 * the delayed ones that are due in _running, then calls them in that order. BeginFrame has to come
 * first in a frame, or the last frame's steps would count as new and wait.
 */
#include "platform/base/dispatcher.h"

#include "platform/base/clock.h"
#include "platform/base/log.h"

#include <algorithm>

namespace platform
{

void Dispatcher::Post(Step step)
{
    // The frame is read under the lock too, which keeps _posted in the order of frames that Run
    // relies on.
    const std::scoped_lock lock(_mutex);
    _posted.push_back({_frame, std::move(step), std::nullopt});
}

void Dispatcher::Post(const Life& owner, Step step)
{
    const std::scoped_lock lock(_mutex);
    _posted.push_back({_frame, std::move(step), owner});
}

void Dispatcher::PostDelayed(Step step, float seconds)
{
    _delayed.push_back({_clock.exactTime() + double(seconds), false, std::move(step)});
}

void Dispatcher::PostDelayedUnscaled(Step step, float seconds)
{
    _delayed.push_back({_clock.exactUnscaledTime() + double(seconds), true, std::move(step)});
}

void Dispatcher::BeginFrame() { _frame = _clock.frame(); }

void Dispatcher::Run()
{
    // Delayed steps that are due join the others, in the order of their times.
    const auto isDue = [this](const Delayed& delayed) {
        const double now = delayed.unscaled ? _clock.exactUnscaledTime() : _clock.exactTime();
        return delayed.due <= now + TimeTolerance;
    };
    const int frame = _frame;
    {
        // Held for the move alone, so that a running step can post again without a deadlock.
        const std::scoped_lock lock(_mutex);
        // Steps are posted in the order of their frames: those of this very frame stay.
        const auto later = std::ranges::find(_posted, frame, &Posted::frame);
        std::move(_posted.begin(), later, std::back_inserter(_running));
        _posted.erase(_posted.begin(), later);
    }
    if (std::ranges::any_of(_delayed, isDue))
    {
        // Both this and the sort are stable: steps due at the same time keep their order of
        // posting.
        const auto due = std::stable_partition(_delayed.begin(), _delayed.end(), std::not_fn(isDue));
        std::stable_sort(due, _delayed.end(), [](const Delayed& a, const Delayed& b) { return a.due < b.due; });
        for (auto delayed = due; delayed != _delayed.end(); ++delayed)
            _running.push_back({frame, std::move(delayed->step), std::nullopt});
        _delayed.erase(due, _delayed.end());
    }
    for (Posted& posted : _running)
    {
        // Asked right before the call, as an earlier step may have ended the owner.
        if (!posted.owner || posted.owner->alive())
            Call(posted.step);
    }
    _running.clear();
}

void Dispatcher::Call(Step& step)
{
    // Caught for each step, so that those after it still run.
    try
    {
        step();
    }
    catch (...)
    {
        _log.Uncaught(std::current_exception(), "posted step");
    }
}

} // namespace platform
