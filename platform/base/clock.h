#pragma once

#include <cstdint>
#include <optional>

namespace platform
{

/// A duration counts as over when less than this is missing, so that summed frame times meet it (seconds).
inline constexpr double TimeTolerance = 0.0001;

/// A calendar date and time of day, in whatever zone the caller means.
struct DateTime
{
    int year = 1970;
    int month = 1;
    int day = 1;
    int hour = 0;
    int minute = 0;
    int second = 0;

    auto operator<=>(const DateTime&) const = default;
};

/// The one clock of a game; nothing reads the system's time past it. All times are in seconds.
///
/// Game time runs at the time scale and feeds the game's logic; unscaled time always runs. Both are constant
/// within a frame. The wall clock may jump and owes nothing to them.
class Clock
{
public:
    float time() const { return float(_time); }
    float unscaledTime() const { return float(_unscaledTime); }
    /// Game time since the last frame; inside a physics step its length.
    float frameTime() const { return _inStep ? _stepLength : float(_frameTime); }
    float unscaledFrameTime() const { return float(_unscaledFrameTime); }
    double exactTime() const { return _time; }
    double exactUnscaledTime() const { return _unscaledTime; }
    int frame() const { return _frame; }

    float timeScale() const { return _timeScale; }
    /// Reads back at once and acts from the next frame on.
    void SetTimeScale(float scale) { _timeScale = scale; }

    float stepLength() const { return _stepLength; }
    void SetStepLength(float seconds) { _stepLength = seconds; }

    /// Frames a second that the program aims at.
    int targetFrameRate() const { return _targetFrameRate; }
    void SetTargetFrameRate(int rate) { _targetFrameRate = rate; }

    /// Seconds since 1970 in UTC.
    std::int64_t unixTime() const;
    DateTime localTime() const { return ToLocal(unixTime()); }
    /// Unix time of the midnight that began the local day.
    std::int64_t localMidnight() const;
    static DateTime ToLocal(std::int64_t unixTime);
    static DateTime ToUtc(std::int64_t unixTime);
    static std::int64_t FromLocal(const DateTime& local);
    static std::int64_t FromUtc(const DateTime& utc);
    /// From now on the wall clock starts at this value and moves with unscaled time.
    void SetUnixTime(std::int64_t unixTime);

    /// The loop's side: a new frame, `seconds` of real time after the last, of which game time takes at most `longest`.
    void BeginFrame(double seconds, double longest);
    /// The loop's side: true while a physics step is under way.
    void SetInStep(bool inStep) { _inStep = inStep; }

private:
    double _time = 0;
    double _unscaledTime = 0;
    double _frameTime = 0;
    double _unscaledFrameTime = 0;
    float _timeScale = 1;
    float _stepLength = 1.0f / 60;
    int _targetFrameRate = 60;
    int _frame = 0;
    bool _inStep = false;
    /// Set when tests own the wall clock: its value at unscaled time 0.
    std::optional<double> _unixTimeAtStart;
};

} // namespace platform
