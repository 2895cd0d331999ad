#pragma once

#include "flow/damage/pool_handler.h"
#include "missions/chain/mission_run.h"
#include "platform/effects/particles.h"

namespace game
{

class MissionCharacter;

class MissionHostageData : public AbstractMission
{
    REFLECTED(MissionHostageData)
public:
    /// Once his guards are beaten.
    WordIDs rescueTitle = NoText;
    MissionCharacterId hostageCharacter = MissionCharacterId::None;
    // Metres: from which he comes along, and at which he is safe.
    float hostageFollowDistance = 10;
    float hostageRescueDistance = 15;
    // Emotes; 0 for none.
    int startEmotionId = 0;
    int destinationEmotionId = 0;
    WorldId* hostageStartPointId = nullptr;
    WorldId* hostageDestinationPointId = nullptr;
    std::vector<BotSpawnSettings> hostageGuards;
};

} // namespace game

namespace game::Missions
{

/// Beat the guards of somebody of the story and bring him to safety, on foot or in a car.
class MissionHostage : public AbstractMission<MissionHostageData>
{
public:
    using AbstractMission::AbstractMission;
    Phrase GetTitle() const override;

private:
    enum class Stage
    {
        Guarded,
        /// He waits for the player.
        Free,
        Following,
        Rescued,
    };

    void StartMission() override;
    void EndMission() override;
    /// Whom the player was leading home when he failed goes back before his eyes.
    void BringToGuards();
    void OnGuardDead();
    void BeginRescue();
    void Update();
    /// Home, or back to him whom he has lost on the way.
    void LeadPlayer(const MissionCharacter& character);
    void TryBoard(MissionCharacter& hostage);
    MissionCharacter& hostage() const;

    Stage _stage = Stage::Guarded;
    bool _isAmongGuards = false;
    int _deadCount = 0;
    bool _isLeftBehind = false;
    Handle<Object> _hostageTransform;
    Handle<Object> _rescuePoint;
    PoolHandler<ParticleSystem>::Item _checkpoint;
};

} // namespace game::Missions
