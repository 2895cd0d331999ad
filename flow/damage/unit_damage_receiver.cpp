/*
 * Lowers the health, with zero as the floor, and tells the listeners.
 */
#include "flow/damage/unit_damage_receiver.h"

#include <algorithm>

namespace game
{

bool UnitDamageReceiver::DoDamage(int amount, const Handle<Object>& attacker, bool)
{
    if (_isDead || _isImmortal)
        return false;
    _lastAttacker = attacker;
    _health = std::max(_health - amount, 0);
    // Set before the events, so that a listener already sees the death, and one that resets the
    // health in OnDamaged prevents OnDead.
    _isDead = _health < 1;
    _onDamaged.Raise();
    if (_isDead)
        _onDead.Raise();
    return true;
}

void UnitDamageReceiver::ResetHealth()
{
    _isDead = false;
    _health = startingHealth;
    _onReset.Raise();
}

REFLECT(UnitDamageReceiver, Component) { FIELDS(UnitDamageReceiver, startingHealth) }

} // namespace game
