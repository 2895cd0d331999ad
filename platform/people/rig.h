#pragma once

#include "platform/base/map.h"
#include "platform/people/animation.h"

#include <array>

namespace platform
{

/// What bends figures over their animation: to a weapon, to a steering wheel, to somebody they look at. Everything here
/// runs after the other after-frame hooks, in which figures follow their seats. A weight of 0 leaves the animated pose.
/// Elbows and knees turn about the x axes of their bones.

// ---- Constraints --------------------------------------------------------------------------------------------

/// Its weight goes for all constraints below it too.
class RigLayer : public Component
{
    REFLECTED(RigLayer)
public:
    float weight = 1;
};

/// Turns its object so that it looks at the target.
class AimConstraint : public Component
{
    REFLECTED(AimConstraint)
public:
    static constexpr int Order = 910;

    float weight = 1;
    Handle<Object> target;

    void AfterFrame() override;
};

/// On a hand: bends the arm until the hand lies at the target, turned as the target is. After the aiming, since hands
/// hold what is aimed.
class HandConstraint : public Component
{
    REFLECTED(HandConstraint)
public:
    static constexpr int Order = 920;

    float weight = 1;
    Handle<Object> target;

    void AfterFrame() override;
};

// ---- The whole body -----------------------------------------------------------------------------------------

ENUMERATION(BodyEffector, Body, LeftShoulder, RightShoulder, LeftThigh, RightThigh, LeftHand, RightHand, LeftFoot,
            RightFoot)
ENUMERATION(LimbChain, LeftArm, RightArm, LeftLeg, RightLeg)

struct EffectorGoal
{
    REFLECTED(EffectorGoal)
    Handle<Object> target;
    float positionWeight = 0;
    /// Body, hands and feet turn as the target is turned.
    float rotationWeight = 0;
    /// Moving the body or a part of it takes the limbs along; otherwise hands and feet without targets stay where the
    /// animation has them.
    bool effectChildNodes = false;
};

/// Elbow or knee points there.
struct BendGoal
{
    REFLECTED(BendGoal)
    Handle<Object> goal;
    float weight = 0;
};

/// Bends a whole figure to targets: first hips and chest, then each limb. What is out of reach is reached for, and
/// nothing stretches. On an object with HumanBones on it or below it.
class BodySolver : public Component
{
    REFLECTED(BodySolver)
public:
    static constexpr int Order = 930;

    /// Over all others.
    float positionWeight = 1;
    /// How far the head keeps the way it looks while the body turns below it.
    float headRotationWeight = 0;

    Map<BodyEffector, EffectorGoal> effectors;
    Map<LimbChain, BendGoal> bends;

    void WhenCreated() override;
    void AfterFrame() override;

private:
    /// By effector, null for those that pull at nothing.
    using Goals = std::array<const EffectorGoal*, 9>;
    void MoveBody(const Goals& goals, float overall);

    std::array<Handle<Object>, HumanBoneCount> _bones;
};

/// Turns the head to a target, as far as a neck can. Who is behind is not looked at.
class LookAtSolver : public Component
{
    REFLECTED(LookAtSolver)
public:
    static constexpr int Order = 940;

    Handle<Object> target;
    float weight = 1;

    void WhenCreated() override;
    void AfterFrame() override;

private:
    Handle<Object> _head;
};

/// Leans the chest into the movement when a figure starts, turns and stops.
class BodyTilt : public Component
{
    REFLECTED(BodyTilt)
public:
    static constexpr int Order = 905;

    void WhenCreated() override;
    void WhenEnabled() override { _isNew = true; }
    void AfterFrame() override;

private:
    Handle<Object> _chest;
    bool _isNew = true;
    Vector3 _position;
    /// Metres a second: the second goes after the first, and the difference is what leans.
    Vector3 _velocity;
    Vector3 _change;
    Vector3 _late;
    Vector3 _lateChange;
};

/// Takes over the pose of another figure; afterwards the bones are the animation's again.
class Poser : public Component
{
    REFLECTED(Poser)
public:
    static constexpr int Order = 900;

    Handle<Object> root;
    float weight = 1;

    /// Finds the bones of the present root. Call it after each change of it.
    void AutoMapping();

    void AfterFrame() override;

private:
    struct Pair
    {
        Handle<Object> own;
        Handle<Object> other;
    };
    std::vector<Pair> _bones;
};

} // namespace platform
