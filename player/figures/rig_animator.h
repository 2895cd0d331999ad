#pragma once

#include "flow/damage/effect_name.h"
#include "platform/base/routines.h"
#include "player/figures/rig_universal.h"

#include <functional>

namespace game
{

class EffectsHandler;
class HumanActorUnit;
class HumanBotUnit;
class RiggedActor;

/// How people get into cars and out of them: the height of the hop in metres, its parts in seconds.
class RigAnimatorSettings : public Asset
{
    REFLECTED(RigAnimatorSettings)
public:
    float boardingHeightOffset = 0;
    float boardingRiseUpDuration = 0;
    float boardingFallDownDuration = 0;
    float boardingRigDuration = 0;
    float unBoardingHeightOffset = 0;
    float unBoardingRiseUpDuration = 0;
    float unBoardingFallDownDuration = 0;
    float unBoardingRigDuration = 0;
    EffectName riseEffect = EffectName::Whoosh;
    EffectName popEffect = EffectName::Pop;
};

/// Lets the posed double of somebody hop from the street into a seat and back. Who is destroyed on the way ends the hop.
class RigAnimator
{
public:
    RigAnimator(Component& root, const RigAnimatorSettings& settings);

    void Init(EffectsHandler& effectsHandler) { _effectsHandler = &effectsHandler; }

    void VehicleBoarding(HumanBotUnit& bot, HumanActorUnit& actor, const Handle<RigUniversal>& seatRig,
                         std::function<void()> onStartRigging, std::function<void()> onCompleteRigging);
    void VehicleUnBoarding(HumanBotUnit& npc, HumanActorUnit& actor, Vector3 finishPosition, Quaternion finishRotation,
                           std::function<void()> onPosingComplete);
    void PlayRiseEffect(Vector3 position) { Play(_riseEffect, position); }
    void PlaySeatEffect(Vector3 position) { Play(_popEffect, position); }

private:
    Routine Boarding(Handle<RiggedActor> actor, Handle<Object> body, Handle<RigUniversal> seatRig,
                     std::function<void()> onStartRigging, std::function<void()> onCompleteRigging);
    Routine UnBoarding(Handle<RiggedActor> actor, Handle<Object> body, Vector3 finishPosition,
                       Quaternion finishRotation, std::function<void()> onPosingComplete);
    void Play(EffectEvent& effect, Vector3 position);

    Component& _root;
    const RigAnimatorSettings& _settings;
    EffectsHandler* _effectsHandler = nullptr;
    EffectEvent _riseEffect;
    EffectEvent _popEffect;
};

} // namespace game
