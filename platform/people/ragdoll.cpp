#include "platform/people/ragdoll.h"

#include "platform/game.h"

#include <algorithm>

namespace platform
{

void Muscle::Hit(float unpinPower, Vector3 force, Vector3 point)
{
    const Handle<Ragdoll> whole = ragdoll();
    if (!whole)
        return;
    if (unpinPower > 0 && whole->mode() == RagdollMode::Active)
        whole->Fall();
    if (const Handle<Body> own = body(); own && !own->kinematic())
        own->AddForceAt(force, point);
}

void Muscle::OnContactBegin(const Contact& contact)
{
    const Handle<Ragdoll> whole = ragdoll();
    if (whole && whole->mode() == RagdollMode::Active && whole->balanced() && contact.otherBody &&
        Length(contact.relativeVelocity()) > whole->fallSpeed)
        whole->Fall();
}

struct Ragdoll::Joints
{
};

Ragdoll::Ragdoll() = default;
Ragdoll::~Ragdoll() = default;

void Ragdoll::WhenCreated()
{
    _muscles = object().FindAllDown<Muscle>(Inactive::Included);
    if (const Handle<Animator> animator = object().FindDown<Animator>(Inactive::Included))
        _figure = animator->object();
}

void Ragdoll::WhenStarted()
{
    _initialised = true;
    OnInitialised.Raise();
}

Handle<Muscle> Ragdoll::MuscleOf(HumanBone bone) const
{
    const auto found = std::ranges::find_if(_muscles, [&](const Handle<Muscle>& m) { return m && m->bone == bone; });
    return found == _muscles.end() ? Handle<Muscle>() : *found;
}

void Ragdoll::SetState(RagdollState state)
{
    _state = state;
    if (state == RagdollState::Dead)
        Fall();
}

void Ragdoll::SetMode(RagdollMode mode) { _mode = mode; }

void Ragdoll::Fall()
{
    if (!balanced())
        return;
    _balance = Balance::Lying;
    OnLoseBalance.Raise();
}

void Ragdoll::Stand()
{
    if (balanced())
        return;
    _balance = Balance::Standing;
    OnRegainBalance.Raise();
}

REFLECT(Muscle, Component)
{
    FIELDS(Muscle, bone, hangsOn, minAngles, maxAngles)
    type.Field("additionalBody", &Muscle::additionalBody).Optional();
    type.Field("rebuildBody", &Muscle::rebuildBody).Optional();
}

REFLECT(Ragdoll, Component) { FIELDS(Ragdoll, fallSpeed, lyingTime, getUpFromBack, getUpFromBelly) }

} // namespace platform
