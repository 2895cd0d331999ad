#include "world/npc/npc_reaction_extension.h"

#include "core/helpers/tags_layers.h"
#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "platform/people/ragdoll.h"
#include "platform/ways/navmesh.h"
#include "world/npc/npc_bones.h"
#include "world/units/view.h"

namespace game
{

namespace
{

const AnimationId HitExtended("HitExtended");
const AnimationId HitIndexExtended("HitIndexExtended");

/// After a fright he may have been thrown down already (seconds).
constexpr float FleeRagdollDelay = 0.1f;
/// The player need not look as exactly as the person does.
constexpr float PlayerAngleMultiplier = 1.2f;

PlayerHandler* Player() { return GamePlayHandler::Instance ? &GamePlayHandler::Instance->playerHandler() : nullptr; }

} // namespace

void NpcReactionExtension::WhenCreated()
{
    _ai = object().Find<Npc>();
    _ai->OnDamaged.Add(this, &NpcReactionExtension::OnHit);
    _ai->OnFlee.Add(this, &NpcReactionExtension::OnFlee);
    _ragdoll = _ai->ragdoll();
    if (_ragdoll)
        _ragdoll->OnRegainBalance.Add(this, &NpcReactionExtension::OnRegainBalance);
    if (const Handle<Animator> animator = _ai->animator())
        _headTransform = NpcBones::GetHead(*animator);
    if (GamePlayHandler::Instance && reactionSettings && reactionSettings->playerAutoDetectionSettings)
    {
        _playerDetection.emplace(*GamePlayHandler::Instance, *reactionSettings->playerAutoDetectionSettings);
        _playerDetection->SetProcessCallback([this] { OnPlayerDetected(); });
    }
    else
        _ai->OnPlayerDetected.Add(this, &NpcReactionExtension::OnPlayerDetected);
}

void NpcReactionExtension::WhenEnabled()
{
    if (_playerDetection)
        _playerDetection->Start();
    if (_hasStopped)
        AiResumeMovement();
}

void NpcReactionExtension::WhenDisabled()
{
    if (_playerDetection)
        _playerDetection->Stop();
}

// ---- Voice and feet -----------------------------------------------------------------------------------------

Handle<Object> NpcReactionExtension::GetTarget() const
{
    return _ai->lookAtTarget() ? _ai->lookAtTarget() : _ai->target();
}

bool NpcReactionExtension::ReactionAllowed() const
{
    const PlayerHandler* const player = Player();
    return player && player->GetAttacker() &&
           Distance(player->GetAttacker()->position(), object().position()) <= reactionSettings->maxReactionDistance &&
           game().clock().time() > _lastReactionTime + reactionSettings->minTimeBetweenReactions;
}

float NpcReactionExtension::PlayReactionSound(const SoundsCatalog& sounds)
{
    const SoundInfo& sound = *sounds.GetRandomSoundInfo(game().random());
    _ai->PlaySound(sound.audioClip);
    reactionSettings->TriggerMemeSoundEvent(sound);
    if (sound.isVoice && _headTransform && GamePlayHandler::Instance)
        GamePlayHandler::Instance->providerContainer().eventMachine().FireMessageBubble(_headTransform, sound.length);
    return sound.length;
}

void NpcReactionExtension::PlayRemark(const SoundsCatalog* sounds)
{
    if (!Has(sounds) || !Player())
        return;
    PlayReactionSound(*sounds);
    _lastReactionTime = game().clock().time();
}

bool NpcReactionExtension::CanWalk() const { return _ai->object().active() && _ai->agent() && _ai->agent()->enabled(); }

void NpcReactionExtension::AiStopMovement()
{
    if (!CanWalk())
        return;
    _hasStopped = true;
    _ai->StopMovement();
}

void NpcReactionExtension::AiResumeMovement()
{
    if (!CanWalk())
        return;
    _hasStopped = false;
    _ai->ResumeMovement();
}

// ---- Fright and pain ----------------------------------------------------------------------------------------

void NpcReactionExtension::OnFlee()
{
    AiResumeMovement();
    if (!reactionSettings || !Has(reactionSettings->fleeSounds) || !ReactionAllowed() || _ai->dead() ||
        !reactionSettings->NeedFleeReaction(game().random()))
        return;
    _lastReactionTime = game().clock().time();
    if (_ragdoll)
        StartRoutine(FleeReaction());
    else
        PlayReactionSound(*reactionSettings->fleeSounds);
}

Routine NpcReactionExtension::FleeReaction()
{
    co_await Seconds(FleeRagdollDelay);
    if (_ragdoll->balanced())
        PlayReactionSound(*reactionSettings->fleeSounds);
    else
        _fleeReactionOnRegain = true;
}

void NpcReactionExtension::OnRegainBalance()
{
    if (_hasStopped)
        AiResumeMovement();
    if (std::exchange(_fleeReactionOnRegain, false) && !_ai->dead())
        PlayReactionSound(*reactionSettings->fleeSounds);
}

int NpcReactionExtension::GetHitIndex() const
{
    const bool fights = _ai->inCombat() && _ai->confidence() != NpcConfidence::Coward;
    const int count = !fights                                   ? _ai->hitAnimationCount()
                      : _ai->weaponType() == WeaponType::Ranged ? _ai->rangedCombatHitAnimationCount()
                                                                : _ai->combatHitAnimationCount();
    return game().random().Int(1, count);
}

void NpcReactionExtension::OnHit()
{
    AiResumeMovement();
    if (const Handle<Animator> animator = _ai->animator())
    {
        animator->SetInt(HitIndexExtended, GetHitIndex());
        animator->SetTrigger(HitExtended);
    }
    if (!reactionSettings || !Has(reactionSettings->hitSounds) || !ReactionAllowed() || _ai->dead() ||
        !reactionSettings->NeedHitReaction(game().random()))
        return;
    PlayReactionSound(*reactionSettings->hitSounds);
    _lastReactionTime = game().clock().time();
}

// ---- Eye contact --------------------------------------------------------------------------------------------

void NpcReactionExtension::OnPlayerDetected()
{
    // One at a time: the end of one would let him walk off in the middle of the next.
    if (!reactionSettings || !Has(reactionSettings->detectSounds) || _playerDetectionStopped || _ai->dead() ||
        _detectReaction.running() || !activeAndEnabled() || !reactionSettings->NeedDetectReaction(game().random()) ||
        !GetTarget())
        return;
    _detectReaction = StartRoutine(DetectReaction());
}

bool NpcReactionExtension::IsEyeContactBlocked() const
{
    const PlayerHandler& player = *Player();
    const Vector3 eyes = player.IsDriver() || !player.GetCameraTransform() ? player.GetAttacker()->position()
                                                                           : player.GetCameraTransform()->position();
    return _headTransform && View::IsViewBlocked(game().physics(), eyes, _headTransform->position(),
                                                 TagsLayers::GetEyeContactObstaclesLayers(game().layers()));
}

bool NpcReactionExtension::HasEyeContact() const
{
    const PlayerHandler& player = *Player();
    const Vector3 toPerson = object().position() - player.GetAttacker()->position();
    return Length(toPerson) <= reactionSettings->minDetectionDistance &&
           _ai->HeadLookAngle() <= reactionSettings->minDetectionAngle &&
           Angle(player.GetDirection(), toPerson) <= reactionSettings->minDetectionAngle * PlayerAngleMultiplier;
}

Routine NpcReactionExtension::DetectReaction()
{
    if (!Player())
        co_return;
    const bool hasEmotions = !reactionSettings->detectionEmotionsIds.empty();
    for (int i = 0; i < reactionSettings->detectionIterations; ++i)
    {
        co_await Seconds(reactionSettings->detectionDelayBetweenIterations);
        if (_ai->dead())
            co_return;
        if (!ReactionAllowed() || IsEyeContactBlocked())
        {
            co_await Seconds(reactionSettings->detectionDelayBetweenIterations);
            continue;
        }
        if (!HasEyeContact())
            continue;
        _lastReactionTime = game().clock().time();
        if (hasEmotions)
            AiStopMovement();
        co_await Seconds(reactionSettings->detectionDelayBeforeSound);
        if (_ai->dead())
            co_return;
        const float length = PlayReactionSound(*reactionSettings->detectSounds);
        if (hasEmotions)
        {
            const auto& ids = reactionSettings->detectionEmotionsIds;
            _ai->PlayEmote(ids[std::size_t(game().random().Index(int(ids.size())))]);
            co_await Seconds(length);
            AiResumeMovement();
        }
        co_return;
    }
}

// ---- Data ---------------------------------------------------------------------------------------------------

void ReactionsSettings::TriggerMemeSoundEvent(const SoundInfo& sound) const
{
    if (memeSoundEvent && sound.memeInfo)
        memeSoundEvent->Raise(sound.memeInfo);
}

REFLECT(ReactionsSettings, Asset)
{
    FIELDS(ReactionsSettings, fleeReactionChance, detectReactionChance, hitReactionChance, minTimeBetweenReactions,
           maxReactionDistance, minDetectionAngle, minDetectionDistance, detectionIterations,
           detectionDelayBetweenIterations, detectionDelayBeforeSound, detectionEmotionsIds)
    type.Field("memeSoundEvent", &ReactionsSettings::memeSoundEvent).Optional();
    type.Field("fleeSounds", &ReactionsSettings::fleeSounds).Optional();
    type.Field("detectSounds", &ReactionsSettings::detectSounds).Optional();
    type.Field("hitSounds", &ReactionsSettings::hitSounds).Optional();
    type.Field("successSounds", &ReactionsSettings::successSounds).Optional();
    type.Field("failSounds", &ReactionsSettings::failSounds).Optional();
    type.Field("playerAutoDetectionSettings", &ReactionsSettings::playerAutoDetectionSettings).Optional();
}

REFLECT(NpcReactionExtension, Component)
{
    type.Field("reactionSettings", &NpcReactionExtension::reactionSettings).Optional();
}

} // namespace game
