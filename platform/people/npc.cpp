#include "platform/people/npc.h"

#include "platform/game.h"
#include "platform/people/ragdoll.h"

#include <algorithm>

namespace platform
{

// ---- Parts of the body --------------------------------------------------------------------------------------

void DamageArea::Damage(int amount, std::optional<TargetType> attackerType, const Handle<Object>& attacker,
                        int ragdollForce, bool critical)
{
    if (_npc)
        _npc->Damage(amount, attackerType, attacker, ragdollForce, critical);
}

void DamageArea::CreateHitEffect(Vector3 point)
{
    if (_npc)
        _npc->CreateHitEffect(point, object());
}

// ---- Life ---------------------------------------------------------------------------------------------------

void Npc::WhenCreated()
{
    _animator = object().Find<Animator>();
    _ragdoll = object().FindUp<Ragdoll>();
    if (_ragdoll)
    {
        for (const Handle<Muscle>& muscle : _ragdoll->object().FindAllDown<Muscle>(Inactive::Included))
        {
            for (const Handle<Collider>& collider : muscle->object().FindAllDown<Collider>(Inactive::Included))
            {
                collider->object().Add<DamageArea>()._npc = this;
                _bodyParts.push_back(collider);
            }
        }
    }
    Reset();
}

void Npc::WhenStarted() { _initialised = true; }

void Npc::WhenEnabled() { OnEnabled.Raise(); }

void Npc::Damage(int amount, std::optional<TargetType>, const Handle<Object>& attacker, int ragdollForce, bool)
{
    if (_dead)
        return;
    _lastAttacker = attacker;
    _health = std::max(_health - amount, 0);
    _dead = _health == 0;
    if (ragdollForce > 0 && _ragdoll && attacker)
    {
        if (const Handle<Muscle> chest = _ragdoll->MuscleOf(HumanBone::Chest))
        {
            const Vector3 away = chest->object().position() - attacker->position();
            chest->Hit(1, Normalized(Vector3{away.x, 0, away.z}) * float(ragdollForce), chest->object().position());
        }
    }
    OnDamaged.Raise();
    if (_dead)
        OnDied.Raise();
}

void Npc::Kill() { Damage(_health, std::nullopt, _lastAttacker); }

void Npc::CreateHitEffect(Vector3 point, Object& attachedTo)
{
    if (hitEffect)
        game().world().Instantiate(*hitEffect, point, Quaternion(), &attachedTo);
}

// ---- Switches -----------------------------------------------------------------------------------------------

void Npc::Reset()
{
    _mind = {.behaviour = settings->behaviour,
             .confidence = settings->confidence,
             .relationToPlayer = settings->relationToPlayer,
             .wanderType = settings->wanderType,
             .movementState = MovementState::Walk,
             .walkSpeed = settings->walkSpeed,
             .runSpeed = settings->runSpeed,
             .headLook = settings->headLook};
    _startingHealth = settings->health;
    _health = _startingHealth;
    _dead = false;
    _lastAttacker = {};
}

// ---- Data ---------------------------------------------------------------------------------------------------

REFLECT_FIELDS(NpcAttack, clip, hitTime, reach, damage, pause)
REFLECT_FIELDS(NpcEmote, id, clip)
REFLECT_FIELDS(NpcItem, id, object)

REFLECT(NpcSettings, Asset)
{
    FIELDS(NpcSettings, health, walkSpeed, runSpeed, detectionRadius, chaseRadius, stoppingDistance, behaviour,
           confidence, relationToPlayer, wanderType, wanderRadius, minPause, maxPause, headLook, weaponType, attacks,
           emotes, idleAnimations, hitAnimations, combatHitAnimations, rangedCombatHitAnimations)
}

REFLECT(DamageArea, Component) {}

REFLECT(Npc, Component)
{
    FIELDS(Npc, settings, items)
    type.Field("hitEffect", &Npc::hitEffect).Optional();
}

} // namespace platform
