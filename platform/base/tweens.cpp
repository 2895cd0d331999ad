/*
 * Moves values over time for callers that keep only a handle. A target method hands Start two
 * callables, one that notes the start value and one that sets the value for a share of the way,
 * and both live in a shared run record. Begin notes the start value once the delay is over; the
 * frame's Advance then turns elapsed time into a cycle count and a place in the leg, bends that by
 * the easing curve and applies it. The status is the common switch: handles, callbacks and newer
 * tweens end a run by changing it, so it is read again after callbacks.
 */
#include "platform/base/tweens.h"

#include "platform/base/clock.h"
#include "platform/base/log.h"
#include "platform/base/shake.h"
#include "platform/scene/scene.h"
#include "platform/sound/audio.h"

#include <algorithm>

namespace platform
{
namespace detail
{

struct TweenRun
{
    // Followed only by a handle whose run is not over. The destructor of Tweens stops the runs
    // still listed, so a handle that outlives it does not reach through this reference.
    Tweens& tweens;
    TweenKind kind;
    std::optional<Life> target;
    TweenSettings settings;
    std::function<void()> begin;
    std::function<void(float)> apply;
    /// On the tween's own clock, the delay included.
    double began = 0;
    // Legs already counted. Advance compares it with the count by the clock to see whether one has
    // ended.
    std::int64_t cycles = 0;
    TweenStatus status = TweenStatus::Delayed;
    bool started = false;

