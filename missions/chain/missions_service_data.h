#pragma once

#include "core/time/worker.h"
#include "missions/cast/track_checkpoint_binding.h"
#include "missions/chain/mission_data.h"
#include "platform/effects/particles.h"
#include "platform/sound/audio.h"
#include "player/figures/follower.h"
#include "world/units/releaser.h"

#include <vector>

namespace game
{

ENUMERATION(MissionLifetimeActionType, Show, Hide)
/// Before and after count for the missions that lie behind the player too; during also for the one that begins.
ENUMERATION(MissionLifetimeActionOrder, Before, During, After)

/// What a mission changes in the city for good.
struct MissionLifeTimeAction
{
    REFLECTED(MissionLifeTimeAction)
    AbstractMission* mission = nullptr;
    std::vector<WorldId*> items;
    MissionLifetimeActionType type = MissionLifetimeActionType::Show;
    MissionLifetimeActionOrder order = MissionLifetimeActionOrder::Before;
};

class MissionsLifetimeActionsData : public Asset
{
    REFLECTED(MissionsLifetimeActionsData)
public:
    std::vector<MissionLifeTimeAction> actions;
};

/// Somebody of the story.
class MissionCharacterData : public Asset
{
    REFLECTED(MissionCharacterData)
public:
    MissionCharacterId id = MissionCharacterId::None;
    /// Who walks, and his double who sits in cars.
    UnitSettings* npc = nullptr;
    UnitSettings* actor = nullptr;
    AudioClip* voice = nullptr;
};

/// The story: its missions in their order, and what all of them share. Distances are in metres, times in seconds.
class MissionsServiceData : public Asset
{
    REFLECTED(MissionsServiceData)
public:
    /// How often people, enemies, vehicles and countdowns are looked after.
    WorkerSettings* missionWorker = nullptr;
    std::vector<MissionCharacterData*> characters;

    // Signs over people and vehicles: "!", "?", a skull, a flame, crossed blades.
    Handle<Follower> dialogueSignTemplate;
    Handle<Follower> questionSignTemplate;
    Handle<Follower> skullSignTemplate;
    Handle<Follower> explosionSignTemplate;
    Handle<Follower> killerSignTemplate;
    /// Light on the ground where something has to be brought.
    Handle<ParticleSystem> checkpointTemplate;
    /// A gate of a race.
    Handle<TrackCheckpointBinding> trackCheckpointTemplate;

    // How high the signs float.
    float headOffset = 1.5f;
    float headEnemyOffset = 2.1f;
    float vehicleBodyOffset = 1;

    /// Whom the player can talk to: so near, and each of them facing the other within so many degrees.
    float dialogueDistance = 3;
    float dialogueAngle = 45;
    /// From which somebody who has something to say turns to the player.
    float noticeDistance = 5;
    float voiceFadeDuration = 0.5f;
    float voiceVolume = 0.9f;

    /// Between the end of a mission and the next one, and before the game is saved.
    float startupMissionDelay = 3;
    /// Before the first one of a scene.
    float readyMissionDelay = 1;
    /// For which a mission shows its reward.
    float missionWithRewardCompleteDelay = 5;

    float parkingDistance = 5;
    UnitReleaseSettings* enemiesReleaseSettings = nullptr;
    UnitReleaseSettings* vehiclesReleaseSettings = nullptr;
    /// How many gates of a race are seen at once.
    int countCheckpointsOnTrack = 3;
    /// Nearer ones need no arrow.
    float checkpointNavigationDistance = 30;
    /// Who is farther from a fight does not join in.
    float enemiesAlertDistance = 20;
    /// From which somebody who follows the player gets into his car.
    float characterBoardingDistance = 6;

    // Nobody appears or vanishes nearer than this: beside and behind the player, and before him.
    float minPlayerBackDistance = 40;
    float minPlayerFrontDistance = 80;
    /// Who is so near to his place walks there.
    float minTeleportDistance = 20;

    MissionsLifetimeActionsData* missionsActions = nullptr;
    std::vector<AbstractMission*> missions;

    void WhenLoaded(Game& game) override;
};

} // namespace game
