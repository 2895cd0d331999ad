/*
 * Small testers for people, most of them run by hand through the operations registered at the end.
 * They print an Npc's state, bring a dead one back to its starting place, make one idle, send one
 * along waypoints or to a destination, and swap an npc for an actor that blends out of its pose.
 * Each drives objects that are set or found beforehand and mostly doesn't test for them. The
 * respawn and the swap are routines that go on over several frames.
 */
#include "devtools/people_testers.h"

#include "platform/base/text.h"
#include "platform/game.h"
#include "platform/people/npc.h"
#include "platform/people/ragdoll.h"
#include "platform/physics/physics.h"
#include "platform/ways/navmesh.h"
#include "player/figures/rigged_actor.h"

namespace game
{

// ---- AIDebuger

void AIDebuger::WhenCreated() { _ai = object().Find<Npc>(); }

// Needs an Npc on the same object, found in WhenCreated. The text is gathered whole and logged as
// one message.
void AIDebuger::Print()
{
    const NavAgent& agent = *_ai->agent();
    const bool hasPath = agent.active() && !agent.arrived();
    const bool isAttackState = agent.active() && !_ai->attacking() && _ai->inCombat();
    std::string text = Format("[AI {0}] Is Attack State: {1}, Can Attack: {2} \n", object().name(), isAttackState,
                              _ai->inCombat() && !_ai->dead());
    // The remaining distance is the straight line to the destination, not the length of the path:
    // 3 metres east and 4 north give 5. Without a path it is 0.
    text += Format("Distance: {0}, Remaining Distance: {1}\n", _ai->DistanceToTarget(),
                   hasPath ? Distance(agent.destination(), _ai->object().position()) : 0);
    const Handle<Object>& obstruction = _ai->obstruction();
    text += Format("Obstructed: {0} ({1}) \n", _ai->targetObstructed(), obstruction ? obstruction->name() : "");
    text +=
        Format("States: {0} (Behaviour), {1} (Combat) \n", _ai->behaviour(), _ai->inCombat() ? "Active" : "NotActive");
    text += "Targets: ";
    // Appends one line per role; an unset handle prints as "Empty" and isn't followed.
    const auto name = [&](const Handle<Object>& target, const char* role) {
        text += (target ? target->name() : "Empty") + " (" + role + ")\n";
    };
    name(_ai->target(), "CurrentTarget");
    name(_ai->followTarget(), "ForceTransform");
    name(_ai->lastAttacker(), "LastAttacker");
    name(_ai->lookAtTarget(), "LookAtTarget");
    text += " \n";
    text += Format("Wander: {0}\n", _ai->wanderType());
    text += Format("Timing: Wait: {0}, Timer: {1} Max: {2}, Min: {3}\n", _ai->standingTime(), _ai->standsUntil(),
                   _ai->maxPause(), _ai->minPause());
    text += Format("Idle: Activated: {0}, IsMoving: {1}\n", _ai->idleActive(), _ai->moving());
    text += Format("Movement: {0}, Speed: {1}\n", _ai->movementState(), agent.speed());
    text += Format("Destination: {0}, DesVel: {1}\n", agent.destination(), agent.velocity());
    text += Format("Has Path: {0}", hasPath);
    game().log().Info(text);
}

// ---- AutoRespawn

void AutoRespawn::WhenCreated()
{
    _ai = object().FindDown<Npc>();
    _ragdoll = object().FindDown<Ragdoll>();
    // The place to return to is the ragdoll's at creation, not where the Npc dies.
    _position = _ragdoll->object().position();
    _rotation = _ragdoll->object().rotation();
    _ai->OnDied.Add(this, &AutoRespawn::OnDied);
}

void AutoRespawn::OnDied() { StartRoutine(Respawning()); }

Routine AutoRespawn::Respawning()
{
    constexpr float RespawnTime = 3;
    co_await Seconds(RespawnTime);
    _ragdoll->ResetVelocities();
    _ragdoll->Stand();
    _ragdoll->SetState(RagdollState::Alive);
    // Ragdoll, Npc object and navigation agent are each moved to the saved place, so that none
    // stays where the body fell.
    _ragdoll->Teleport(_position, _rotation);
    _ai->object().SetPose(_position, _rotation);
    _ai->agent()->Warp(_position);
    // Last, so that the Npc starts over with its body and agent already in place.
    _ai->Reset();
}

// ---- Ways

void BotController::DoIdle()
{
    constexpr int Idle = 2;
    constexpr float Long = 9999;
    Npc& ai = *bot->FindDown<Npc>();
    ai.SetIdleAnimation(Idle);
    ai.SetIdleActive(true);
    // Home becomes the spot where it stands now.
    ai.SetHome(ai.object().position());
    ai.StopMovement();
    ai.StandFor(Long);
    ai.SetMoving(false);
}

void NpcMovingTest::Waypoints()
{
    npc->ClearTarget();
    // Without this a second run would add the same waypoints again behind the old ones.
    npc->ClearWaypoints();
    npc->SetWanderType(WanderType::Waypoints);
    for (const Handle<Object>& waypoint : waypoints)
        npc->AddWaypoint(waypoint->position());
}

void NpcMovingTest::Destination()
{
    npc->ClearTarget();
    npc->SetWanderType(WanderType::Destination);
    npc->SetDestination(destination->position());
}

// ---- NpcPoserTest

void NpcPoserTest::WhenCreated()
{
    // Restore puts the actor back here, so this is read before anything moves it.
    _actorPosition = actor->object().position();
    _actorRotation = actor->object().rotation();
    actor->object().SetActive(false);
    npc->SetActive(true);
}

// Ends both stages of a swap: the routine that prepares it and the blend that the routine leaves
// running.
void NpcPoserTest::Stop()
{
    _replacing.Stop();
    _animation.Stop();
}

void NpcPoserTest::Replace()
{
    // A swap still under way would otherwise go on moving the actor alongside the new one.
    Stop();
    _replacing = StartRoutine(Replacing());
}

Routine NpcPoserTest::Replacing()
{
    constexpr float Pause = 0.1f;
    constexpr float Duration = 10;
    co_await Seconds(Pause);
    // Read after the pause, so that the actor starts from where the npc is at the moment of the
    // swap.
    const Vector3 startPosition = npc->position();
    const Quaternion startRotation = npc->rotation();
    anim->SetEnabled(false);
    actor->object().SetActive(true);
    actor->FallingLoop();
    // At weight 1 the actor begins in the npc's pose. This comes before the npc is hidden along
    // with its parent.
    actor->SetPoseRoot(npc, 1);
    npc->parent()->SetActive(false);
    // The anim stays off from before the actor appears until the next frame.
    co_await NextFrame();
    anim->SetEnabled(true);
    // The start pose is captured by value, because the routine ends here while the blend goes on
    // for ten seconds. The target is read anew at each step, so it may move. At a share of 0.25
    // the actor has a pose weight of 0.75 and is a quarter of the way there.
    _animation = game().tweens().Value(0.0f, 1.0f, {.duration = Duration, .owner = life()}, [=, this](float share) {
        actor->SetPoseWeight(1 - share);
        actor->object().SetPose(Lerp(startPosition, target->position(), share),
                                Slerp(startRotation, target->rotation(), share));
    });
}

void NpcPoserTest::Restore()
{
    // First of all, or a running blend would overwrite the weight and pose set below. During the
    // initial pause this cancels the swap before anything has changed.
    Stop();
    actor->SetPoseWeight(0);
    actor->object().SetPose(_actorPosition, _actorRotation);
    actor->object().SetActive(false);
    npc->parent()->SetActive(true);
}

REFLECT(AIDebuger, Component) { type.Operation("Print", &AIDebuger::Print); }

REFLECT(AutoRespawn, Component) {}

REFLECT(BotController, Component)
{
    FIELDS(BotController, bot)
    type.Operation("DoIdle", &BotController::DoIdle);
}

REFLECT(NpcMovingTest, Component)
{
    FIELDS(NpcMovingTest, npc, waypoints, destination)
    type.Operation("Waypoints", &NpcMovingTest::Waypoints);
    type.Operation("Destination", &NpcMovingTest::Destination);
}

REFLECT(NpcPoserTest, Component)
{
    FIELDS(NpcPoserTest, actor, npc, target, anim)
    type.Operation("Replace", &NpcPoserTest::Replace);
    type.Operation("Restore", &NpcPoserTest::Restore);
}

} // namespace game
