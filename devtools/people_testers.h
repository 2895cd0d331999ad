#pragma once

#include "core/names.h"
#include "platform/base/routines.h"
#include "platform/base/tweens.h"
#include "platform/scene/scene.h"

#include <vector>

namespace platform
{
class Animator;
class Npc;
class Ragdoll;
} // namespace platform

namespace game
{

class RiggedActor;

/// Writes into the log what goes on in the mind beside it.
class AIDebuger : public Component
{
    REFLECTED(AIDebuger)
public:
    void WhenCreated() override;
    void Print();

private:
    Handle<Npc> _ai;
};

/// Whoever dies below its object stands where he began, a little later.
class AutoRespawn : public Component
{
    REFLECTED(AutoRespawn)
public:
    void WhenCreated() override;

private:
    void OnDied();
    Routine Respawning();

    Handle<Npc> _ai;
    Handle<Ragdoll> _ragdoll;
    Vector3 _position;
    Quaternion _rotation;
};

/// Has somebody stand about.
class BotController : public Component
{
    REFLECTED(BotController)
public:
    Handle<Object> bot;

    void DoIdle();
};

/// Sends somebody on his way.
class NpcMovingTest : public Component
{
    REFLECTED(NpcMovingTest)
public:
    Handle<Npc> npc;
    std::vector<Handle<Object>> waypoints;
    Handle<Object> destination;

    void Waypoints();
    void Destination();
};

/// A figure takes the place and the pose of somebody with a mind, and moves from there to its own.
class NpcPoserTest : public Component
{
    REFLECTED(NpcPoserTest)
public:
    Handle<RiggedActor> actor;
    /// The figure below somebody's object.
    Handle<Object> npc;
    /// Where the actor ends.
    Handle<Object> target;
    Handle<Animator> anim;

    void WhenCreated() override;
    void Replace();
    void Restore();

private:
    /// Whatever Replace has begun.
    void Stop();
    Routine Replacing();

    Vector3 _actorPosition;
    Quaternion _actorRotation;
    RoutineHandle _replacing;
    Tween _animation;
};

} // namespace game
