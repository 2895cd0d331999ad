/*
 * Passes damage on to the Npc beside it and raises that Npc's events again as its own, so
 * listeners need only IDamage.
 */
#include "world/npc/npc_simple_damage_extension.h"

#include "flow/damage/damage_handler.h"
#include "flow/game_play_handler.h"

namespace game
{

void NpcSimpleDamageExtension::WhenCreated()
{
    _ai = object().Find<Npc>();
    if (!GamePlayHandler::Instance)
        return;
    _damageHandler = &GamePlayHandler::Instance->damageHandler();
    _ai->OnDied.AddFor(life(), [this] { _onDead.Raise(); });
    _ai->OnDamaged.AddFor(life(), [this] { _onDamaged.Raise(); });
    _ai->OnEnabled.AddFor(life(), [this] { _onReset.Raise(); });
}

float NpcSimpleDamageExtension::GetHealthPercent() const
{
    // A maximum of zero gives 0 instead of a division by zero; 30 of 120 gives 0.25.
    return GetMaxHealth() > 0 ? float(GetHealth()) / float(GetMaxHealth()) : 0;
}

bool NpcSimpleDamageExtension::DoDamage(int amount, const Handle<Object>& target, bool criticalHit)
{
    // The handler is null if no GamePlayHandler existed at creation.
    if (_isImmortal || !_damageHandler)
        return false;
    const Attacker attacker = _damageHandler->GetAttacker(target);
    _ai->Damage(amount, attacker.TargetType, attacker.Target, 0, criticalHit);
    return true;
}

REFLECT(NpcSimpleDamageExtension, Component) {}

} // namespace game
