#include "player/health/health_manager.h"

#include <algorithm>
#include <cstdint>

namespace game
{

void HealthManager::WhenCreated()
{
    if (_health <= 0)
        _health = std::max(maxHealth, 0);
}

void HealthManager::WriteHealth(int amount) { _health = std::clamp(amount, 0, std::max(maxHealth, 0)); }

void HealthManager::Damage(int amount, const Handle<Object>& attacker)
{
    if (_health <= 0 || !CanBeDamaged())
        return;
    _lastAttacker = attacker;
    // A heal or a blow beyond the type must not turn into the other.
    _health = int(std::clamp<std::int64_t>(std::int64_t(_health) - amount, 0, std::max(maxHealth, 0)));
    OnDamage.Raise();
    // A listener may have saved the player.
    if (_health == 0)
        OnDeath.Raise();
}

void HealthManager::Heal(int amount)
{
    _health = int(std::clamp<std::int64_t>(std::int64_t(_health) + amount, 0, std::max(maxHealth, 0)));
    OnHeal.Raise();
}

void HealthManager::SetHealth(int amount)
{
    WriteHealth(amount);
    OnHeal.Raise();
}

REFLECT(HealthManager, Component)
{
    FIELDS(HealthManager, maxHealth, OnDeath, OnDamage, OnHeal)
    type.Field("health", &HealthManager::_health);
}

} // namespace game
