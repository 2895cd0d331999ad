#pragma once

#include "world/atmosphere/day_night_settings.h"

namespace game
{

struct DayNightTime
{
    int Hours = 0;
    int Minutes = 0;

    bool operator==(const DayNightTime&) const = default;
};

/// Runs the city's day, which begins at 07:00 with every gameplay scene: blends from one period's light to the next
/// one's and tells when a new period has come.
class DayNightCycleHandler
{
public:
    DayNightCycleHandler(Component& host, const DayNightCycleBindings& bindings, const DayNightCycleManagerData& data);
    void Init();
    void Starting() { _cycleWorker.Start(); }
    /// Leaves the light as it is, also in the middle of a blend.
    void Stop() { _cycleWorker.Stop(); }

    DayPeriod GetCurrentDayPeriod() const { return _dayPeriod; }
    /// Degrees.
    float GetLightRotation() const { return _lightRotation; }
    DayNightTime GetCurrentTime() const;
    void InstantTransition(const EnvironmentParameters& parameters);

    /// When its light has come wholly.
    Event<DayPeriod> OnDayPeriodChanged;

private:
    /// What a blend begins with.
    struct Look
    {
        EnvironmentLight mainLight;
        EnvironmentLight backLight;
        AmbientLight ambient;
        ColorAdjustments colors;
        float dayTime;
        float angle;
    };

    Routine InitStartingParameters();
    Routine Cycle();
    Routine Transition(EnvironmentParameters target);
    Look CurrentLook() const;
    /// At 0 all is as at the beginning, at 1 as the period wants it.
    void Blend(const Look& from, const EnvironmentParameters& target, float share);
    void Enter(DayPeriod period);
    double DayFraction() const;

    Component& _host;
    const DayNightCycleBindings& _bindings;
    const DayNightCycleManagerData& _data;
    Worker _cycleWorker;
    /// Game time at which the day began.
    double _startTime = 0;
    std::array<EnvironmentParameters, 3> _orderedParameters;
    /// Of the period that was reached last.
    std::size_t _periodIndex = 2;
    DayPeriod _dayPeriod = DayPeriod::Day;
    float _lightRotation = 0;
    Vector3 _initialAngles;
};

} // namespace game
