/*
 * Describes the fields of mission data for reflection and turns marker settings into options for a
 * target list.
 */
#include "missions/chain/mission_data.h"

namespace game
{

TargetOptions MarkerSettings::ToOptions() const
{
    // Options that are not named here keep the defaults of TargetOptions.
    return {.MarkerType = markerType,
            .Radius = searchingRadius,
            .ErrorPercent = searchingErrorPercent,
            .AutoHide = hidePositionMarkerCloseup};
}

REFLECT_FIELDS(MissionReward, amount)
REFLECT_FIELDS(ZoneData, id, radius)
REFLECT(BotSpawnSettings)
{
    // Both are null by default and have to be named; the optional ones have usable defaults, such
    // as a health of 200.
    FIELDS(BotSpawnSettings, npc, placeId)
    OPTIONAL_FIELDS(BotSpawnSettings, health, behavior, confidence, wanderType, waypointType)
}
// MissionVehiclesController dereferences both without a check.
REFLECT_FIELDS(VehicleSpawnSettings, vehicle, placeId)
REFLECT_FIELDS(VehicleStealSettings, vehicle, parkingPlace)
REFLECT(MarkerSettings)
{
    OPTIONAL_FIELDS(MarkerSettings, markerType, hidePositionMarkerCloseup, searchingRadius, searchingErrorPercent)
}

REFLECT(AbstractMission, Asset)
{
    // Required, since a run names its target list and its group of guards by it: two missions with
    // one id would share their guards.
    FIELDS(AbstractMission, id)
    // Each mission has its few.
    OPTIONAL_FIELDS(AbstractMission, title, isSilent, closingMission, reward, useMarkers, hideCloseupMarkers, targets,
                    zones, objects, guards, inventoryToRemove, inventoryToAdd, failOnArrest, failOnDeath)
    OPTIONAL_FIELDS(AbstractMission, limitedByTimer, timerAutostart, timerTime, character, meetingPointId,
                    useFastTraveling, fastTravelingDestinationPointId, fastTravelingSpawnDistance,
                    fastTravelingErrorDistance)
}

} // namespace game
