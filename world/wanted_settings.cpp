/*
 * Sets the default wanted numbers and registers the settings types for reflection. The rules and
 * scores start empty, so they have to be filled from elsewhere.
 */
#include "world/wanted_settings.h"

namespace game
{

// The base struct defaults to zeros, so every one of its numbers gets its working value here. Each
// minimum lies below its maximum, such as 5.2 and 6.7 for the standard run.
WantedSettings::WantedSettings()
    : WantedNumbers{.wantedForceKillsCount = 3,
                    .wantedChance = 0.8f,
                    .vanishStartDelayTime = 10,
                    .arrestStartDelayTime = 10,
                    .minStartingRunSpeed = 7.5f,
                    .maxStartingRunSpeed = 8,
                    .minStandardRunSpeed = 5.2f,
                    .maxStandardRunSpeed = 6.7f,
                    .minDecreasingRunSpeedDistance = 5,
                    .maxDecreasingRunSpeedDistance = 8}
{
}

// Shared by the two reflections below, which keeps them listing the same numbers.
#define WANTED_NUMBERS                                                                                                 \
    wantedForceKillsCount, wantedChance, vanishStartDelayTime, arrestStartDelayTime, minStartingRunSpeed,              \
        maxStartingRunSpeed, minStandardRunSpeed, maxStandardRunSpeed, minDecreasingRunSpeedDistance,                  \
        maxDecreasingRunSpeedDistance

REFLECT_FIELDS(WantedResource, units, secondaryUnits, count)
REFLECT_FIELDS(WantedRuleNumbers, expireTime, score, totalScore, vanishDistance, vanishTime, pursuitRadius,
               arrestDistance, arrestTime, dynamicRespawnTime, vanishMinReward, vanishMaxReward)
REFLECT(WantedRule, WantedRuleNumbers) { FIELDS(WantedRule, npcList, vehiclesList) }
// WantedSettings names only Asset as its reflected base, so it repeats these inherited numbers
// through the macro.
REFLECT_FIELDS(WantedNumbers, WANTED_NUMBERS)
REFLECT(WantedSettings, Asset) { FIELDS(WantedSettings, WANTED_NUMBERS, rules, scores) }
REFLECT(WantedManagerData, Asset) { FIELDS(WantedManagerData, settings) }

} // namespace game
