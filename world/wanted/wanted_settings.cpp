/*
 * Supplies the default wanted numbers, the lookup of a rule by level and the random choice of a
 * unit from a resource. It also registers the settings types for reflection. WantedRules uses
 * GetRule when the remote configuration has no rules, and shares DefaultRule for levels beyond its
 * own list.
 */
#include "world/wanted/wanted_settings.h"

#include "core/time/worker.h"
#include "platform/base/random.h"
#include "vehicles/ai/driver_settings.h"
#include "vehicles/vehicles_catalog.h"
#include "world/units/characters_catalog.h"

namespace game
{
namespace
{

// The empty check comes first because there is no valid index to draw from an empty list. Callers
// must therefore expect null, for instance when none of a remote resource's names were found.
UnitSettings* Any(const std::vector<UnitSettings*>& units, Random& random)
{
    return units.empty() ? nullptr : units[std::size_t(random.Index(int(units.size())))];
}

} // namespace

// Fields not named here keep their zero defaults and both resource lists stay empty. That is why
// this rule brings no police and no reward, and has a pursuit radius of 0.
const WantedRule WantedSettings::DefaultRule{WantedRuleNumbers{
    .expireTime = 5, .score = 1, .vanishDistance = 30, .vanishTime = 10, .arrestDistance = 5, .arrestTime = 10}};

UnitSettings* WantedResource::GetUnit(Random& random) const { return Any(units, random); }
UnitSettings* WantedResource::GetSecondaryUnit(Random& random) const { return Any(secondaryUnits, random); }

// The list index is the level: with three rules, levels 0 to 2 get their own and level 3 gets
// DefaultRule, as does every level when the list is empty. The level must not be negative, since
// only the upper bound is checked. The reference points into the list, so changing the rules can
// invalidate it.
const WantedRule& WantedSettings::GetRule(int level) const
{
    return level < int(rules.size()) ? rules[std::size_t(level)] : DefaultRule;
}

// WantedNumbers itself defaults to zeros, so the working values are set here. The starting speeds,
// 7.5 to 8, lie wholly above the standard ones, 5.2 to 6.7.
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

// One list serves both WantedNumbers and WantedSettings, so a number added to the struct has to be
// added here to be reflected in either.
#define WANTED_NUMBERS                                                                                                 \
    wantedForceKillsCount, wantedChance, vanishStartDelayTime, arrestStartDelayTime, minStartingRunSpeed,              \
        maxStartingRunSpeed, minStandardRunSpeed, maxStandardRunSpeed, minDecreasingRunSpeedDistance,                  \
        maxDecreasingRunSpeedDistance

REFLECT_FIELDS(WantedResource, units, secondaryUnits, count)
REFLECT_FIELDS(WantedRuleNumbers, expireTime, score, totalScore, vanishDistance, vanishTime, pursuitRadius,
               arrestDistance, arrestTime, dynamicRespawnTime, vanishMinReward, vanishMaxReward)
REFLECT(WantedRule, WantedRuleNumbers) { FIELDS(WantedRule, npcList, vehiclesList) }
// WantedRemoteConfig names this type as its reflected base, so the remote form gets the same
// numbers.
REFLECT_FIELDS(WantedNumbers, WANTED_NUMBERS)
REFLECT(WantedSettings, Asset)
{
    // The reflected base is Asset alone, so the inherited numbers are listed among the class's own
    // fields; without them they would be missing from its reflection.
    FIELDS(WantedSettings, WANTED_NUMBERS, backgroundWorker, ridersLifeCycleWorker, wantedLifeCycleWorker, characters,
           vehicles, rules, scores, levelUpdateDelay, resourcesUpdateRate, unitsUpdateRate, updateDistancesRate,
           minSpawnDistance, maxSpawnDistance, frontSpawnOffset, maxSpawnRetries, defaultFov, driverFov,
           maxHumanSpawnDistanceError)
    FIELDS(WantedSettings, frontDeadDistanceClear, backDeadDistanceClear, minDeadDuration, reserveRestoreDistance,
           frontDirtyDistance, backDirtyDistance, minDirtyDuration, minDynamicRespawnDistance, maxHeightDistance)
    FIELDS(WantedSettings, minVehicleSpawnDistance, maxVehicleSpawnDistance, frontVehicleSpawnOffset, driverSettings,
           wanderDriverSettings, maxVehicleSpawnDistanceError, vehicleHalfRoadWidth, vehicleMaxWaypointDeviation,
           vehicleWaypointDeviationChance, vehicleRepathRate, vehicleTargetPositionDeviation,
           vehicleTargetPositionDeviationChance, vehicleLifeTimeBeforeChasing, vehicleMinDistanceBeforeChasing,
           vehicleMinPredictionTime, vehicleMaxPredictionTime)
    FIELDS(WantedSettings, vehicleLeftChance, vehicleLeftPlayerWalkDuration, vehicleLeftMaxPlayerDistance,
           vehicleLeftLifeTime, vehicleLeftFeatureChance, vehicleMinWanderDistance, vehicleMaxWanderDistance,
           vehicleMinWanderErrorPercent, vehicleWanderRoadDistance, vehicleMaxSamplePathError, vehiclePursuitFactor)
}
REFLECT(WantedManagerData, Asset) { FIELDS(WantedManagerData, settings) }

} // namespace game
