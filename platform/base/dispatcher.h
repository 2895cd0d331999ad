#pragma once

#include "platform/base/life.h"

#include <atomic>
#include <functional>
#include <mutex>
#include <optional>
#include <vector>

namespace platform
{

class Clock;
class Log;

/// Hands steps to the main thread. Each runs on a later frame than its call, first in first out; steps outlive
/// scenes.
class Dispatcher
{
public:
    using Step = std::move_only_function<void()>;

    Dispatcher(Clock& clock, Log& log) : _clock(clock), _log(log) {}

    /// From any thread.
    void Post(Step step);
    /// Dropped in silence when the owner is gone by then. Main thread only.
    void Post(const Life& owner, Step step);
    /// After so many seconds of game time. Main thread only.
    void PostDelayed(Step step, float seconds);
    /// The same in real time, which never stands still.
    void PostDelayedUnscaled(Step step, float seconds);

    // The loop's side.
    void BeginFrame();
    void Run();

private:
    struct Posted
    {
        int frame;
        Step step;
        std::optional<Life> owner;
    };
    struct Delayed
    {
        double due;
        bool unscaled;
        Step step;
    };

    void Call(Step& step);

    Clock& _clock;
    Log& _log;
    /// The clock's frame, readable from other threads.
    std::atomic<int> _frame = 0;
    std::mutex _mutex;
    std::vector<Posted> _posted;
    std::vector<Posted> _running;
    std::vector<Delayed> _delayed;
};

} // namespace platform
