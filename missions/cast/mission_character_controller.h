#pragma once

#include "missions/cast/mission_character.h"
#include "missions/cast/mission_item_pools.h"
#include "missions/cast/mission_voice.h"

#include <memory>
#include <vector>

namespace game
{

class GamePlayHandler;
class MissionsPoints;

/// The people of the story: brings them to their places, unseen where it can, lets them talk, travel and ride along.
class MissionCharacterController
{
public:
    /// Metres beyond the exit of a car.
    static constexpr float ExitPositionOffset = 1;

    /// The root's handlers are needed from RegisterCharacters on.
    MissionCharacterController(GamePlayHandler& root, const Handle<AudioSource>& voiceSource,
                               const MissionsServiceData& data, const MissionsPoints& points,
                               MissionItemPools& itemPools);

    /// Once a scene.
    void RegisterCharacters();
    /// Now and then.
    void Update();

    /// Somebody who does not play in this story is an error.
    MissionCharacter& GetCharacter(MissionCharacterId id) const;
    /// He appears there. Who is about already walks.
    void ActivateCharacterBot(MissionCharacterId id, const WorldId& point, const std::string& missionId);
    void DeactivateCharacter(MissionCharacterId id);
    void PlayRole(MissionCharacterId id) { GetCharacter(id).SetPlayingRole(true); }
    /// He also gets out of his car, and takes the player nowhere.
    void StopRole(MissionCharacterId id);

    /// Said once, when the player walks up to him.
    void SetCharacterDialogue(MissionCharacterId id, const std::shared_ptr<DialogueTree>& dialogue,
                              MissionIconType iconType);
    /// Also in the middle of it.
    void UnsetCharacterDialogue(MissionCharacterId id);
    /// Onto the pavement so far from there; when the place is the middle of a zone, outside of that.
    void SetCharacterFastTravel(MissionCharacterId id, const WorldId& destination, float spawnDistance,
                                float errorDistance, const std::vector<ZoneData>& zones);

    // ---- A hostage; emotions are emotes of people

    void MakeHostageCharacterWaiting(MissionCharacterId id, int emotionId);
    /// Whoever still walks to his guards is there at once, unless the player would see him vanish or appear.
    void HastenHostageCharacter(MissionCharacterId id);
    void MakeHostageCharacterFollowing(MissionCharacterId id, const Handle<Object>& followTarget);
    void MakeHostageCharacterRescued(MissionCharacterId id, int emotionId);
    /// He has sunk with a car, and no way leads from there.
    bool IsSunk(const MissionCharacter& character) const;
    /// Out of the sea, behind the player, as soon as there is ground for people.
    void BringAshore(MissionCharacter& character);

    void SetHeadIcon(MissionCharacter& character, MissionIconType iconType);
    void UnsetHeadIcon(MissionCharacter& character);

    // ---- While a film plays

    void Pause() { _isPaused = true; }
    void Resume() { _isPaused = false; }
    void HideCharacters();
    /// Those whom HideCharacters has hidden.
    void ShowCharacters();

private:
    struct CharacterSnapshot
    {
        MissionCharacter& character;
        bool isNpcVisible;
        bool isActorVisible;
    };

    void CheckTeleport(MissionCharacter& character, const Object& camera, float distance);
    void TeleportNearToPlayer(MissionCharacter& character, const Object& camera);
    /// Looking at the aim. False if there is no ground for people.
    bool PutBehindPlayer(MissionCharacter& character, const Object& camera, Vector3 aim);
    bool CanTalk(const MissionCharacter& character, const Object& camera) const;
    void PlayCharacterDialogue(MissionCharacter& character);
    void OnDialogueComplete(MissionCharacter& character);
    void OnCharacterEnterVehicle(MissionCharacter& character, const Handle<RigUniversal>& seatRig);
    void OnCharacterExitVehicle(MissionCharacter& character);
    void WalkToPlace(MissionCharacter& character);
    void TurnAtPlace(MissionCharacter& character);
    void PlaceBot(MissionCharacter& character, const Missions::SpawnData& place);

    GamePlayHandler& _root;
    const MissionsServiceData& _data;
    const MissionsPoints& _points;
    MissionItemPools& _itemPools;
    MissionVoice _voice;
    std::vector<std::unique_ptr<MissionCharacter>> _characters;
    /// Whose talk runs, or null.
    MissionCharacter* _speaker = nullptr;
    bool _isPaused = false;
    std::vector<CharacterSnapshot> _snapshot;
    Subscriptions _listeners;
};

} // namespace game
