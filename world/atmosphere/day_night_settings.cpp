#include "world/atmosphere/day_night_settings.h"

namespace game
{

REFLECT(EnvironmentLight)
{
    FIELDS(EnvironmentLight, color, intensity, shadowsType)
    OPTIONAL_FIELDS(EnvironmentLight, shadowStrength)
}

REFLECT_FIELDS(EnvironmentVolume, exposure, contrast)

REFLECT_FIELDS(SkyboxParameters, dayTime, angle)

REFLECT_FIELDS(EnvironmentParameters, dayPeriod, startPercent, skyboxParameters, mainLight, backLight, environmentLight,
               volume)

REFLECT(DayNightCycleManagerData, Asset)
{
    FIELDS(DayNightCycleManagerData, cycleWorker, dayDuration, transitionSpeed, dayParameters, eveningParameters,
           nightParameters)
}

REFLECT(DayNightCycleBindings)
{
    FIELDS(DayNightCycleBindings, globalVolume, mainLight, backLight, lightDirection)
    type.Field("skies", &DayNightCycleBindings::skies).Optional();
}

} // namespace game
