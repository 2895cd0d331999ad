#include "missions/chain/mission_data.h"

namespace game
{

TargetOptions MarkerSettings::ToOptions() const
{
    return {.MarkerType = markerType,
            .Radius = searchingRadius,
            .ErrorPercent = searchingErrorPercent,
            .AutoHide = hidePositionMarkerCloseup};
}

REFLECT_FIELDS(MissionReward, amount)
REFLECT_FIELDS(ZoneData, id, radius)
REFLECT_FIELDS(BotSpawnSettings, npc, placeId, health, behavior, confidence, wanderType, waypointType)
REFLECT_FIELDS(VehicleSpawnSettings, vehicle, placeId)
REFLECT_FIELDS(VehicleStealSettings, vehicle, parkingPlace)
REFLECT_FIELDS(MarkerSettings, markerType, hidePositionMarkerCloseup, searchingRadius, searchingErrorPercent)

REFLECT(AbstractMission, Asset)
{
    FIELDS(AbstractMission, id, title, isSilent, closingMission, reward, useMarkers, hideCloseupMarkers, targets, zones,
           objects, guards, inventoryToRemove, inventoryToAdd, failOnArrest, failOnDeath)
    FIELDS(AbstractMission, limitedByTimer, timerAutostart, timerTime, character, useFastTraveling,
           fastTravelingSpawnDistance, fastTravelingErrorDistance)
    type.Field("meetingPointId", &AbstractMission::meetingPointId).Optional();
    type.Field("fastTravelingDestinationPointId", &AbstractMission::fastTravelingDestinationPointId).Optional();
}

} // namespace game
