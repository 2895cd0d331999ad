/*
 * Ties the story's data classes to their reflected fields and checks the mission ids once the data
 * is loaded.
 */
#include "missions/chain/missions_service_data.h"

#include "core/helpers/twins.h"
#include "platform/game.h"

namespace game
{

REFLECT_FIELDS(MissionLifeTimeAction, mission, items, type, order)
REFLECT(MissionsLifetimeActionsData, Asset) { FIELDS(MissionsLifetimeActionsData, actions) }

REFLECT(MissionCharacterData, Asset) { FIELDS(MissionCharacterData, id, npc, actor, voice) }

void MissionsServiceData::WhenLoaded(Game& game)
{
    // Ids have to be unique, since lifetime actions find their mission by id: two missions that
    // shared one would each set off the other's changes in the city.
    ReportTwins(game.log(), game.assets().All<AbstractMission>(), &AbstractMission::id);
}

REFLECT(MissionsServiceData, Asset)
{
    // The three lists together name every field of the class, so a field added to the header
    // belongs in one of them too.
    FIELDS(MissionsServiceData, missionWorker, characters, dialogueSignTemplate, questionSignTemplate,
           skullSignTemplate, explosionSignTemplate, killerSignTemplate, checkpointTemplate, trackCheckpointTemplate,
           headOffset, headEnemyOffset, vehicleBodyOffset)
    FIELDS(MissionsServiceData, dialogueDistance, dialogueAngle, noticeDistance, voiceFadeDuration, voiceVolume,
           startupMissionDelay, readyMissionDelay, missionWithRewardCompleteDelay, parkingDistance,
           enemiesReleaseSettings, vehiclesReleaseSettings)
    FIELDS(MissionsServiceData, countCheckpointsOnTrack, checkpointNavigationDistance, enemiesAlertDistance,
           characterBoardingDistance, minPlayerBackDistance, minPlayerFrontDistance, minTeleportDistance,
           missionsActions, missions)
}

} // namespace game
