#pragma once

#include "core/saving/world_id.h"
#include "core/word_ids.h"
#include "flow/inventory/items.h"
#include "missions/chain/mission.h"
#include "platform/people/npc.h"
#include "world/units/unit_settings.h"

#include <string>
#include <vector>

namespace game
{

/// The people of the story.
ENUMERATION(MissionCharacterId, None = -1, Trainer, Friend)

/// An area in which the player has to search.
struct ZoneData
{
    REFLECTED(ZoneData)
    /// Its middle.
    WorldId* id = nullptr;
    /// Metres.
    float radius = 0;
};

/// A guard or an enemy.
struct BotSpawnSettings
{
    REFLECTED(BotSpawnSettings)
    UnitSettings* npc = nullptr;
    WorldId* placeId = nullptr;
    int health = 200;
    NpcBehaviour behavior = NpcBehaviour::Cautious;
    NpcConfidence confidence = NpcConfidence::Brave;
    WanderType wanderType = WanderType::Stationary;
    WaypointsType waypointType = WaypointsType::Loop;
};

struct VehicleSpawnSettings
{
    REFLECTED(VehicleSpawnSettings)
    UnitSettings* vehicle = nullptr;
    WorldId* placeId = nullptr;
};

struct VehicleStealSettings
{
    REFLECTED(VehicleStealSettings)
    VehicleSpawnSettings vehicle;
    /// Where it has to be brought.
    WorldId* parkingPlace = nullptr;
};

/// How the map shows a target of a mission's own.
struct MarkerSettings
{
    REFLECTED(MarkerSettings)
    MapMarkerType markerType = MapMarkerType::Target;
    /// It leaves while the player is near.
    bool hidePositionMarkerCloseup = false;
    /// Metres.
    float searchingRadius = 5;
    /// How far the circle may lie off the true place, as a share of the radius.
    float searchingErrorPercent = 0;

    TargetOptions ToOptions() const;
};

/// A mission as its author wrote it. Each run of it is a `Missions::AbstractMission`; each kind adds fields of its own.
class AbstractMission : public Asset
{
    REFLECTED(AbstractMission)
public:
    /// Unique, also among the parts of other missions: reports, enemies and finished talks are known by it.
    std::string id;
    WordIDs title = NoText;
    /// Not announced, and closes without its reward.
    bool isSilent = false;
    /// Ends a chapter: its reward is shown before it is complete.
    bool closingMission = false;
    MissionReward reward;
    /// Targets have an icon on the map.
    bool useMarkers = false;
    /// Which leaves while the player is near.
    bool hideCloseupMarkers = false;
    std::vector<WorldId*> targets;
    std::vector<ZoneData> zones;
    /// Places that are switched on while it runs.
    std::vector<WorldId*> objects;
    /// Come when it starts, and are sent away at its end.
    std::vector<BotSpawnSettings> guards;
    /// Taken from the player at the start.
    std::vector<ItemObject*> inventoryToRemove;
    /// The player has at least so many when it is complete.
    std::vector<ItemCollection> inventoryToAdd;
    bool failOnArrest = false;
    bool failOnDeath = false;
    /// Fails when its countdown is over.
    bool limitedByTimer = false;
    /// Otherwise the kind says when it begins.
    bool timerAutostart = false;
    /// Seconds.
    float timerTime = 0;
    /// Who plays in it, and where he waits.
    MissionCharacterId character = MissionCharacterId::None;
    WorldId* meetingPointId = nullptr;
    /// He takes the player there, or as near as so many metres.
    bool useFastTraveling = false;
    WorldId* fastTravelingDestinationPointId = nullptr;
    float fastTravelingSpawnDistance = 15;
    /// How far from there the pavement may be.
    float fastTravelingErrorDistance = 10;
};

} // namespace game
