#pragma once

#include "platform/base/handle.h"

#include <coroutine>
#include <cstdint>
#include <functional>
#include <memory>
#include <queue>
#include <vector>

namespace platform
{

class Clock;
class Component;
class Log;
class Routines;

namespace detail
{
struct RoutineRun;
}

/// What a routine may wait for. A plain value: made once, reused and shared, each routine counts from the moment
/// at which it waits.
struct Wait
{
    enum class Until
    {
        NextFrame,
        Seconds,
        PhysicsStep,
        EndOfFrame,
        Condition,
    };

    Until until = Until::NextFrame;
    float seconds = 0;
    std::function<bool()> condition;
};

inline Wait NextFrame() { return {Wait::Until::NextFrame}; }
/// Game time; 0 costs one frame.
inline Wait Seconds(float seconds) { return {Wait::Until::Seconds, seconds}; }
/// The end of the next physics step, after its events.
inline Wait PhysicsStep() { return {Wait::Until::PhysicsStep}; }
/// After drawing.
inline Wait EndOfFrame() { return {Wait::Until::EndOfFrame}; }
/// Tested once a frame from the next frame on.
inline Wait Until(std::function<bool()> condition) { return {Wait::Until::Condition, 0, std::move(condition)}; }

/// Names a started routine, for stopping it and for waiting until it has ended.
class RoutineHandle
{
public:
    RoutineHandle() = default;

    bool running() const;
    /// Acts at once and takes nested routines along. Code of the routine that runs right now goes on to its next
    /// wait and is then dropped.
    void Stop();

private:
    friend Routines;
    explicit RoutineHandle(std::shared_ptr<detail::RoutineRun> run) : _run(std::move(run)) {}
    std::shared_ptr<detail::RoutineRun> _run;
};

/// Tasks, loads and requests: whatever tells that it has ended.
template <class T>
concept Awaited = requires(const T& operation) {
    { operation.ended() } -> std::same_as<bool>;
};
/// What also tells how it has ended.
template <class T>
concept Answering = Awaited<T> && requires(const T& operation) { operation.answer(); };

/// A function that runs over many frames:
///
///     Routine Door::Opening()
///     {
///         co_await Seconds(0.5f);
///         co_await Swinging();   // a nested routine runs at once and costs no frame of its own
///     }
///
/// Hosted by Component::StartRoutine, it ends with its host. A routine that throws is logged; whoever waited for
/// it goes on.
class [[nodiscard]] Routine
{
public:
    struct promise_type
    {
        detail::RoutineRun* run = nullptr;
        std::coroutine_handle<promise_type> outer;

        // Routines begin and end in every frame: the memory of those that have ended is used again.
        static void* operator new(std::size_t size);
        static void operator delete(void* memory, std::size_t size);

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        auto final_suspend() noexcept
        {
            struct ContinueOuter
            {
                bool await_ready() noexcept { return false; }
                std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> ended) noexcept
                {
                    return ended.promise().End();
                }
                void await_resume() noexcept {}
            };
            return ContinueOuter{};
        }
        void return_void() {}
        void unhandled_exception();

        auto await_transform(Wait wait)
        {
            struct Suspend
            {
                promise_type& promise;
                Wait wait;
                bool await_ready() { return false; }
                void await_suspend(std::coroutine_handle<>) { promise.Suspend(std::move(wait)); }
                void await_resume() {}
            };
            return Suspend{*this, std::move(wait)};
        }
        auto await_transform(Routine nested)
        {
            struct RunNested
            {
                promise_type& promise;
                Routine nested;
                bool await_ready() { return !nested._handle; }
                std::coroutine_handle<> await_suspend(std::coroutine_handle<>)
                {
                    return promise.Begin(nested._handle.promise());
                }
                void await_resume() {}
            };
            return RunNested{*this, std::move(nested)};
        }
        /// Another routine that runs on its own.
        auto await_transform(RoutineHandle other)
        {
            return await_transform(Wait{Wait::Until::Condition, 0, [other] { return !other.running(); }});
        }
        template <Awaited Operation>
        auto await_transform(Operation operation)
        {
            return await_transform(
                Wait{Wait::Until::Condition, 0, [operation = std::move(operation)] { return operation.ended(); }});
        }
        /// Gives the answer; one that is there already costs no frame.
        template <Answering Operation>
        auto await_transform(Operation operation)
        {
            struct Ask
            {
                promise_type& promise;
                Operation operation;
                bool await_ready() { return operation.ended(); }
                void await_suspend(std::coroutine_handle<>)
                {
                    promise.Suspend({Wait::Until::Condition, 0, [this] { return operation.ended(); }});
                }
                auto await_resume() { return operation.answer(); }
            };
            return Ask{*this, std::move(operation)};
        }

    private:
        void Suspend(Wait wait);
        std::coroutine_handle<> Begin(promise_type& nested);
        std::coroutine_handle<> End();
    };

    Routine() = default;
    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine()
    {
        if (_handle)
            _handle.destroy();
    }
    /// False for one that does nothing and costs nothing.
    explicit operator bool() const { return bool(_handle); }

private:
    friend Routines;
    explicit Routine(std::coroutine_handle<promise_type> handle) : _handle(handle) {}
    std::coroutine_handle<promise_type> _handle;
};

/// Runs the routines of a game. Those that are due in the same frame resume in the order of their start.
class Routines
{
public:
    Routines(Clock& clock, Log& log) : _clock(clock), _log(log) {}

    /// Runs up to the first wait inside the call.
    RoutineHandle Start(Component& host, Routine routine);
    /// Ends every routine of the host.
    void StopAll(Component& host);

    // The loop's side.
    void ResumeFrame();
    void ResumeAfterStep();
    void ResumeAfterDrawing();

private:
    friend detail::RoutineRun;
    friend RoutineHandle;
    friend Routine::promise_type;
    using Run = std::shared_ptr<detail::RoutineRun>;

    struct Timed
    {
        double due;
        Run run;
        std::uint64_t wait;
        bool operator<(const Timed& other) const { return due > other.due; }
    };

    void Resume(detail::RoutineRun& run);
    void Stop(detail::RoutineRun& run);
    void End(detail::RoutineRun& run);
    void Enqueue(detail::RoutineRun& run);
    bool IsMet(const detail::RoutineRun& run);
    void ResumeAll(std::vector<Run>& waiting);

    Clock& _clock;
    Log& _log;
    std::uint64_t _started = 0;
    /// Waiting for the next frame or for a condition.
    std::vector<Run> _everyFrame;
    /// Waiting for a time, the earliest on top.
    std::priority_queue<Timed> _timed;
    std::vector<Run> _step;
    std::vector<Run> _endOfFrame;
    std::vector<Run> _resuming;
};

} // namespace platform
