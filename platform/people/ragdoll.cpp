#include "platform/people/ragdoll.h"

#include "platform/game.h"
#include "platform/scene/layers.h"

#include <algorithm>
#include <array>

namespace platform
{

namespace
{

/// Metres a second below which he lies still.
constexpr float StillSpeed = 0.3f;
/// Seconds in which the way it lay turns into the beginning of the clip that gets it up.
constexpr float BlendTime = 0.4f;
/// Without such a clip the whole way up is a blend.
constexpr float PlainGetUpTime = 1;
/// From the ground to the middle of hips that lie on it.
constexpr float LyingHeight = 0.1f;
/// A limb so far off its joint (m) hangs on the other side of something.
constexpr float Torn = 0.25f;
/// The library needs more rounds than the game asks for.
constexpr int RoundsForEachIteration = 5;

} // namespace

// ---- Muscle -------------------------------------------------------------------------------------------------

void Muscle::Hit(float unpinPower, Vector3 force, Vector3 point)
{
    const Handle<Ragdoll> whole = ragdoll();
    if (unpinPower > 0 && whole && whole->mode() == RagdollMode::Active)
        whole->Fall();
    if (whole)
        whole->Push(*this, force);
    else
        body()->AddForceAt(force, point);
}

void Muscle::OnContactBegin(const Contact& contact)
{
    if (const Handle<Ragdoll> whole = ragdoll())
        whole->Touched(*this, contact);
}

// ---- Parts --------------------------------------------------------------------------------------------------

void Ragdoll::WhenCreated()
{
    _muscles = object().FindAllDown<Muscle>(Inactive::Included);
    _animator = object().FindDown<Animator>(Inactive::Included);
    for (const Handle<Muscle>& muscle : _muscles)
    {
        const Handle<Object> bone = _animator ? _animator->Bone(muscle->bone) : Handle<Object>();
        const Handle<Body> body = muscle->body();
        const Handle<LimbJoint> joint = muscle->object().Find<LimbJoint>();
        if (!bone || !body)
        {
            game().log().Warning(object().name() + " has a muscle without body or bone: " + muscle->object().name());
            continue;
        }
        if (joint)
            joint->SetEnabled(false);
        body->SetKinematic(true);
        _parts.push_back({muscle.get(), body.get(), joint.get(), bone.get(), joint ? joint->stiffness : 0,
                          bone->localPosition(), bone->localRotation()});
    }
    // What a bone hangs on is placed before it.
    const auto depth = [](const Part& part) {
        int count = 0;
        for (const Object* above = part.bone->parent(); above; above = above->parent())
            ++count;
        return count;
    };
    std::ranges::stable_sort(_parts, {}, depth);
    SetInternalCollisions(_internalCollisions);
    SetSolverIterations(_solverIterations);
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

// ---- Switches -----------------------------------------------------------------------------------------------

void Ragdoll::WhenEnabled()
{
    if (!loose())
        PlaceMuscles();
}

void Ragdoll::SetState(RagdollState state)
{
    _state = state;
    if (state == RagdollState::Dead)
        Fall();
}

void Ragdoll::SetMode(RagdollMode mode)
{
    if (_mode == mode)
        return;
    _mode = mode;
    for (const Part& part : _parts)
        part.muscle->object().SetActive(mode != RagdollMode::Disabled);
    if (!loose())
        PlaceMuscles();
}

void Ragdoll::SetSolverIterations(int iterations)
{
    _solverIterations = iterations;
    const int rounds = std::max(iterations, 1) * RoundsForEachIteration;
    for (const Part& part : _parts)
    {
        part.body->SetSolver({.iterations = rounds, .velocityIterations = rounds});
        if (part.joint)
            part.joint->iterations = rounds;
    }
}

void Ragdoll::SetInternalCollisions(bool collide)
{
    _internalCollisions = collide;
    for (const Part& part : _parts)
        part.body->SetFigure(collide ? part.body->life().id() : life().id());
}

// ---- Balance ------------------------------------------------------------------------------------------------

void Ragdoll::Fall()
{
    if (loose())
        return;
    const bool stood = balanced();
    _balance = Balance::Lying;
    _time = _fallingTime = 0;
    Loosen();
    Tense(1);
    if (stood)
        OnLoseBalance.Raise();
}

void Ragdoll::Stand()
{
    if (balanced())
        return;
    _balance = Balance::Standing;
    for (const Part& part : _parts)
    {
        part.bone->SetLocalPosition(part.restPosition);
        part.bone->SetLocalRotation(part.restRotation);
    }
    Glue();
    PlaceMuscles();
    OnRegainBalance.Raise();
}

void Ragdoll::ResetVelocities()
{
    for (const Handle<Muscle>& muscle : muscles())
    {
        for (const Handle<Body>& body : {muscle->body(), muscle->additionalBody, muscle->rebuildBody})
        {
            if (!body || body->kinematic())
                continue;
            body->SetVelocity({});
            body->SetAngularVelocity({});
        }
    }
}

void Ragdoll::Teleport(Vector3 position, Quaternion rotation)
{
    if (_animator)
        _animator->object().SetPose(position, rotation);
    PlaceMuscles();
}

void Ragdoll::Touched(Muscle& muscle, const Contact& contact)
{
    const Vector3 speed = contact.relativeVelocity();
    // Who walks against something that stands keeps his feet, however he swings his arms. So does who is touched by
    // others that fall or get up: in a crowd they would throw each other down for ever.
    if (_mode != RagdollMode::Active || loose() || !contact.otherBody || Length(speed) < fallSpeed ||
        Length(contact.otherVelocity) < StillSpeed || contact.otherBody->object().Has<Muscle>())
        return;
    float mass = 0;
    for (const Part& part : _parts)
        mass += part.body->mass();
    const float share = contact.otherBody->mass() / (contact.otherBody->mass() + mass);
    Fall();
    for (const Part& part : _parts)
        part.body->AddForce(speed * (part.muscle == &muscle ? 1 : share), ForceMode::VelocityChange);
}

void Ragdoll::Push(const Muscle& muscle, Vector3 force)
{
    // Those that still follow the animation feel nothing.
    if (!loose())
        return;
    float mass = 0;
    for (const Part& part : _parts)
        mass += part.body->mass();
    // An explosion hits all muscles at once, and throws him no farther for it.
    const float speed = std::sqrt(2 * blowWay * Length(force) / mass);
    const float more = speed - _pushSpeed;
    if (more <= 0)
        return;
    _pushSpeed = speed;
    for (const Part& part : _parts)
    {
        // His limbs stay behind.
        const float share = part.muscle == &muscle ? 1.5f : part.muscle->bone > HumanBone::Head ? 0.4f : 1;
        part.body->AddForce(Normalized(force) * (more * share), ForceMode::VelocityChange);
    }
}

void Ragdoll::Tense(float share)
{
    for (const Part& part : _parts)
    {
        if (part.joint)
            part.joint->stiffness = part.stiffness + share * strength * part.body->mass();
    }
}

void Ragdoll::Loosen()
{
    // The animator would only be overwritten.
    if (_animator)
        _animator->SetEnabled(false);
    for (const Part& part : _parts)
    {
        part.body->SetKinematic(false);
        if (part.joint)
            part.joint->SetEnabled(true);
    }
}

void Ragdoll::Glue()
{
    if (_animator)
        _animator->SetEnabled(true);
    for (const Part& part : _parts)
    {
        if (part.joint)
            part.joint->SetEnabled(false);
        part.body->SetKinematic(true);
    }
}

// ---- Each frame ---------------------------------------------------------------------------------------------

void Ragdoll::PlaceMuscles()
{
    for (const Part& part : _parts)
        part.muscle->object().SetPose(part.bone->position(), part.bone->rotation());
}

void Ragdoll::AfterFrame()
{
    if (_mode == RagdollMode::Disabled || _parts.empty())
        return;
    if (_balance == Balance::GettingUp)
        BlendUp();
    if (!loose())
    {
        for (const Part& part : _parts)
            part.body->MoveTo(part.bone->position(), part.bone->rotation());
        return;
    }
    _pushSpeed = 0;
    if (_fallingTime < toppleTime)
    {
        _fallingTime += game().clock().frameTime();
        Tense(std::max(1 - _fallingTime / toppleTime, 0.0f));
    }
    const bool asleep = std::ranges::all_of(_parts, [](const Part& part) { return part.body->sleeping(); });
    if (!asleep)
        PlaceBones();
    // The hips tell: a leg may twitch for minutes.
    const bool still = Length(_parts.front().body->velocity()) < StillSpeed;
    _time = still ? _time + game().clock().frameTime() : 0;
    if (_state == RagdollState::Alive && _time > lyingTime)
        BeginToGetUp();
}

void Ragdoll::PlaceBones()
{
    // The figure goes where its hips are; the bones then stand in the world as their muscles do.
    const Vector3 hips = _parts.front().muscle->object().position();
    _animator->object().SetPosition(hips - Vector3{0, LyingHeight, 0});
    for (const Part& part : _parts)
        part.bone->SetRotation(part.muscle->object().rotation());
    _parts.front().bone->SetPosition(hips);
    // With the torso on top of a car and the legs below it he would ride along: they come through.
    for (const Part& part : _parts)
    {
        if (Distance(part.bone->position(), part.muscle->object().position()) > Torn)
            part.muscle->object().SetPose(part.bone->position(), part.bone->rotation());
    }
}

Vector3 Ragdoll::GroundBelow(Vector3 hips) const
{
    const int mask = game().layers().CollisionMask(_parts.front().muscle->object().layer());
    std::array<RayHit, 8> hits;
    const int count = game().physics().RayAll(hips + Vector3{0, 0.3f, 0}, {0, -1, 0}, 1.5f, mask, hits);
    for (int i = 0; i < count; ++i)
    {
        if (!hits[std::size_t(i)].body)
            return hits[std::size_t(i)].point;
    }
    return hips - Vector3{0, LyingHeight, 0};
}

void Ragdoll::BeginToGetUp()
{
    _balance = Balance::GettingUp;
    _time = 0;
    Object& figure = _animator->object();
    const Object& hips = *_parts.front().bone;
    // On the back it looks towards its feet when it sits up, on the belly towards its head.
    const bool onBack = hips.forward().y > 0;
    const Vector3 facing = onBack ? -hips.up() : hips.up();
    const std::string& clip = onBack ? getUpFromBack : getUpFromBelly;
    const Vector3 hipsPosition = hips.position();
    const Quaternion hipsRotation = hips.rotation();
    figure.SetPose(GroundBelow(hipsPosition), LookRotation(Flat(facing)));
    _parts.front().bone->SetPose(hipsPosition, hipsRotation);
    for (Part& part : _parts)
    {
        part.lyingPosition = part.bone->localPosition();
        part.lyingRotation = part.bone->localRotation();
    }
    Glue();
    _getUpTime = clip.empty() ? 0 : _animator->ClipLength(clip);
    if (_getUpTime > 0)
        _animator->Play(clip);
}

void Ragdoll::BlendUp()
{
    _time += game().clock().frameTime();
    const float blend = _getUpTime > 0 ? BlendTime : PlainGetUpTime;
    const float share = std::min(_time / blend, 1.0f);
    if (share < 1)
    {
        for (const Part& part : _parts)
        {
            const float eased = share * share * (3 - 2 * share);
            part.bone->SetLocalPosition(Lerp(part.lyingPosition, part.bone->localPosition(), eased));
            part.bone->SetLocalRotation(Slerp(part.lyingRotation, part.bone->localRotation(), eased));
        }
    }
    if (_time < std::max(_getUpTime, blend))
        return;
    _balance = Balance::Standing;
    OnRegainBalance.Raise();
}

// ---- Data ---------------------------------------------------------------------------------------------------

REFLECT(Muscle, Component)
{
    FIELDS(Muscle, bone)
    type.Field("additionalBody", &Muscle::additionalBody).Optional();
    type.Field("rebuildBody", &Muscle::rebuildBody).Optional();
}

REFLECT(Ragdoll, Component)
{
    FIELDS(Ragdoll, fallSpeed, lyingTime, blowWay, toppleTime, strength, getUpFromBack, getUpFromBelly)
}

} // namespace platform
