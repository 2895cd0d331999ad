/*
 * Bends the bones of animated figures each frame: it reads the pose as it stands, works out new
 * rotations and hands them to Animators::Bend. Arms and legs share one two-bone solution, Reach,
 * which both the hand constraint and the whole-body solver call. The whole-body solver moves hips,
 * chest and head first and the limbs last, because the limbs hang from what moved. Steps read
 * positions again after earlier bends, so their order matters, and so do the Order values in the
 * header.
 */
#include "platform/people/rig.h"

#include "platform/game.h"

#include <algorithm>
#include <cmath>

namespace platform
{
namespace
{

// References, not handles: whoever builds one must already know that all three bones exist and
// that the upper one has a parent, into whose space Reach turns.
struct Limb
{
    Object& upper;
    Object& lower;
    /// Hand or foot.
    Object& end;
    /// Where elbow or knee points by itself, as the bone sees it that the limb hangs on.
    Vector3 bendsTo;
    /// 1 for knees, which close backwards, -1 for elbows.
    float side;
};

struct Goal
{
    Vector3 position;
    Quaternion rotation;
    float positionWeight;
    float rotationWeight;
};

/// The way a bone stands when the next one lies in the direction and the joint between them turns about the hinge.
Quaternion Lay(const Object& next, Vector3 direction, Vector3 hinge)
{
    // The inner rotation tells how the next bone lies in this one's own axes, with x as the hinge.
    // Undoing it and then looking along the direction brings the two into line, whatever axis the
    // rig lays its bones along.
    return LookRotation(direction, hinge) * Inverse(LookRotation(next.localPosition(), Vector3::Right));
}

// Treats the limb as a triangle whose sides are the two bone lengths and the way to the goal.
// Lengths are measured from the present pose, so nothing stretches. Position and rotation are
// apart: with positionWeight 0 only the end bone turns.
void Reach(const Limb& limb, const Goal& goal, const BendGoal* bend = nullptr)
{
    Animators& animators = limb.upper.game().animators();
    const Quaternion parent = limb.upper.parent()->rotation();
    Quaternion upper = limb.upper.localRotation();
    Quaternion lower = limb.lower.localRotation();
    const Vector3 root = limb.upper.position();
    const Vector3 way = goal.position - root;
    if (const Vector3 line = Normalized(way); goal.positionWeight > 0 && line != Vector3::Zero)
    {
        const float upperLength = Distance(root, limb.lower.position());
        const float lowerLength = Distance(limb.lower.position(), limb.end.position());
        // Keeps the triangle possible. Bones of 0.3 and 0.25 allow 0.051 to 0.5499, so a goal 2
        // metres off leaves the limb all but straight and pointing at it.
        const float distance =
            std::clamp(Length(way), std::abs(upperLength - lowerLength) + 0.001f, upperLength + lowerLength - 0.0001f);

        Vector3 towards = parent * limb.bendsTo;
        if (const Object* const point = bend ? bend->goal.get() : nullptr)
            towards = Lerp(towards, Normalized(point->position() - root), bend->weight);
        const Vector3 out = Normalized(ProjectOnPlane(towards, line));
        const Vector3 hinge = Cross(out, line) * limb.side;

        // Law of cosines: how far along the line the elbow or knee lies. Both bones 0.3 and
        // distance 0.5 give ahead 0.25 and aside 0.166.
        const float ahead =
            (upperLength * upperLength + distance * distance - lowerLength * lowerLength) / (2 * distance);
        const float aside = std::sqrt(std::max(upperLength * upperLength - ahead * ahead, 0.0f));
        const Vector3 joint = line * ahead + out * aside;
        const Quaternion upperInWorld = Lay(limb.lower, joint, hinge);
        const Quaternion lowerInWorld = Lay(limb.end, line * distance - joint, hinge);
        // Blended in local space, joint by joint. The lower bone is worked out against the full
        // upper rotation, not the blended one, so weight 1 lands on a goal within reach and less
        // goes part of the way.
        upper = Slerp(upper, Inverse(parent) * upperInWorld, goal.positionWeight);
        lower = Slerp(lower, Inverse(upperInWorld) * lowerInWorld, goal.positionWeight);
        animators.Bend(limb.upper, upper);
        animators.Bend(limb.lower, lower);
    }
    if (goal.rotationWeight > 0)
    {
        const Quaternion end = Inverse(parent * upper * lower) * goal.rotation;
        animators.Bend(limb.end, Slerp(limb.end.localRotation(), end, goal.rotationWeight));
    }
}

/// Relative to the chest: elbows hang, a little outwards and back.
constexpr Vector3 LeftElbow{-0.6f, -1, -0.4f};
constexpr Vector3 RightElbow{0.6f, -1, -0.4f};

float WithLayers(float weight, const Object& object)
{
    for (const Object* above = &object; above; above = above->parent())
    {
        if (const RigLayer* const layer = above->Find<RigLayer>().get(); layer && layer->activeAndEnabled())
            weight *= layer->weight;
    }
    return Clamp01(weight);
}

} // namespace

// ---- Constraints --------------------------------------------------------------------------------------------

void AimConstraint::AfterFrame()
{
    const Object* const aim = target.get();
    if (!aim || weight <= 0)
        return;
    const Quaternion parent = object().parent() ? object().parent()->rotation() : Quaternion();
    const Quaternion look = LookRotation(aim->position() - object().position(), parent * Vector3::Up);
    game().animators().Bend(object(),
                            Slerp(object().localRotation(), Inverse(parent) * look, WithLayers(weight, object())));
}

void HandConstraint::AfterFrame()
{
    const Object* const grip = target.get();
    Object* const lower = object().parent();
    Object* const upper = lower ? lower->parent() : nullptr;
    if (!grip || weight <= 0 || !upper || !upper->parent())
        return;
    const float share = WithLayers(weight, object());
    // Which arm it is shows in the upper arm's place below its parent: negative x is the left.
    const Vector3 elbow = upper->localPosition().x < 0 ? LeftElbow : RightElbow;
    Reach({*upper, *lower, object(), elbow, -1}, {grip->position(), grip->rotation(), share, share});
}

// ---- The whole body -----------------------------------------------------------------------------------------

void BodySolver::WhenCreated()
{
    // Indexed by the enum's value. A bone that is not found leaves an empty handle, and then
    // AfterFrame does nothing at all for the figure.
    for (std::size_t i = 0; i < _bones.size(); ++i)
        _bones[i] = HumanBones::Find(object(), HumanBone(i));
}

void BodySolver::AfterFrame()
{
    const float overall = Clamp01(positionWeight);
    if (overall <= 0 || !std::ranges::all_of(_bones, [](const Handle<Object>& bone) { return bool(bone); }))
        return;
    const auto bone = [this](HumanBone which) -> Object& { return *_bones[std::size_t(which)]; };
    const Limb limbs[] = {
        {bone(HumanBone::LeftUpperArm), bone(HumanBone::LeftLowerArm), bone(HumanBone::LeftHand), LeftElbow, -1},
        {bone(HumanBone::RightUpperArm), bone(HumanBone::RightLowerArm), bone(HumanBone::RightHand), RightElbow, -1},
        {bone(HumanBone::LeftUpperLeg), bone(HumanBone::LeftLowerLeg), bone(HumanBone::LeftFoot), {-0.1f, 0, 1}, 1},
        {bone(HumanBone::RightUpperLeg), bone(HumanBone::RightLowerLeg), bone(HumanBone::RightFoot), {0.1f, 0, 1}, 1},
    };

    Goals goals{};
    for (const auto& [effector, goal] : effectors)
    {
        if (goal.target && (goal.positionWeight > 0 || goal.rotationWeight > 0))
            goals[std::size_t(effector)] = &goal;
    }
    std::array<const BendGoal*, 4> bendGoals{};
    for (const auto& [chain, goal] : bends)
        bendGoals[std::size_t(chain)] = &goal;

    // The first five effectors pull at the trunk. One of them without effectChildNodes is enough
    // to hold all hands and feet in place.
    bool moves = false;
    bool holds = false;
    for (std::size_t i = 0; i <= std::size_t(BodyEffector::RightThigh); ++i)
    {
        moves |= goals[i] != nullptr;
        holds |= goals[i] && !goals[i]->effectChildNodes;
    }
    // Must be read before MoveBody: these are the places to which hands and feet go back at full
    // weight when the hips move. Without holding, the weights stay 0 and Reach leaves the limb
    // alone.
    std::array<Goal, 4> ends{};
    for (std::size_t i = 0; holds && i < ends.size(); ++i)
        ends[i] = {limbs[i].end.position(), limbs[i].end.rotation(), 1, 1};
    if (moves)
        MoveBody(goals, overall);
    // LeftHand + i matches the order of limbs and of LimbChain, so i = 2 is the left foot and the
    // left leg. A goal of its own replaces the hold.
    for (std::size_t i = 0; i < ends.size(); ++i)
    {
        // What is reached for may go with the body.
        if (const EffectorGoal* const goal = goals[std::size_t(BodyEffector::LeftHand) + i])
            ends[i] = {goal->target->position(), goal->target->rotation(), Clamp01(goal->positionWeight) * overall,
                       Clamp01(goal->rotationWeight) * overall};
        Reach(limbs[i], ends[i], bendGoals[i]);
    }
}

void BodySolver::MoveBody(const Goals& goals, float overall)
{
    const auto bone = [this](HumanBone which) -> Object& { return *_bones[std::size_t(which)]; };
    Object& hips = bone(HumanBone::Hips);
    Object& chest = bone(HumanBone::Chest);
    Object& head = bone(HumanBone::Head);
    // Taken before anything moves, so that the head can be turned back to it at the end.
    const Quaternion look = head.rotation();
    const auto place = [&](Object& moved, Vector3 position, Quaternion rotation) {
        const Object& parent = *moved.parent();
        game().animators().Bend(moved, parent.ToLocalPoint(position), Inverse(parent.rotation()) * rotation);
    };
    const auto goalOf = [&](BodyEffector effector) { return goals[std::size_t(effector)]; };
    // Where a joint shall be.
    const auto wanted = [&](BodyEffector effector, HumanBone joint) {
        // A joint without a goal wants to stay where it is now, so one thigh or shoulder can be
        // pulled alone.
        const EffectorGoal* const goal = goalOf(effector);
        const Vector3 position = bone(joint).position();
        return goal ? Lerp(position, goal->target->position(), goal->positionWeight * overall) : position;
    };

    if (const EffectorGoal* const body = goalOf(BodyEffector::Body))
        place(hips, Lerp(hips.position(), body->target->position(), body->positionWeight * overall),
              Slerp(hips.rotation(), body->target->rotation(), body->rotationWeight * overall));

    if (goalOf(BodyEffector::LeftThigh) || goalOf(BodyEffector::RightThigh))
    {
        const Vector3 left = bone(HumanBone::LeftUpperLeg).position();
        const Vector3 right = bone(HumanBone::RightUpperLeg).position();
        const Vector3 toLeft = wanted(BodyEffector::LeftThigh, HumanBone::LeftUpperLeg);
        const Vector3 toRight = wanted(BodyEffector::RightThigh, HumanBone::RightUpperLeg);
        // The hips shift by the mean of both thighs' ways and turn with the line between them:
        // left up by 0.2 and right at rest lifts the hips by 0.1 and rolls them.
        place(hips, hips.position() + (toLeft - left + toRight - right) / 2,
              FromToRotation(right - left, toRight - toLeft) * hips.rotation());
    }
    if (goalOf(BodyEffector::LeftShoulder) || goalOf(BodyEffector::RightShoulder))
    {
        const Vector3 pivot = chest.position();
        const Vector3 left = bone(HumanBone::LeftUpperArm).position() - pivot;
        const Vector3 right = bone(HumanBone::RightUpperArm).position() - pivot;
        const Vector3 toLeft = wanted(BodyEffector::LeftShoulder, HumanBone::LeftUpperArm) - pivot;
        const Vector3 toRight = wanted(BodyEffector::RightShoulder, HumanBone::RightUpperArm) - pivot;
        // Two turns about the chest: the first brings the middle between the shoulders into its
        // new direction, the second the line from shoulder to shoulder.
        const Quaternion lean = FromToRotation(left + right, toLeft + toRight);
        const Quaternion turn = FromToRotation(lean * (right - left), toRight - toLeft);
        place(chest, pivot, turn * lean * chest.rotation());
    }
    if (headRotationWeight > 0)
        game().animators().Bend(
            head, Slerp(head.localRotation(), Inverse(chest.rotation()) * look, headRotationWeight * overall));
}

void LookAtSolver::WhenCreated() { _head = HumanBones::Find(object(), HumanBone::Head); }

void LookAtSolver::AfterFrame()
{
    /// Degrees.
    constexpr float NeckTurns = 70;
    constexpr float LetsGo = 100;
    constexpr float LostSight = 140;
    /// Metres from the neck up.
    constexpr float Eyes = 0.15f;

    const Object* const seen = target.get();
    Object* const head = _head.get();
    if (!seen || !head || weight <= 0)
        return;
    const Object& chest = *head->parent();
    const Vector3 way = seen->position() - head->position() - chest.up() * Eyes;
    // Full up to 100 degrees off the chest's forward, half at 120, nothing at 140, so the head
    // eases back rather than snapping when the target goes behind.
    const float share = Clamp01(weight) * (1 - InverseLerp(LetsGo, LostSight, Angle(chest.forward(), way)));
    // Starts from the chest, not from the animated head, and stops at 70 degrees: a target 90
    // degrees aside gets a head turned by 70.
    const Quaternion look = RotateTowards(chest.rotation(), LookRotation(way, chest.up()), NeckTurns);
    game().animators().Bend(*head, Slerp(head->localRotation(), Inverse(chest.rotation()) * look, share));
}

void BodyTilt::WhenCreated() { _chest = HumanBones::Find(object(), HumanBone::Chest); }

void BodyTilt::AfterFrame()
{
    constexpr float FollowTime = 0.12f;
    constexpr float LateTime = 0.3f;
    constexpr float DegreesForSpeed = 5;
    constexpr float Most = 14;
    /// Metres a second: who is faster was put somewhere else.
    constexpr float Fastest = 60;

    Object* const chest = _chest.get();
    if (!chest)
        return;
    const Vector3 position = object().position();
    const float frameTime = game().clock().frameTime();
    if (frameTime > 0)
    {
        const Vector3 velocity = (position - _position) / frameTime;
        // On the first frame _position means nothing yet, and a jump faster than the limit would
        // throw the chest over, so all speeds start from rest.
        if (_isNew || LengthSquared(velocity) > Fastest * Fastest)
            _velocity = _change = _late = _lateChange = Vector3::Zero;
        else
        {
            // The second speed follows the first more slowly. At an even walk they meet and the
            // chest keeps its pose; while the speed changes they differ, and 2 metres a second
            // between them lean it by 10 degrees.
            _velocity = SmoothDamp(_velocity, velocity, _change, FollowTime, frameTime);
            _late = SmoothDamp(_late, _velocity, _lateChange, LateTime, frameTime);
        }
        _position = position;
        _isNew = false;
    }
    const Vector3 lean = ClampLength((_velocity - _late) * DegreesForSpeed, Most);
    const float degrees = Length(lean);
    if (degrees < 0.1f)
        return;
    const Quaternion parent = chest->parent()->rotation();
    const Quaternion tilt = AngleAxis(degrees, Cross(Vector3::Up, lean));
    // The tilt is about a world axis, so it is carried into the parent's space before it meets the
    // local rotation.
    game().animators().Bend(*chest, Inverse(parent) * tilt * parent * chest->localRotation());
}

void Poser::AutoMapping()
{
    _bones.clear();
    if (!root)
        return;
    for (int i = 0; i < HumanBoneCount; ++i)
    {
        const Handle<Object> own = HumanBones::Find(object(), HumanBone(i));
        const Handle<Object> other = HumanBones::Find(*root, HumanBone(i));
        if (own && other)
            _bones.push_back({own, other});
    }
}

void Poser::AfterFrame()
{
    if (weight <= 0)
        return;
    for (const Pair& pair : _bones)
    {
        Object* const own = pair.own.get();
        const Object* const other = pair.other.get();
        if (!own || !other)
            continue;
        // Local poses are copied, so the other figure may stand anywhere and face any way.
        game().animators().Bend(*own, Lerp(own->localPosition(), other->localPosition(), weight),
                                Slerp(own->localRotation(), other->localRotation(), weight));
    }
}

// ---- Data ---------------------------------------------------------------------------------------------------

REFLECT(RigLayer, Component) { FIELDS(RigLayer, weight) }
REFLECT(AimConstraint, Component) { FIELDS(AimConstraint, weight, target) }
REFLECT(HandConstraint, Component) { FIELDS(HandConstraint, weight, target) }
REFLECT_FIELDS(EffectorGoal, target, positionWeight, rotationWeight, effectChildNodes)
REFLECT_FIELDS(BendGoal, goal, weight)
REFLECT(BodySolver, Component) { FIELDS(BodySolver, positionWeight, headRotationWeight, effectors, bends) }
REFLECT(LookAtSolver, Component)
{
    FIELDS(LookAtSolver, weight)
    type.Field("target", &LookAtSolver::target).Optional();
}
REFLECT(BodyTilt, Component) {}
REFLECT(Poser, Component)
{
    FIELDS(Poser, weight)
    type.Field("root", &Poser::root).Optional();
}

} // namespace platform