    bool over() const { return status != TweenStatus::Delayed && status != TweenStatus::Running; }
    bool lost() const { return (target && !target->alive()) || (settings.owner && !settings.owner->alive()); }
    // A backward leg reads the curve from its end, so PingPong retraces the same values: 0.25 of
    // the way back gives the curve at 0.75.
    float ShareAt(float leg, bool backwards) const { return Evaluate(settings.ease, backwards ? 1 - leg : leg); }
    /// False when its callback ended the tween.
    bool TellStart()
    {
        // The flag is set before the call, so onStart does not run a second time when it finishes
        // its own tween.
        if (!std::exchange(started, true) && settings.onStart)
            settings.onStart();
        return !over();
    }
    void Show(float share)
    {
        apply(share);
        if (settings.onStep)
            settings.onStep();
    }
};

} // namespace detail

using detail::TweenRun;

namespace
{

constexpr float Overshoot = 1.70158f;

// Any power other than 2 gives the fourth.
float Power(float share, int power) { return power == 2 ? share * share : share * share * share * share; }

// Two mirrored halves that meet at 0.5: with power 2, a share of 0.25 gives 0.125 and 0.75 gives
// 0.875.
float PowerInOut(float share, int power)
{
    return share < 0.5f ? Power(share * 2, power) / 2 : 1 - Power(2 - share * 2, power) / 2;
}

// Runs below zero first and still ends at 1: with an overshoot of 1.70158, a share of 0.5 gives
// about -0.088.
float Back(float share, float overshoot) { return share * share * ((overshoot + 1) * share - overshoot); }

float Bounce(float share)
{
    // The square of Width, so that neighbouring parabolas meet at 1: the second spans half a unit
    // to each side, 0.5 * 0.5 + 0.75.
    constexpr float Steepness = 7.5625f;
    constexpr float Width = 2.75f;
    // Each bounce is a parabola about its middle, in units of the width.
    for (const auto [end, middle, base] : {std::array{1.0f, 0.0f, 0.0f}, std::array{2.0f, 1.5f, 0.75f},
                                           std::array{2.5f, 2.25f, 0.9375f}, std::array{2.75f, 2.625f, 0.984375f}})
    {
        // A share of 0.5 lies at 1.375 widths, in the second parabola, and gives 0.125 * 0.125 +
        // 0.75, about 0.766.
        if (share * Width <= end)
        {
            const float offset = share - middle / Width;
            return Steepness * offset * offset + base;
        }
    }
    return 1;
}

} // namespace

float Evaluate(Ease ease, float share)
{
    // The time tolerance in Advance can make a leg slightly negative; it counts as the start of
    // the curve.
    const float t = Clamp01(share);
    switch (ease)
    {
    case Ease::Linear: return t;
    case Ease::In: return Power(t, 2);
    case Ease::Out: return 1 - Power(1 - t, 2);
    case Ease::InOut: return PowerInOut(t, 2);
    case Ease::InStrong: return Power(t, 4);
    case Ease::OutStrong: return 1 - Power(1 - t, 4);
    case Ease::InOutStrong: return PowerInOut(t, 4);
    case Ease::InBack: return Back(t, Overshoot);
    case Ease::OutBack: return 1 - Back(1 - t, Overshoot);
    case Ease::InOutBack:
        return t < 0.5f ? Back(t * 2, Overshoot * 1.525f) / 2 : 1 - Back(2 - t * 2, Overshoot * 1.525f) / 2;
    case Ease::Spring:
    {
        const float rest = 1 - t;
        return (std::sin(t * Pi * (0.2f + 2.5f * t * t * t)) * std::pow(rest, 2.2f) + t) * (1 + 1.2f * rest);
    }
    case Ease::Bounce: return Bounce(t);
    // Two full swings that die away: an eighth of the way gives 0.875, the end gives 0.
    case Ease::Wobble: return std::sin(t * Pi * 4) * (1 - t);
    }
    return t;
}

TweenStatus Tween::status() const { return _run ? _run->status : TweenStatus::Finished; }

void Tween::Stop()
{
    // A tween that is over keeps the status that tells how it ended.
    if (running())
        _run->status = TweenStatus::Stopped;
}

void Tween::Finish()
{
    if (!running())
        return;
    // Whoever is told of it may drop this handle.
    const std::shared_ptr<TweenRun> run = _run;
    run->tweens.Finish(*run);
}

// Both the begin and the elapsed time are read here, so a run does not mix the two clocks.
double Tweens::now(const TweenRun& run) const
{
    return run.settings.unscaled ? _clock.exactUnscaledTime() : _clock.exactTime();
}

Tween Tweens::Start(TweenKind kind, std::optional<Life> target, TweenSettings settings, std::function<void()> begin,
                    std::function<void(float)> apply)
{
    const float delay = std::max(settings.delay, 0.0f);
    auto run = std::make_shared<TweenRun>(
        TweenRun{*this, kind, std::move(target), std::move(settings), std::move(begin), std::move(apply)});
    // Read through the run, since the settings have been moved into it; that is also why the delay
    // was taken out beforehand.
    run->began = now(*run) + double(delay);
    _runs.push_back(run);
    // Without a delay the start value is read and an older tween replaced at once, but onStart and
    // the first step wait for Advance.
    if (delay == 0)
        Begin(*run);
    return Tween(run);
}

void Tweens::Begin(TweenRun& run)
{
    if (run.kind != TweenKind::Value && run.target)
    {
        for (const Run& other : _runs)
        {
            // Delayed tweens are spared: when their turn comes they cancel this one. World and
            // local positions share a kind, so they replace each other too.
            if (other.get() != &run && other->status == TweenStatus::Running && other->kind == run.kind &&
                other->target && other->target->id() == run.target->id())
                other->status = TweenStatus::Canceled;
        }
    }
    run.status = TweenStatus::Running;
    // Read only now, after the delay, so the tween sets out from where a replaced one has left the
    // target.
    if (run.begin)
        run.begin();
}

void Tweens::Advance()
{
    // Those that callbacks create begin with the next frame's phase.
    const std::size_t count = _runs.size();
    for (std::size_t i = 0; i < count; ++i)
    {
        // A copy of the pointer: a callback may start a tween, and the growing list would leave a
        // reference dangling.
        const Run run = _runs[i];
        try
        {
            if (!run->over())
                Advance(*run);
        }
        catch (...)
        {
            // One failing callback does not hold up the other tweens. Its own tween keeps its
            // status, so one that is still running is tried again next frame.
            _log.Uncaught(std::current_exception(), "tween");
        }
    }
    // Erased after the loop, so that the indices above stay valid.
    if (count > 0)
        std::erase_if(_runs, [](const Run& run) { return run->over(); });
}

void Tweens::Advance(TweenRun& run)
{
    const TweenSettings& settings = run.settings;
    // Checked before any callable runs, because those reach straight into the target.
    if (run.lost())
    {
        run.status = TweenStatus::Canceled;
        return;
    }
    const double elapsed = now(run) - run.began;
    if (run.status == TweenStatus::Delayed)
    {
        // Within the tolerance the delay counts as over, so a rounding error does not cost a whole
        // frame.
        if (elapsed + TimeTolerance < 0)
            return;
        Begin(run);
    }
    if (!run.TellStart())
        return;

    const double duration = double(settings.duration);
    // Whole legs since the beginning: 1.2 seconds at a duration of 0.5 make 2. Without a duration
    // each call ends one cycle, which also avoids the division by zero.
    const auto cycles = duration > 0 ? std::int64_t(std::floor((elapsed + TimeTolerance) / duration)) : run.cycles + 1;
    // Taken before the loop below, which raises run.cycles itself.
    const bool endsCycle = cycles > run.cycles;
    const bool ends = endsCycle && settings.loop == TweenLoop::None;
    // A looping turn builds on the pose it has reached: for each ended cycle the full turn is
    // applied and the start read anew. Two cycles of 90 degrees within one long frame thus move
    // the start by 180.
    for (; run.kind == TweenKind::Turn && settings.loop == TweenLoop::Loop && run.cycles < cycles; ++run.cycles)
    {
        run.apply(run.ShareAt(1, false));
        run.begin();
    }
    run.cycles = cycles;
    const bool backwards = settings.loop == TweenLoop::PingPong && cycles % 2 != 0;
    // What is left of the current leg: 1.2 seconds at 0.5 give 2.4 - 2 = 0.4.
    const float leg = duration > 0 ? float(elapsed / duration - double(cycles)) : 0;
    // At the end the leg has already wrapped round to the start of the next one, so the end of the
    // curve is asked for instead.
    run.Show(ends ? run.ShareAt(1, false) : run.ShareAt(leg, backwards));
    if (run.over())
        return;
    // Set before onComplete, so that Stop or Finish called from there does nothing.
    if (ends)
        run.status = TweenStatus::Finished;
    if (endsCycle && settings.onComplete)
        settings.onComplete();
}

void Tweens::Finish(TweenRun& run)
{
    if (run.lost())
    {
        run.status = TweenStatus::Canceled;
        return;
    }
    // A tween still waiting must read its start value first, as the callable that applies the
    // share blends from it.
    if (run.status == TweenStatus::Delayed)
        Begin(run);
    if (!run.TellStart())
        return;
    // The end of the curve, which for Wobble is the start value. A looping tween ends here too.
    run.Show(run.ShareAt(1, false));
    if (run.over())
        return;
    run.status = TweenStatus::Finished;
    if (run.settings.onComplete)
        run.settings.onComplete();
}

void Tweens::StopAll()
{
    for (const Run& run : _runs)
        Tween(run).Stop();
}

// ---- Targets ------------------------------------------------------------------------------------------------

namespace
{

template <class Value>
Value Blend(const Value& from, const Value& to, float share)
{
    // The curve may lead beyond both ends.
    return from + (to - from) * share;
}

/// Curves that lead beyond the ends stop there.
Quaternion Blend(Quaternion from, Quaternion to, float share) { return Slerp(from, to, share); }

/// Reads the current value when the tween begins, unless one was given.
template <class Value, class Get, class Set>
Tween StartOn(Tweens& tweens, TweenKind kind, const Handle<Object>& target, const Value& to, TweenSettings&& settings,
              const std::optional<Value>& from, Get get, Set set)
{
    if (!target)
        return {};
    // Shared by both callables: the first writes it when the tween begins, the second reads it at
    // every step.
    const auto start = std::make_shared<Value>();
    return tweens.Start(
        kind, target.life(), std::move(settings), [=] { *start = from ? *from : get(*target); },
        [=](float share) { set(*target, Blend(*start, to, share)); });
}

} // namespace

Tween Tweens::Position(const Handle<Object>& target, Vector3 to, TweenSettings settings, std::optional<Vector3> from)
{
    return StartOn(
        *this, TweenKind::Position, target, to, std::move(settings), from,
        [](const Object& object) { return object.position(); },
        [](Object& object, Vector3 position) { object.SetPosition(position); });
}

Tween Tweens::LocalPosition(const Handle<Object>& target, Vector3 to, TweenSettings settings,
                            std::optional<Vector3> from)
{
    return StartOn(
        *this, TweenKind::Position, target, to, std::move(settings), from,
        [](const Object& object) { return object.localPosition(); },
        [](Object& object, Vector3 position) { object.SetLocalPosition(position); });
}

Tween Tweens::LocalRotation(const Handle<Object>& target, Quaternion to, TweenSettings settings,
                            std::optional<Quaternion> from)
{
    return StartOn(
        *this, TweenKind::Rotation, target, to, std::move(settings), from,
        [](const Object& object) { return object.localRotation(); },
        [](Object& object, Quaternion rotation) { object.SetLocalRotation(rotation); });
}

Tween Tweens::LocalEulerAngles(const Handle<Object>& target, Vector3 to, TweenSettings settings,
                               std::optional<Vector3> from)
{
    return StartOn(
        *this, TweenKind::Rotation, target, to, std::move(settings), from,
        [](const Object& object) { return object.localEulerAngles(); },
        [](Object& object, Vector3 degrees) { object.SetLocalEulerAngles(degrees); });
}

Tween Tweens::RotateBy(const Handle<Object>& target, Vector3 degrees, TweenSettings settings, bool aboutWorldAxes)
{
    if (!target)
        return {};
    const auto start = std::make_shared<Quaternion>();
    return Start(
        TweenKind::Turn, target.life(), std::move(settings),
        [=] { *start = Normalized(aboutWorldAxes ? target->rotation() : target->localRotation()); },
        [=](float share) {
            // Built from the angles at each step and not blended between two poses, so turns
            // beyond 180 degrees survive: 360 at a share of 0.5 is 180. On the left of the start
            // pose the turn goes about the world's axes, on the right about the object's own.
            const Quaternion turn = FromEuler(degrees * share);
            if (aboutWorldAxes)
                target->SetRotation(turn * *start);
            else
                target->SetLocalRotation(*start * turn);
        });
}

Tween Tweens::LocalScale(const Handle<Object>& target, Vector3 to, TweenSettings settings, std::optional<Vector3> from)
{
    return StartOn(
        *this, TweenKind::Scale, target, to, std::move(settings), from,
        [](const Object& object) { return object.localScale(); },
        [](Object& object, Vector3 scale) { object.SetLocalScale(scale); });
}

Tween Tweens::Shake(const Handle<Object>& target, Vector3 strength, TweenSettings settings,
                    std::optional<Vector3> about)
{
    if (!target)
        return {};
    const auto start = std::make_shared<Vector3>();
    return Start(
        TweenKind::Shake, target.life(), std::move(settings), [=] { *start = about.value_or(target->localPosition()); },
        [=](float share) { target->SetLocalPosition(*start + Scale(strength, ShakeAt(share))); });
}

Tween Tweens::Volume(const Handle<AudioSource>& source, float to, TweenSettings settings)
{
    if (!source)
        return {};
    const auto start = std::make_shared<float>();
    // A curve such as InBack leads below the start, so the volume is held at zero or above.
    return Start(
        TweenKind::Value, source.life(), std::move(settings), [=] { *start = source->volume; },
        [=](float share) { source->volume = std::max(Blend(*start, to, share), 0.0f); });
}

Tween Tweens::Value(float from, float to, TweenSettings settings, std::function<void(float)> step)
{
    return Start(TweenKind::Value, std::nullopt, std::move(settings), {},
                 [=, step = std::move(step)](float share) { step(Blend(from, to, share)); });
}

Tween Tweens::Value(int from, int to, TweenSettings settings, std::function<void(int)> step)
{
    return Start(TweenKind::Value, std::nullopt, std::move(settings), {}, [=, step = std::move(step)](float share) {
        // In double, because the difference of two ints may overflow int and float cannot hold
        // every large one.
        step(ToInt(double(from) + (double(to) - double(from)) * double(share)));
    });
}

Tween Tweens::Value(Color from, Color to, TweenSettings settings, std::function<void(Color)> step)
{
    return Start(TweenKind::Value, std::nullopt, std::move(settings), {},
                 [=, step = std::move(step)](float share) { step(Lerp(from, to, share)); });
}

Tween Tweens::Timer(TweenSettings settings)
{
    // The callable does nothing but must be there, since Show calls it unasked; the callbacks in
    // the settings are the point.
    return Start(TweenKind::Value, std::nullopt, std::move(settings), {}, [](float) {});
}

} // namespace platform
