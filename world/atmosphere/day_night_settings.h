#pragma once

#include "core/names.h"
#include "core/time/worker.h"
#include "platform/picture/light.h"
#include "platform/picture/postprocess.h"

#include <array>

namespace game
{

ENUMERATION(DayPeriod, Day, Evening, Night)

struct EnvironmentLight
{
    REFLECTED(EnvironmentLight)
    Color color;
    float intensity = 1;
    float shadowStrength = 0;
    LightShadows shadowsType = LightShadows::None;
};

struct EnvironmentVolume
{
    REFLECTED(EnvironmentVolume)
    /// In stops.
    float exposure = 0;
    /// Percent.
    float contrast = 0;
};

struct SkyboxParameters
{
    REFLECTED(SkyboxParameters)
    /// The sky's time of day.
    float dayTime = 0;
    /// Degrees of the sun above the horizon. The sun always turns on the same way, so those of the three periods must
    /// lie within one turn: below 0 it shines from under the ground.
    float angle = 0;
};

/// How one period looks.
struct EnvironmentParameters
{
    REFLECTED(EnvironmentParameters)
    DayPeriod dayPeriod = DayPeriod::Day;
    /// The share of the day at which it begins.
    float startPercent = 0;
    SkyboxParameters skyboxParameters;
    EnvironmentLight mainLight;
    EnvironmentLight backLight;
    /// Light from all around: colour and intensity.
    EnvironmentLight environmentLight;
    EnvironmentVolume volume;
};

class DayNightCycleManagerData : public Asset
{
    REFLECTED(DayNightCycleManagerData)
public:
    WorkerSettings* cycleWorker = nullptr;
    /// Seconds of game time.
    float dayDuration = 1440;
    /// Seconds from one period's look to the next one's.
    float transitionSpeed = 20;
    EnvironmentParameters dayParameters;
    EnvironmentParameters eveningParameters;
    EnvironmentParameters nightParameters;

    /// The latest of the day first: night, evening, day.
    std::array<EnvironmentParameters, 3> GetOrderedParameters() const
    {
        return {nightParameters, eveningParameters, dayParameters};
    }
};

/// What the day changes in the scene.
struct DayNightCycleBindings
{
    REFLECTED(DayNightCycleBindings)
    Handle<Volume> globalVolume;
    Handle<Light> mainLight;
    Handle<Light> backLight;
    /// May be missing.
    Handle<Sky> skies;
    /// Points the sun.
    Handle<Object> lightDirection;
};

} // namespace game
