/*
 * Runs a walking figure through its spawns, orders and levels of detail. Init looks up body,
 * ragdoll and mind once; Respawn shows the figure, moves it and resets it to alive, while Release
 * stops the ragdoll and hides it. Orders go to the brain unchecked, so they need a figure that has
 * one; spawning, voice and levels also work without. A level is applied as a whole set and
 * remembered, so asking for it again changes nothing.
 */
#include "world/units/human_bot_unit.h"

#include "platform/game.h"
#include "platform/ways/navmesh.h"
#include "player/figures/outfit.h"
#include "world/npc/npc_reaction_extension.h"

#include <algorithm>

namespace game
{

// ---- In and out of the world

void HumanBotUnit::Init(Object& npc)
{
    _id = npc.id();
    _root = npc;
    _ragdoll = npc.FindDown<Ragdoll>(Inactive::Included);
    _brain = npc.FindDown<Npc>(Inactive::Included);
    // An animator is required, on the figure or below it: the result is used at once.
    _model = npc.FindDown<Animator>(Inactive::Included)->object();
    _spawnTime = npc.game().clock().time();
    _isSpawned = true;
    // Kept because full optimization turns the look off; Reset and the other levels restore it
    // from here.
    _lookAtTarget = _brain && _brain->headLook();
    if (_brain)
    {
        _reactions = _brain->object().Find<NpcReactionExtension>();
        _mapIcon.Init(_brain->object());
    }
}

float HumanBotUnit::lifetime() const { return _root->game().clock().time() - _spawnTime; }

bool HumanBotUnit::CanMove() const { return IsActive() && _brain->agent() && _brain->agent()->active(); }

float HumanBotUnit::GetDistance(Vector3 place) const
{
    float nearest = IUnit::GetDistance(place);
    if (!_brain || _brain->wanderType() != WanderType::Waypoints)
        return nearest;
    // Who walks a route is as near as its closest point: 40 m away himself, with a waypoint at 10
    // m, he counts as 10 m away.
    for (const Vector3 waypoint : _brain->waypoints())
        nearest = std::min(nearest, Distance(waypoint, place));
    return nearest;
}

void HumanBotUnit::Respawn(Vector3 position, Quaternion rotation)
{
    if (!_root)
        return;
    _isSpawned = true;
    Show();
    Teleport(position, rotation);
    // Comes after the move, so that velocities are cleared once the ragdoll is in its new place.
    Reset();
    _spawnTime = _root->game().clock().time();
}

void HumanBotUnit::Release()
{
    if (_ragdoll)
        _ragdoll->SetMode(RagdollMode::Disabled);
    Hide();
    _isSpawned = false;
}

void HumanBotUnit::Teleport(Vector3 position, Quaternion rotation)
{
    // Agent, figure and ragdoll are each moved; the root stays where it is.
    if (_brain && _brain->agent())
        _brain->agent()->Warp(position);
    _model->SetPose(position, rotation);
    if (_ragdoll)
        _ragdoll->Teleport(position, rotation);
}

void HumanBotUnit::Reset()
{
    if (_ragdoll)
    {
        _ragdoll->Stand();
        _ragdoll->SetState(RagdollState::Alive);
        _ragdoll->SetInternalCollisions(false);
        _ragdoll->SetSolverIterations(3);
        _ragdoll->SetMode(RagdollMode::Active);
        _ragdoll->ResetVelocities();
    }
    if (_brain)
    {
        _brain->Reset();
        _brain->SetHeadLook(_lookAtTarget);
        // Who died lying comes back on his feet.
        if (const Handle<NavAgent> agent = _brain->agent())
        {
            agent->SetEnabled(true);
            agent->SetAvoidance(Avoidance::High);
        }
    }
    // Matches none of the three levels, so the next one asked for is applied in full, even if it
    // was also the last before the reset.
    _optimization = NpcOptimizationState::Undefined;
}

void HumanBotUnit::Dress() { outfit()->PutOn(*_model); }

// ---- Orders

void HumanBotUnit::SetStartingHealth(int health)
{
    _brain->SetStartingHealth(health);
    // Set along with the starting value, or he would keep the health he had.
    _brain->SetHealth(health);
}

void HumanBotUnit::Follow(Vector3 position)
{
    _brain->SetMoving(true);
    _brain->ResumeMovement();
    _brain->SetDestination(position);
}

void HumanBotUnit::SetIdleState()
{
    // Where he stands now becomes his home, in place of the one he had.
    UpdateStartingPosition();
    _brain->StopMovement();
    _brain->SetReachedDestination(true);
    _brain->SetMoving(false);
    _brain->SetIdleActive(true);
}

void HumanBotUnit::SetIdleStateWithOverride(int id)
{
    // Chosen before idling is switched on, so that it begins with this animation.
    OverrideIdleAnimation(id);
    SetIdleState();
}

void HumanBotUnit::SetIdleStateWithOverride(std::span<const int> ids) { SetIdleStateWithOverride(Draw(ids)); }

void HumanBotUnit::SetWanderStationary()
{
    SetIdleState();
    _brain->SetWanderType(WanderType::Stationary);
}

void HumanBotUnit::SetWanderDynamic()
{
    ResumeMovement();
    _brain->SetWanderType(WanderType::Dynamic);
}

void HumanBotUnit::ResumeMovement()
{
    _brain->SetMoving(true);
    // SetIdleState sets this too; the two methods differ in the moving and idle flags and in
    // whether movement is stopped or resumed.
    _brain->SetReachedDestination(true);
    _brain->SetIdleActive(false);
    _brain->ResumeMovement();
}

void HumanBotUnit::StartFollowCompanion(const Handle<Object>& followTarget)
{
    ResumeMovement();
    _brain->SetBehaviour(NpcBehaviour::Companion);
    _brain->SetFollowTarget(followTarget);
}

void HumanBotUnit::StopFollowCompanion(NpcBehaviour newBehaviour)
{
    _brain->SetBehaviour(newBehaviour);
    _brain->ClearTarget();
}

// ---- Body

int HumanBotUnit::Draw(std::span<const int> ids) const
{
    // The ids must not be empty, as there would be nothing to draw.
    return ids[std::size_t(_root->game().random().Index(int(ids.size())))];
}

void HumanBotUnit::PlayEmoteAnimation(std::span<const int> ids) { PlayEmoteAnimation(Draw(ids)); }

int HumanBotUnit::GetRandomIdleAnimationId() const
{
    // Idle animations are numbered from 1, not 0.
    return _root->game().random().Int(1, _brain->idleAnimationCount());
}

void HumanBotUnit::OverrideIdleAnimation(std::span<const int> ids) { OverrideIdleAnimation(Draw(ids)); }

bool HumanBotUnit::TryActivateItem(int id)
{
    const bool has = _brain->HasItem(id);
    if (has)
        _brain->ShowItem(id);
    return has;
}

// ---- Voice

void HumanBotUnit::PlayPositiveReactionSound()
{
    if (_reactions)
        _reactions->PlayPositiveReaction();
}

void HumanBotUnit::PlayNegativeReactionSound()
{
    if (_reactions)
        _reactions->PlayNegativeReaction();
}

void HumanBotUnit::StartPlayerDetection()
{
    if (_reactions)
        _reactions->PlayerDetectionStart();
}

void HumanBotUnit::StopPlayerDetection()
{
    if (_reactions)
        _reactions->PlayerDetectionStop();
}

// ---- Levels

struct HumanBotUnit::Level
{
    int solverIterations;
    RagdollMode mode;
    bool looks;
    Avoidance avoidance;
    // False only at full optimization.
    bool thinks;
};

void HumanBotUnit::Apply(NpcOptimizationState state, const Level& level)
{
    // A look changed through SetLookAtState therefore lasts until the level really changes.
    if (_optimization == state)
        return;
    // Noted before the parts are checked: who has neither ragdoll nor brain still has a level.
    _optimization = state;
    if (_ragdoll)
    {
        _ragdoll->SetSolverIterations(level.solverIterations);
        _ragdoll->SetMode(level.mode);
    }
    if (!_brain)
        return;
    _brain->SetHeadLook(level.looks);
    if (const Handle<NavAgent> agent = _brain->agent())
        agent->SetAvoidance(level.avoidance);
    _brain->SetActivated(level.thinks);
}

void HumanBotUnit::ActivateFullOptimization()
{
    // The look is off here, whatever the template says.
    Apply(NpcOptimizationState::Full, {0, RagdollMode::Disabled, false, Avoidance::None, false});
}

void HumanBotUnit::ActivateMediumOptimization()
{
    // He still thinks and avoids others, but with one solver iteration instead of three and a
    // kinematic ragdoll.
    Apply(NpcOptimizationState::Medium, {1, RagdollMode::Kinematic, _lookAtTarget, Avoidance::Medium, true});
}

void HumanBotUnit::DeactivateOptimization()
{
    // The same iterations, ragdoll mode, look and avoidance that Reset gives to a fresh spawn.
    Apply(NpcOptimizationState::None, {3, RagdollMode::Active, _lookAtTarget, Avoidance::High, true});
}

} // namespace game
