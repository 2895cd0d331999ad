#pragma once

#include "platform/people/npc.h"
#include "platform/people/ragdoll.h"
#include "world/npc/reactions_settings.h"

#include <optional>

namespace game
{

/// Beside a person's mind: his voice, and what he does when he is hurt, frightened or looked in the eyes.
class NpcReactionExtension : public Component
{
    REFLECTED(NpcReactionExtension)
public:
    ReactionsSettings* reactionSettings = nullptr;

    void PlayerDetectionStop() { _playerDetectionStopped = true; }
    void PlayerDetectionStart() { _playerDetectionStopped = false; }
    void PlayPositiveReaction() { PlayRemark(reactionSettings ? reactionSettings->successSounds : nullptr); }
    void PlayNegativeReaction() { PlayRemark(reactionSettings ? reactionSettings->failSounds : nullptr); }
    /// Whom he looks at, else whom he fights.
    Handle<Object> GetTarget() const;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void OnFlee();
    void OnHit();
    void OnPlayerDetected();
    void OnRegainBalance();
    Routine FleeReaction();
    Routine DetectReaction();

    bool ReactionAllowed() const;
    bool HasEyeContact() const;
    bool IsEyeContactBlocked() const;
    int GetHitIndex() const;
    static bool Has(const SoundsCatalog* sounds) { return sounds && sounds->HasSounds(); }
    /// Its length in seconds.
    float PlayReactionSound(const SoundsCatalog& sounds);
    void PlayRemark(const SoundsCatalog* sounds);
    bool CanWalk() const;
    void AiStopMovement();
    void AiResumeMovement();

    Handle<Npc> _ai;
    Handle<Ragdoll> _ragdoll;
    Handle<Object> _headTransform;
    std::optional<Worker> _playerDetection;
    bool _playerDetectionStopped = false;
    bool _fleeReactionOnRegain = false;
    /// He stands because of an eye contact, and walks on as soon as he can.
    bool _hasStopped = false;
    RoutineHandle _detectReaction;
    float _lastReactionTime = 0;
};

} // namespace game
