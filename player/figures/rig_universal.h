#pragma once

#include "core/names.h"
#include "platform/people/rig.h"

#include <vector>

namespace game
{

struct RigItem
{
    REFLECTED(RigItem)
    BodyEffector effector = BodyEffector::Body;
    Handle<Object> target;
    float positionWeight = 0;
    float rotationWeight = 0;
    bool effectChildNodes = false;
};

struct RigConstraintItem
{
    REFLECTED(RigConstraintItem)
    LimbChain chain = LimbChain::LeftArm;
    Handle<Object> bendGoal;
    float weight = 0;
};

struct RigHeadSettings
{
    REFLECTED(RigHeadSettings)
    Handle<Object> target;
    float weight = 0;

    bool HasTarget() const { return weight > 0 && target; }
};

struct RigSettings
{
    REFLECTED(RigSettings)
    float weight = 1;
    float maintainHeadRotation = 1;
    std::vector<RigItem> items;
    std::vector<RigConstraintItem> constraints;
};

/// How somebody sits, drives, rides or stands at a place: a seat, a phone held up, a bed.
class RigUniversal : public Component
{
    REFLECTED(RigUniversal)
public:
    bool isMain = true;
    /// The middle of the cushion, on seats.
    Handle<Object> pivot;
    /// He stays on the pivot wherever it goes.
    bool isFollowRequired = false;
    bool isTiltingBody = true;
    /// The pivot's movement shows in his pose.
    bool isVelocityRequired = false;
    RigHeadSettings rigHeadSettings;
    RigSettings rigSettings;
    /// Of RiggedActor: driving or falling.
    int loopIndex = 0;
};

} // namespace game
