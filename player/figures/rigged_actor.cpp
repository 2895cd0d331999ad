#include "player/figures/rigged_actor.h"

#include "platform/game.h"

namespace game
{
namespace
{

constexpr AnimationId LoopIndex = "LoopIndex";
constexpr AnimationId VelocityX = "VelocityX";
constexpr AnimationId VelocityZ = "VelocityZ";

} // namespace

void RiggedActor::FindParts()
{
    // Also before it is shown for the first time.
    if (_bipedIK)
        return;
    _bipedIK = object().FindDown<BodySolver>(Inactive::Included);
    _bodyTilt = object().FindDown<BodyTilt>(Inactive::Included);
    _lookAtIK = object().FindDown<LookAtSolver>(Inactive::Included);
    _poser = object().FindDown<Poser>(Inactive::Included);
}

void RiggedActor::SetRig(const Handle<RigUniversal>& rig)
{
    UnsetRig();
    if (!rig)
        return;
    _rig = rig;
    _updatesVelocity = rig->isVelocityRequired;
    _isFollowing = rig->isFollowRequired && rig->pivot;
    if (_isFollowing)
    {
        _followTarget = rig->pivot;
        _lastPosition = _followTarget->position();
    }

    const RigSettings& settings = rig->rigSettings;
    _bipedIK->headRotationWeight = settings.maintainHeadRotation;
    for (const RigItem& item : settings.items)
        _bipedIK->effectors[item.effector] = {item.target, item.positionWeight, item.rotationWeight,
                                              item.effectChildNodes};
    for (const RigConstraintItem& item : settings.constraints)
        _bipedIK->bends[item.chain] = {item.bendGoal, item.weight};

    if (_lookAtIK)
    {
        const RigHeadSettings& head = rig->rigHeadSettings;
        const bool looks = head.HasTarget();
        _lookAtIK->SetEnabled(looks);
        _lookAtIK->target = looks ? head.target : Handle<Object>();
        _lookAtIK->weight = looks ? head.weight : 0;
    }
    if (_bodyTilt)
        _bodyTilt->SetEnabled(rig->isTiltingBody);
    SetLoopIndex(rig->loopIndex);
    EnableRig();
}

void RiggedActor::UnsetRig()
{
    FindParts();
    _isFollowing = false;
    _followTarget = {};
    _updatesVelocity = false;
    ResetBiped();
    ResetRig();
    ResetLookIK();
    ResetBodyTilting();
    SetPoseWeight(0);
}

void RiggedActor::EnableRig()
{
    FindParts();
    _bipedIK->SetEnabled(true);
    SetRigWeight(1);
}

void RiggedActor::SetRigWeight(float weight)
{
    FindParts();
    _bipedIK->positionWeight = weight;
}

void RiggedActor::ResetBiped()
{
    _bipedIK->SetEnabled(false);
    _bipedIK->positionWeight = 0;
    _bipedIK->headRotationWeight = 0;
}

void RiggedActor::ResetRig()
{
    // Also those of a rig that is gone by now.
    _bipedIK->effectors.Clear();
    _bipedIK->bends.Clear();
    _rig = {};
}

void RiggedActor::ResetLookIK()
{
    if (!_lookAtIK)
        return;
    _lookAtIK->SetEnabled(false);
    _lookAtIK->target = {};
    _lookAtIK->weight = 0;
}

void RiggedActor::ResetBodyTilting()
{
    if (_bodyTilt)
        _bodyTilt->SetEnabled(true);
}

void RiggedActor::SetPoseRoot(const Handle<Object>& root, float weight)
{
    FindParts();
    if (!_poser || !root)
        return;
    _poser->root = root;
    SetPoseWeight(weight);
    _poser->AutoMapping();
    character->SetPose(root->position(), root->rotation());
}

void RiggedActor::SetPoseWeight(float weight)
{
    FindParts();
    if (!_poser)
        return;
    _poser->weight = weight;
    _poser->SetEnabled(weight > 0);
}

void RiggedActor::SetLoopIndex(int index) { animator->SetInt(LoopIndex, index); }

void RiggedActor::SetMovementVelocity(float x, float z)
{
    _velocity = SmoothDamp(_velocity, {x, z}, _velocityChange, VelocitySmooth, game().clock().frameTime());
    animator->SetFloat(VelocityX, _velocity.x);
    animator->SetFloat(VelocityZ, _velocity.y);
}

void RiggedActor::AfterFrame()
{
    if (!_isFollowing)
        return;
    const Object* const seat = _followTarget.get();
    if (!seat)
    {
        // The seat is gone, with its car.
        UnsetRig();
        return;
    }
    character->SetPose(seat->position(), seat->rotation());
    const float frameTime = game().clock().frameTime();
    if (!_updatesVelocity || frameTime <= 0)
        return;
    const Vector3 velocity = seat->ToLocalDirection(seat->position() - _lastPosition) / frameTime;
    _lastPosition = seat->position();
    SetMovementVelocity(velocity.x, velocity.z);
}

REFLECT_FIELDS(RigItem, effector, target, positionWeight, rotationWeight, effectChildNodes)
REFLECT_FIELDS(RigConstraintItem, chain, bendGoal, weight)
REFLECT(RigHeadSettings)
{
    FIELDS(RigHeadSettings, weight)
    type.Field("target", &RigHeadSettings::target).Optional();
}
REFLECT_FIELDS(RigSettings, weight, maintainHeadRotation, items, constraints)

REFLECT(RigUniversal, Component)
{
    FIELDS(RigUniversal, isMain, pivot, isFollowRequired, isTiltingBody, isVelocityRequired, rigHeadSettings,
           rigSettings, loopIndex)
}

REFLECT(RiggedActor, Component) { FIELDS(RiggedActor, animator, character) }

} // namespace game
