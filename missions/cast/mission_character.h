#pragma once

#include "flow/damage/pool_handler.h"
#include "flow/scenarios/dialogue.h"
#include "missions/cast/spawn_data.h"
#include "missions/chain/missions_service_data.h"
#include "player/figures/follower.h"
#include "vehicles/vehicle.h"

#include <optional>

namespace game
{

class HumanActorUnit;
class HumanBotUnit;

ENUMERATION(MissionCharacterState, Npc, Passenger)

/// Somebody of the story: the person who walks, and his double who sits in cars. Both are his for the whole scene.
class MissionCharacter : public IVehiclePassenger
{
public:
    MissionCharacter(const MissionCharacterData& data, HumanBotUnit& bot, HumanActorUnit& actor)
        : _data(data), _bot(bot), _actor(actor)
    {
    }

    MissionCharacterId GetID() const { return _data.id; }
    AudioClip* GetVoice() const { return _data.voice; }
    HumanBotUnit& GetBot() const { return _bot; }
    HumanActorUnit& GetActor() const { return _actor; }
    Handle<Object> GetBotHead() const;
    MissionCharacterState GetState() const { return _state; }

    /// He takes part in the story now, and the mission that has called him last.
    bool IsActive() const { return _isActive; }
    void SetActive(bool active) { _isActive = active; }
    const std::string& GetMissionId() const { return _missionId; }
    void SetMissionId(const std::string& id) { _missionId = id; }
    /// Where the mission wants him.
    const Missions::SpawnData& GetDestination() const { return _destination; }
    void SetDestination(const Missions::SpawnData& destination) { _destination = destination; }
    /// He walks there, and then turns as the place does.
    bool IsArriving() const { return _isArriving; }
    void SetArriving(bool arriving) { _isArriving = arriving; }
    /// A mission needs him, however far away the player is.
    bool IsPlayingRole() const { return _playsRole; }
    void SetPlayingRole(bool playsRole) { _playsRole = playsRole; }

    /// What he has to say; null for nothing.
    const std::shared_ptr<DialogueTree>& GetDialogue() const { return _dialogue; }
    void SetDialogue(const std::shared_ptr<DialogueTree>& dialogue)
    {
        _dialogue = dialogue && dialogue->HasItems() ? dialogue : nullptr;
    }
    /// Where he takes the player, if he does.
    const std::optional<Missions::SpawnData>& GetFastTravelDestination() const { return _fastTravel; }
    void SetFastTravelDestination(const std::optional<Missions::SpawnData>& place) { _fastTravel = place; }
    bool HasInteraction() const { return _dialogue || _fastTravel; }

    /// The sign over his head; null for none.
    PoolHandler<Follower>::Item icon;

    // ---- In a car

    const Handle<IEnterableVehicle>& GetVehicle() const { return _vehicle; }
    /// False when there is no room for him. He gets out when the player does, or when the car is wrecked.
    bool EnterVehicleAsPassenger(const Handle<IEnterableVehicle>& vehicle);
    /// As soon as there is room.
    void ExitVehicleAsPassenger();
    /// Tries again, when he could not get out so far.
    void UpdateExit();

    const Life& life() const override { return _life; }
    Vector3 GetPosition() const override;
    void OnEnterVehicle(const Handle<RigUniversal>& seatRig) override;
    void OnExitVehicle() override;

    Event<MissionCharacter&, const Handle<RigUniversal>&> OnEnterCarEvent;
    /// The car is still his.
    Event<MissionCharacter&> OnExitCarEvent;

private:
    OwnLife _life;
    const MissionCharacterData& _data;
    HumanBotUnit& _bot;
    HumanActorUnit& _actor;
    MissionCharacterState _state = MissionCharacterState::Npc;
    bool _isActive = false;
    bool _playsRole = false;
    std::string _missionId;
    Missions::SpawnData _destination;
    bool _isArriving = false;
    std::shared_ptr<DialogueTree> _dialogue;
    std::optional<Missions::SpawnData> _fastTravel;
    Handle<IEnterableVehicle> _vehicle;
    bool _isLeaving = false;
    Subscriptions _vehicleListeners;
};

} // namespace game
