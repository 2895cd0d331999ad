#include "missions/cast/mission_character_controller.h"

#include "core/helpers/tags_layers.h"
#include "flow/game_play_handler.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "flow/scenarios/dialogue_controller.h"
#include "missions/cast/missions_points.h"
#include "platform/game.h"
#include "player/controls/ui_manager.h"
#include "player/figures/rig_animator.h"
#include "player/health/player_map_limiter.h"
#include "player/player_module.h"
#include "world/interactions/simple_interactions.h"
#include "world/paths/path_handler.h"
#include "world/units/spawn_manager.h"
#include "world/units/spawn_utils.h"
#include "world/units/view.h"

#include <stdexcept>

namespace game
{
namespace
{

/// Degrees to each side of the camera in which the player sees somebody.
constexpr float FieldOfView = 81;
/// Degrees to each side of a direction in which places are drawn.
constexpr float PlaceRange = 90;
/// How far from a place behind the player the pavement may be, as a share of its distance.
constexpr float PlaceError = 0.3f;
/// Seconds in which somebody turns to whom he talks.
constexpr int TurnDuration = 2;
/// Metres from his place.
constexpr float WanderRadius = 4;

} // namespace

MissionCharacterController::MissionCharacterController(GamePlayHandler& root, const Handle<AudioSource>& voiceSource,
                                                       const MissionsServiceData& data, const MissionsPoints& points,
                                                       MissionItemPools& itemPools)
    : _root(root), _data(data), _points(points), _itemPools(itemPools), _voice(voiceSource, data)
{
}

void MissionCharacterController::RegisterCharacters()
{
    for (const MissionCharacterData* const data : _data.characters)
    {
        HumanBotUnit& bot = _root.spawnManager().Npc.Pool(*data->npc, {}, {});
        HumanActorUnit& actor = _root.spawnManager().Actor.Pool(*data->actor, {}, {});
        bot.LockRelease();
        bot.Hide();
        bot.HideOnMap();
        actor.Hide();
        MissionCharacter& character = *_characters.emplace_back(std::make_unique<MissionCharacter>(*data, bot, actor));
        _listeners.Add(character.OnEnterCarEvent, this, &MissionCharacterController::OnCharacterEnterVehicle);
        _listeners.Add(character.OnExitCarEvent, this, &MissionCharacterController::OnCharacterExitVehicle);
    }
}

MissionCharacter& MissionCharacterController::GetCharacter(MissionCharacterId id) const
{
    const auto found = std::ranges::find(_characters, id, [](const auto& character) { return character->GetID(); });
    if (found == _characters.end())
        throw std::out_of_range("Character is not found - " + NameOf(id));
    return **found;
}

// ---- Places

void MissionCharacterController::PlaceBot(MissionCharacter& character, const Missions::SpawnData& place)
{
    character.GetBot().Teleport(place.Position, place.Rotation);
    character.GetBot().UpdateStartingPosition();
    character.SetArriving(false);
}

void MissionCharacterController::WalkToPlace(MissionCharacter& character)
{
    character.GetBot().ResumeMovement();
    character.GetBot().Follow(character.GetDestination().Position);
    character.SetArriving(true);
}

void MissionCharacterController::TurnAtPlace(MissionCharacter& character)
{
    Npc& mind = *character.GetBot().brain();
    if (!character.IsArriving() || !mind.reachedDestination())
        return;
    character.SetArriving(false);
    // He only talks to whom he faces, and the place faces where the player comes from.
    Object& body = mind.object();
    _root.game().tweens().LocalRotation(body, Inverse(body.parent()->rotation()) * character.GetDestination().Rotation,
                                        {.duration = 0.6f});
}

void MissionCharacterController::ActivateCharacterBot(MissionCharacterId id, const WorldId& point,
                                                      const std::string& missionId)
{
    MissionCharacter& character = GetCharacter(id);
    HumanBotUnit& bot = character.GetBot();
    const Object& place = *_points.GetPoint(point);
    character.SetDestination({place.position(), place.rotation()});
    character.SetMissionId(missionId);
    // Somebody may have struck him: he does not get hurt, but he fights or flees.
    bot.brain()->ReturnToDefaultState();
    // Around which he walks when he is not needed, never far: the next mission may begin with him.
    bot.brain()->SetWanderCenter(place.position());
    bot.brain()->SetWanderRadius(WanderRadius);
    bot.SetWanderStationary();
    if (character.IsActive())
    {
        WalkToPlace(character);
        return;
    }
    character.SetActive(true);
    bot.Show();
    PlaceBot(character, character.GetDestination());
    if (character.GetDialogue())
        SetHeadIcon(character, MissionIconType::Exclamation);
}

void MissionCharacterController::DeactivateCharacter(MissionCharacterId id)
{
    MissionCharacter& character = GetCharacter(id);
    if (!character.IsActive())
        return;
    character.SetActive(false);
    character.GetBot().Hide();
    character.GetBot().HideOnMap();
    UnsetHeadIcon(character);
}

void MissionCharacterController::StopRole(MissionCharacterId id)
{
    MissionCharacter& character = GetCharacter(id);
    character.ExitVehicleAsPassenger();
    if (character.GetFastTravelDestination())
        UnsetHeadIcon(character);
    character.SetFastTravelDestination({});
    character.SetPlayingRole(false);
}

// ---- Now and then

void MissionCharacterController::Update()
{
    const PlayerHandler& player = _root.playerHandler();
    const Handle<Object> camera = player.GetCameraTransform();
    if (_isPaused || !camera)
        return;
    FastTravelInteraction& travel = *_root.uiManager().fastTravelWidget;
    bool isTravelOffered = false;
    for (const auto& character : _characters)
    {
        character->UpdateExit();
        if (!character->IsActive() || character->GetState() != MissionCharacterState::Npc)
            continue;
        TurnAtPlace(*character);
        const float distance = Distance(player.GetFeetPosition(), character->GetPosition());
        // From behind, too, the player sees that somebody waits for him.
        if (character->HasInteraction() && !character->IsArriving() && distance <= _data.noticeDistance)
            character->GetBot().RotateTowards(player.GetAttacker(), TurnDuration);
        if (distance > _data.dialogueDistance)
        {
            CheckTeleport(*character, *camera, distance);
            continue;
        }
        if (!player.IsExplorer() || !player.IsWalker() || player.IsPaused() || !CanTalk(*character, *camera))
            continue;
        if (character->GetDialogue())
            PlayCharacterDialogue(*character);
        const auto& destination = character->GetFastTravelDestination();
        if (!destination || _root.machine().wantedState().isActive())
            continue;
        travel.SetFastTravelDestination(destination->Position, destination->Rotation, character->GetMissionId());
        isTravelOffered = true;
    }
    travel.SetVisible(isTravelOffered);
}

void MissionCharacterController::CheckTeleport(MissionCharacter& character, const Object& camera, float distance)
{
    if (distance < _data.minPlayerBackDistance)
        return;
    if (!character.HasInteraction())
    {
        if (distance >= _data.minPlayerFrontDistance && !character.IsPlayingRole())
            DeactivateCharacter(character.GetID());
        return;
    }
    const Missions::SpawnData& destination = character.GetDestination();
    if (Distance(character.GetPosition(), destination.Position) < _data.minTeleportDistance)
        return;
    const bool isSeen =
        View::IsFacingInAngle(camera.position(), camera.forward(), character.GetPosition(), FieldOfView);
    if (distance < (isSeen ? _data.minPlayerFrontDistance : _data.minPlayerBackDistance))
        return;
    if (Distance(destination.Position, camera.position()) < _data.minPlayerBackDistance)
        TeleportNearToPlayer(character, camera);
    else
        PlaceBot(character, destination);
}

void MissionCharacterController::TeleportNearToPlayer(MissionCharacter& character, const Object& camera)
{
    if (PutBehindPlayer(character, camera, character.GetDestination().Position))
        WalkToPlace(character);
}

bool MissionCharacterController::PutBehindPlayer(MissionCharacter& character, const Object& camera, Vector3 aim)
{
    const std::optional<Vector3> place =
        SpawnUtils::GetPlaceBehind(camera, _root.pathHandler(), _data.minPlayerBackDistance * 0.5f, PlaceError);
    if (place)
        character.GetBot().Teleport(*place, LookRotation(Flat(aim - *place)));
    return place.has_value();
}

// ---- Talks

bool MissionCharacterController::CanTalk(const MissionCharacter& character, const Object& camera) const
{
    const Vector3 player = _root.playerHandler().GetFeetPosition();
    const Object& head = *character.GetBotHead();
    const Vector3 between = Flat(character.GetPosition() - player);
    return Angle(Flat(camera.forward()), between) <= _data.dialogueAngle &&
           Angle(Flat(head.forward()), -between) <= _data.dialogueAngle &&
           !View::IsViewBlocked(_root.game().physics(), camera.position(), head.position(),
                                TagsLayers::GetEyeContactObstaclesLayers(_root.game().layers()));
}

void MissionCharacterController::SetCharacterDialogue(MissionCharacterId id,
                                                      const std::shared_ptr<DialogueTree>& dialogue,
                                                      MissionIconType iconType)
{
    MissionCharacter& character = GetCharacter(id);
    character.SetDialogue(dialogue);
    if (character.IsActive())
        SetHeadIcon(character, iconType);
}

void MissionCharacterController::PlayCharacterDialogue(MissionCharacter& character)
{
    const std::shared_ptr<DialogueTree> dialogue = character.GetDialogue();
    dialogue->SetTarget(character.GetBotHead());
    _root.dialogueController().StartDialogue(
        dialogue,
        [&] {
            _speaker = &character;
            character.SetDialogue(nullptr);
            UnsetHeadIcon(character);
            character.SetArriving(false);
            _voice.PlaySpeak(character.GetBotHead()->position(), character.GetVoice());
            HumanBotUnit& bot = character.GetBot();
            bot.StopPlayerDetection();
            bot.SetWanderStationary();
            bot.RotateTowards(_root.playerHandler().GetAttacker(), TurnDuration);
            bot.PlayEmoteLoopAnimation(dialogue->GetEmotionID());
        },
        [this, &character] { OnDialogueComplete(character); });
}

void MissionCharacterController::OnDialogueComplete(MissionCharacter& character)
{
    _speaker = nullptr;
    _voice.StopSpeak();
    character.GetBot().StopEmoteLoopAnimation();
    character.GetBot().SetWanderDynamic();
    character.GetBot().StartPlayerDetection();
}

void MissionCharacterController::UnsetCharacterDialogue(MissionCharacterId id)
{
    MissionCharacter& character = GetCharacter(id);
    if (_speaker == &character)
    {
        _root.dialogueController().StopDialogue();
        OnDialogueComplete(character);
    }
    if (character.GetDialogue())
        character.GetBot().SetWanderDynamic();
    character.SetDialogue(nullptr);
    UnsetHeadIcon(character);
}

// ---- Travel

void MissionCharacterController::SetCharacterFastTravel(MissionCharacterId id, const WorldId& destination,
                                                        float spawnDistance, float errorDistance,
                                                        const std::vector<ZoneData>& zones)
{
    const Object& point = *_points.GetPoint(destination);
    const auto zone = std::ranges::find(zones, &destination, &ZoneData::id);
    if (zone != zones.end())
        spawnDistance += zone->radius;
    const SpawnPoint place =
        SpawnUtils::GetSpawnPosition(point, PlaceRange, FieldOfView, spawnDistance, spawnDistance, false);
    Vector3 pavement;
    if (!_root.pathHandler().GetNearestPedestrianPosition(place.Position, pavement, errorDistance))
    {
        _root.game().log().Error("Nearest pedestrian position is not found for " + destination.assetName());
        return;
    }
    MissionCharacter& character = GetCharacter(id);
    const Quaternion rotation =
        zone != zones.end() ? LookRotation(Flat(point.position() - pavement)) : point.rotation();
    character.SetFastTravelDestination(Missions::SpawnData{pavement + Vector3::Up * 2, rotation});
    SetHeadIcon(character, MissionIconType::Question);
}

// ---- Hostages

void MissionCharacterController::MakeHostageCharacterWaiting(MissionCharacterId id, int emotionId)
{
    HumanBotUnit& bot = GetCharacter(id).GetBot();
    bot.SetWanderStationary();
    bot.PlayEmoteLoopAnimation(emotionId);
}

void MissionCharacterController::HastenHostageCharacter(MissionCharacterId id)
{
    MissionCharacter& character = GetCharacter(id);
    const Missions::SpawnData& destination = character.GetDestination();
    const Handle<Object> camera = _root.playerHandler().GetCameraTransform();
    const auto isSeen = [&](Vector3 position) {
        return camera && View::IsTargetInView(camera->position(), camera->forward(), position,
                                              _data.minPlayerFrontDistance, _data.minPlayerBackDistance);
    };
    if (character.IsArriving() && character.GetState() == MissionCharacterState::Npc &&
        !isSeen(character.GetPosition()) && !isSeen(destination.Position))
        PlaceBot(character, destination);
}

void MissionCharacterController::MakeHostageCharacterFollowing(MissionCharacterId id,
                                                               const Handle<Object>& followTarget)
{
    MissionCharacter& character = GetCharacter(id);
    character.SetArriving(false);
    character.GetBot().StopEmoteLoopAnimation();
    character.GetBot().StartFollowCompanion(followTarget);
}

void MissionCharacterController::MakeHostageCharacterRescued(MissionCharacterId id, int emotionId)
{
    HumanBotUnit& bot = GetCharacter(id).GetBot();
    bot.StopFollowCompanion(NpcBehaviour::Passive);
    bot.PlayPositiveReactionSound();
    bot.PlayEmoteAnimation(emotionId);
    bot.SetWanderDynamic();
}

bool MissionCharacterController::IsSunk(const MissionCharacter& character) const
{
    // In the shallows people wade.
    constexpr float NearWay = 2;
    Vector3 way;
    return character.GetState() == MissionCharacterState::Npc &&
           _root.player().mapLimiter().IsUnderWater(character.GetPosition()) &&
           !_root.pathHandler().GetNearestPedestrianPosition(character.GetPosition(), way, NearWay);
}

void MissionCharacterController::BringAshore(MissionCharacter& character)
{
    const PlayerHandler& player = _root.playerHandler();
    const Handle<Object> camera = player.GetCameraTransform();
    // Down there the player would see him vanish.
    if (!camera || !player.IsExplorer() ||
        _root.player().mapLimiter().IsUnderWater(player.GetMovingTransform()->position()))
        return;
    if (PutBehindPlayer(character, *camera, camera->position()) && character.IsArriving())
        WalkToPlace(character);
}

// ---- Signs

void MissionCharacterController::SetHeadIcon(MissionCharacter& character, MissionIconType iconType)
{
    UnsetHeadIcon(character);
    character.icon = _itemPools.PoolIcon(iconType);
    character.icon->GetItem()->SetTarget(character.GetBotHead());
    character.icon->GetItem()->SetOffset(_data.headOffset);
}

void MissionCharacterController::UnsetHeadIcon(MissionCharacter& character)
{
    if (const PoolHandler<Follower>::Item icon = std::exchange(character.icon, nullptr))
        icon->Release();
}

// ---- In cars

void MissionCharacterController::OnCharacterEnterVehicle(MissionCharacter& character,
                                                         const Handle<RigUniversal>& seatRig)
{
    HumanActorUnit& actor = character.GetActor();
    character.GetBot().Hide();
    actor.Show();
    _root.rigAnimator().VehicleBoarding(character.GetBot(), actor, seatRig, [&actor] { actor.SetDrivingLoop(); }, {});
}

void MissionCharacterController::OnCharacterExitVehicle(MissionCharacter& character)
{
    HumanActorUnit& actor = character.GetActor();
    Missions::SpawnData exit{actor.position(), LookRotation(Flat(actor.transform()->forward()))};
    if (const Handle<IEnterableVehicle>& vehicle = character.GetVehicle())
    {
        const Object& car = vehicle->GetVehicleGo();
        const Vector3 door = vehicle->GetNearExitPosition(actor.position());
        const Vector3 aside = door + Normalized(Flat(door - car.position())) * ExitPositionOffset;
        exit = {SpawnUtils::GetPlaceBeside(car, _root.pathHandler(), aside), LookRotation(Flat(car.forward()))};
    }
    character.GetBot().Teleport(exit.Position, exit.Rotation);
    actor.SetFallingLoop();
    _root.rigAnimator().VehicleUnBoarding(character.GetBot(), actor, exit.Position, exit.Rotation, [&character] {
        // He may sit in the next one already.
        if (character.GetState() != MissionCharacterState::Npc)
            return;
        character.GetActor().Hide();
        character.GetBot().Show();
    });
}

// ---- While a film plays

void MissionCharacterController::HideCharacters()
{
    _snapshot.clear();
    for (const auto& character : _characters)
    {
        if (!character->IsActive())
            continue;
        _snapshot.push_back({*character, character->GetBot().IsVisible(), character->GetActor().IsVisible()});
        character->GetBot().Hide();
        character->GetActor().Hide();
        if (character->icon)
            character->icon->Hide();
    }
}

void MissionCharacterController::ShowCharacters()
{
    for (const CharacterSnapshot& shown : _snapshot)
    {
        if (shown.isActorVisible)
            shown.character.GetActor().Show();
        if (shown.isNpcVisible)
            shown.character.GetBot().Show();
        if (shown.character.icon)
            shown.character.icon->Show();
    }
}

} // namespace game
