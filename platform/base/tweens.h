#pragma once

#include "platform/base/handle.h"
#include "platform/base/math.h"
#include "platform/data/reflection.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace platform
{

class AudioSource;
class Clock;
class Log;
class Object;

/// Curves over 0..1. Spring and bounce end at 1; wobble starts and ends at 0.
ENUMERATION(Ease, InOut, Linear, In, Out, InStrong, OutStrong, InOutStrong, InBack, OutBack, InOutBack, Spring, Bounce,
            Wobble)
float Evaluate(Ease ease, float share);

ENUMERATION(TweenLoop, None, Loop, PingPong)

ENUMERATION(TweenStatus, Delayed, Running, Finished, Stopped, Canceled)

struct TweenSettings
{
    float duration = 1;
    float delay = 0;
    Ease ease = Ease::InOut;
    TweenLoop loop = TweenLoop::None;
    /// Goes on while the game's time stands still.
    bool unscaled = false;
    /// Ends in silence with this owner, beside its target.
    std::optional<Life> owner;
    std::function<void()> onStart;
    std::function<void()> onStep;
    /// At the end of every cycle, one leg for PingPong, at most once a frame.
    std::function<void()> onComplete;
};

namespace detail
{
struct TweenRun;
}

/// Names a tween that was started.
class Tween
{
public:
    Tween() = default;
    explicit Tween(std::shared_ptr<detail::TweenRun> run) : _run(std::move(run)) {}

    /// Finished for a tween that never was.
    TweenStatus status() const;
    bool running() const { return status() == TweenStatus::Running || status() == TweenStatus::Delayed; }
    /// Leaves the value where it stands and runs no callback.
    void Stop();
    /// Jumps to the end value and completes inside this call.
    void Finish();

private:
    std::shared_ptr<detail::TweenRun> _run;
};

/// What a tween moves. The newest tween of a kind on a target replaces the older one when it begins; values and
/// volumes all go on.
enum class TweenKind
{
    Value,
    Position,
    Rotation,
    /// By an amount: goes on from the pose that a looping one has reached.
    Turn,
    Scale,
    Shake,
    Color,
    AnchoredPosition,
    Alpha,
};

/// Moves values over time. Callbacks run in the tween phase, or inside Tween::Finish, never inside the creating call.
/// Tweens go on while their target is switched off and end in silence when it is destroyed.
class Tweens
{
public:
    Tweens(Clock& clock, Log& log) : _clock(clock), _log(log) {}
    ~Tweens() { StopAll(); }

    Tween Position(const Handle<Object>& target, Vector3 to, TweenSettings settings,
                   std::optional<Vector3> from = std::nullopt);
    Tween LocalPosition(const Handle<Object>& target, Vector3 to, TweenSettings settings,
                        std::optional<Vector3> from = std::nullopt);
    /// The shorter way.
    Tween LocalRotation(const Handle<Object>& target, Quaternion to, TweenSettings settings,
                        std::optional<Quaternion> from = std::nullopt);
    /// Degree by degree, so that 360 is a full turn.
    Tween LocalEulerAngles(const Handle<Object>& target, Vector3 to, TweenSettings settings,
                           std::optional<Vector3> from = std::nullopt);
    /// About the object's own axes, which follow its parent, or about the world's.
    Tween RotateBy(const Handle<Object>& target, Vector3 degrees, TweenSettings settings, bool aboutWorldAxes = false);
    Tween LocalScale(const Handle<Object>& target, Vector3 to, TweenSettings settings,
                     std::optional<Vector3> from = std::nullopt);
    /// Swings the local position by up to `strength` along each axis about a place, and ends there: without one where
    /// it began.
    Tween Shake(const Handle<Object>& target, Vector3 strength, TweenSettings settings,
                std::optional<Vector3> about = std::nullopt);
    /// From what it is when the tween begins. Several on one source all go on; the newest is heard.
    Tween Volume(const Handle<AudioSource>& source, float to, TweenSettings settings);

    Tween Value(float from, float to, TweenSettings settings, std::function<void(float)> step);
    /// Cut toward zero.
    Tween Value(int from, int to, TweenSettings settings, std::function<void(int)> step);
    Tween Value(Color from, Color to, TweenSettings settings, std::function<void(Color)> step);
    Tween Timer(TweenSettings settings);

    /// For other kinds of target: `begin` reads the current value, `apply` sets it for a share that the curve may
    /// lead outside 0..1.
    Tween Start(TweenKind kind, std::optional<Life> target, TweenSettings settings, std::function<void()> begin,
                std::function<void(float)> apply);

    void StopAll();

    /// The loop's side.
    void Advance();

private:
    friend Tween;
    using Run = std::shared_ptr<detail::TweenRun>;

    double now(const detail::TweenRun& run) const;
    void Begin(detail::TweenRun& run);
    void Advance(detail::TweenRun& run);
    void Finish(detail::TweenRun& run);

    Clock& _clock;
    Log& _log;
    std::vector<Run> _runs;
};

} // namespace platform
