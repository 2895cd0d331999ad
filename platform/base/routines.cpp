/*
 * Runs coroutines on behalf of components and decides when each goes on. Start lists a new run
 * with its host and resumes it at once; whenever it suspends, Enqueue files it by its wait into
 * one of three lists or the queue of times. ResumeFrame, ResumeAfterStep and ResumeAfterDrawing
 * take out what is ready and pass it to ResumeAll. The lists share ownership of the runs, so a
 * stopped one may stay there, marked as ended, until it is skipped. Nothing here is locked.
 */
#include "platform/base/routines.h"

#include "platform/base/clock.h"
#include "platform/base/log.h"
#include "platform/scene/scene.h"

#include <algorithm>
#include <memory_resource>

namespace platform
{
namespace
{

/// Sanitizers tell of the use of an ended routine only when its memory is really freed.
std::pmr::memory_resource& MemoryOfRoutines()
{
#if __has_feature(address_sanitizer)
    return *std::pmr::new_delete_resource();
#else
    // Unsynchronized, so coroutines must not be created or freed on two threads at once.
    static std::pmr::unsynchronized_pool_resource pool;
    return pool;
#endif
}

} // namespace

namespace detail
{

struct RoutineRun : std::enable_shared_from_this<RoutineRun>
{
    Routines* routines = nullptr;
    Component* host = nullptr;
    std::uint64_t order = 0;
    Routine routine;
    /// The innermost nested routine: the one that resumes.
    std::coroutine_handle<Routine::promise_type> innermost;
    Wait wait;
    /// Counts the waits, so that an old entry in the queue of times is recognised.
    std::uint64_t waits = 0;
    // The frame in which the present wait began; ResumeFrame uses it to hold a routine back until
    // a later frame.
    int waitingSince = 0;
    bool running = false;
    bool ended = false;
};

} // namespace detail

using detail::RoutineRun;

bool RoutineHandle::running() const { return _run && !_run->ended; }

void RoutineHandle::Stop()
{
    if (running())
        _run->routines->Stop(*_run);
}

void* Routine::promise_type::operator new(std::size_t size) { return MemoryOfRoutines().allocate(size); }
void Routine::promise_type::operator delete(void* memory, std::size_t size)
{
    MemoryOfRoutines().deallocate(memory, size);
}

void Routine::promise_type::Suspend(Wait next)
{
    run->wait = std::move(next);
    ++run->waits;
}

std::coroutine_handle<> Routine::promise_type::Begin(promise_type& nested)
{
    // The nested routine shares the run, so its waits suspend the whole chain, and `outer`
    // remembers where to return.
    nested.run = run;
    nested.outer = std::coroutine_handle<promise_type>::from_promise(*this);
    run->innermost = std::coroutine_handle<promise_type>::from_promise(nested);
    return run->innermost;
}

std::coroutine_handle<> Routine::promise_type::End()
{
    run->innermost = outer;
    // The outermost routine has nobody to return to; the no-op coroutine gives control back to
    // Resume.
    return outer ? std::coroutine_handle<>(outer) : std::noop_coroutine();
}

// The exception is logged and not thrown on, so neither an outer routine nor Resume sees it; the
// coroutine then reaches its final suspension as after a normal return.
void Routine::promise_type::unhandled_exception() { run->routines->_log.Uncaught(std::current_exception(), "routine"); }

RoutineHandle Routines::Start(Component& host, Routine routine)
{
    if (!host.life().alive() || !host.object().active())
    {
        _log.Warning("a routine was started on " + host.object().name() + ", which is switched off");
        return {};
    }
    auto run = std::make_shared<RoutineRun>();
    run->routines = this;
    run->host = &host;
    run->order = ++_started;
    run->routine = std::move(routine);
    run->innermost = run->routine._handle;
    run->innermost.promise().run = run.get();
    // Must come before Resume: the routine may finish in there, and End then takes it off this
    // list.
    host._routines.push_back(run);
    Resume(*run);
    return RoutineHandle(run);
}

void Routines::Resume(RoutineRun& run)
{
    run.running = true;
    run.innermost.resume();
    run.running = false;
    // `ended` is already set when the routine was stopped during its own run, which Stop leaves
    // for here to finish.
    if (run.ended || run.routine._handle.done())
        End(run);
    else
        Enqueue(run);
}

void Routines::Enqueue(RoutineRun& run)
{
    run.waitingSince = _clock.frame();
    switch (run.wait.until)
    {
    case Wait::Until::NextFrame:
    // Conditions share the list of the next frame, so they are tested once a frame, from the next
    // one on.
    case Wait::Until::Condition: _everyFrame.push_back(run.shared_from_this()); break;
    case Wait::Until::Seconds:
        _timed.push({_clock.exactTime() + double(run.wait.seconds), run.shared_from_this(), run.waits});
        break;
    case Wait::Until::PhysicsStep: _step.push_back(run.shared_from_this()); break;
    case Wait::Until::EndOfFrame: _endOfFrame.push_back(run.shared_from_this()); break;
    }
}

void Routines::Stop(RoutineRun& run)
{
    run.ended = true;
    // A coroutine must not be destroyed while it executes, so a running one is only marked.
    if (!run.running)
        End(run);
}

void Routines::End(RoutineRun& run)
{
    run.ended = true;
    // The locals of a routine may stop other routines when they are freed: take it off the list first.
    const Run kept = run.shared_from_this();
    std::erase(run.host->_routines, kept);
    run.innermost = {};
    // Declared after `kept` and so destroyed before it: what the routine holds is freed while its
    // run still exists.
    const Routine dead = std::move(run.routine);
}

void Routines::StopAll(Component& host)
{
    // A copy, because End erases from the host's list. Ending one run may also stop later ones,
    // hence the check below.
    const std::vector<Run> ofHost = host._routines;
    for (const Run& run : ofHost)
    {
        if (!run->ended)
            Stop(*run);
    }
}

bool Routines::IsMet(const RoutineRun& run)
{
    try
    {
        return run.wait.until != Wait::Until::Condition || run.wait.condition();
    }
    catch (...)
    {
        _log.Uncaught(std::current_exception(), "a routine's condition");
        // A condition that throws counts as not met, so ResumeAll has it tested again in the next
        // frame.
        return false;
    }
}

void Routines::ResumeAll(std::vector<Run>& waiting)
{
    // Start order; the lists are nearly always sorted already.
    const auto byOrder = [](const Run& a, const Run& b) { return a->order < b->order; };
    if (!std::ranges::is_sorted(waiting, byOrder))
        std::ranges::sort(waiting, byOrder);
    // The callers swap the filled list out first, so routines that wait again join another list
    // and do not lengthen this loop.
    for (const Run& run : waiting)
    {
        if (run->ended)
            continue;
        if (!IsMet(*run))
            _everyFrame.push_back(run);
        else
            Resume(*run);
    }
    waiting.clear();
}

void Routines::ResumeFrame()
{
    const int frame = _clock.frame();
    std::swap(_resuming, _everyFrame);
    // Who began to wait in this very frame, in an earlier phase, waits for the next one.
    std::erase_if(_resuming, [&](const Run& run) {
        const bool early = run->waitingSince == frame && !run->ended;
        if (early)
            _everyFrame.push_back(run);
        return early || run->ended;
    });
    // The tolerance lets a time that lies just ahead count as reached, instead of costing another
    // frame.
    const double now = _clock.exactTime() + TimeTolerance;
    while (!_timed.empty() && _timed.top().due <= now)
    {
        // A reference into the queue, so the pop has to follow its last use.
        const Timed& timed = _timed.top();
        if (!timed.run->ended && timed.run->waits == timed.wait)
            (timed.run->waitingSince == frame ? _everyFrame : _resuming).push_back(timed.run);
        _timed.pop();
    }
    ResumeAll(_resuming);
}

void Routines::ResumeAfterStep()
{
    // The list left behind is empty, so a routine that waits for a step again gets the next one,
    // not this one.
    std::swap(_resuming, _step);
    ResumeAll(_resuming);
}

void Routines::ResumeAfterDrawing()
{
    std::swap(_resuming, _endOfFrame);
    ResumeAll(_resuming);
}

} // namespace platform
