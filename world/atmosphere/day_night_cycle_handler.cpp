#include "world/atmosphere/day_night_cycle_handler.h"

#include "platform/game.h"
#include "platform/picture/render.h"

namespace game
{
namespace
{

constexpr double TimeDayStart = 25200;
constexpr double TimeFullDay = 86400;
constexpr int SecondsInHour = 3600;
constexpr int SecondsInMinute = 60;

EnvironmentLight LookOf(const Light& light)
{
    return {light.color, light.intensity, light.shadowStrength, light.shadows};
}

void Blend(Light& light, const EnvironmentLight& from, const EnvironmentLight& to, float share)
{
    light.color = Lerp(from.color, to.color, share);
    light.intensity = Lerp(from.intensity, to.intensity, share);
    light.shadowStrength = Lerp(from.shadowStrength, to.shadowStrength, share);
    if (light.shadowStrength <= 0)
        light.shadows = LightShadows::None;
    else if (light.shadows == LightShadows::None)
        light.shadows = to.shadowsType;
}

} // namespace

DayNightCycleHandler::DayNightCycleHandler(Component& host, const DayNightCycleBindings& bindings,
                                           const DayNightCycleManagerData& data)
    : _host(host), _bindings(bindings), _data(data), _cycleWorker(host, *data.cycleWorker)
{
}

void DayNightCycleHandler::Init()
{
    _cycleWorker.SetStartedCallback([this] { return InitStartingParameters(); });
    _cycleWorker.SetProcessCallback([this] { return Cycle(); });
    _initialAngles = _bindings.lightDirection->eulerAngles();
}

Routine DayNightCycleHandler::InitStartingParameters()
{
    _orderedParameters = _data.GetOrderedParameters();
    _startTime = _host.game().clock().exactTime();
    _periodIndex = _orderedParameters.size() - 1;
    const EnvironmentParameters& day = _orderedParameters.back();
    _lightRotation = day.skyboxParameters.angle;
    InstantTransition(day);
    co_return;
}

double DayNightCycleHandler::DayFraction() const
{
    return (_host.game().clock().exactTime() - _startTime) / double(_data.dayDuration);
}

Routine DayNightCycleHandler::Cycle()
{
    if (DayFraction() >= 1)
        _startTime = _host.game().clock().exactTime();
    const double fraction = DayFraction();
    for (std::size_t i = 0; i < _orderedParameters.size(); ++i)
    {
        if (double(_orderedParameters[i].startPercent) > fraction)
            continue;
        if (i == _periodIndex)
            co_return;
        // Within the worker's step, so that stopping it also ends the blend.
        co_await Transition(_orderedParameters[i]);
        _periodIndex = i;
        co_return;
    }
}

Routine DayNightCycleHandler::Transition(EnvironmentParameters target)
{
    const Look from = CurrentLook();
    float remaining = _data.transitionSpeed;
    do
    {
        co_await NextFrame();
        remaining -= _host.game().clock().frameTime();
        Blend(from, target, remaining > 0 ? 1 - remaining / _data.transitionSpeed : 1);
    } while (remaining > 0);
    Enter(target.dayPeriod);
}

void DayNightCycleHandler::InstantTransition(const EnvironmentParameters& parameters)
{
    Blend(CurrentLook(), parameters, 1);
    Enter(parameters.dayPeriod);
}

DayNightCycleHandler::Look DayNightCycleHandler::CurrentLook() const
{
    return {LookOf(*_bindings.mainLight),
            LookOf(*_bindings.backLight),
            _host.game().rendering().ambient,
            _bindings.globalVolume->colorAdjustments,
            _bindings.skies ? _bindings.skies->timeOfDay : 0,
            _lightRotation};
}

void DayNightCycleHandler::Blend(const Look& from, const EnvironmentParameters& target, float share)
{
    game::Blend(*_bindings.mainLight, from.mainLight, target.mainLight, share);
    game::Blend(*_bindings.backLight, from.backLight, target.backLight, share);
    _host.game().rendering().ambient = {Lerp(from.ambient.color, target.environmentLight.color, share),
                                        Lerp(from.ambient.intensity, target.environmentLight.intensity, share)};
    _bindings.globalVolume->colorAdjustments = {Lerp(from.colors.postExposure, target.volume.exposure, share),
                                                Lerp(from.colors.contrast, target.volume.contrast, share)};

    // The sun turns on the same way, whichever of the two angles is greater.
    const float turn = target.skyboxParameters.angle - from.angle;
    _lightRotation = from.angle + turn * share;
    _bindings.lightDirection->SetEulerAngles({from.angle - std::abs(turn) * share, _initialAngles.y, _initialAngles.z});
    if (Sky* const sky = _bindings.skies.get())
    {
        sky->timeOfDay = Lerp(from.dayTime, target.skyboxParameters.dayTime, share);
        sky->Refresh();
    }
}

void DayNightCycleHandler::Enter(DayPeriod period)
{
    _dayPeriod = period;
    OnDayPeriodChanged.Raise(period);
}

DayNightTime DayNightCycleHandler::GetCurrentTime() const
{
    const double fraction = std::clamp(DayFraction(), 0.0, 1.0);
    const int seconds = int(std::fmod(fraction * TimeFullDay + TimeDayStart, TimeFullDay));
    return {seconds / SecondsInHour, seconds % SecondsInHour / SecondsInMinute};
}

} // namespace game
