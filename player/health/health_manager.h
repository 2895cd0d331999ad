#pragma once

#include "core/names.h"
#include "platform/data/bound_event.h"
#include "platform/scene/scene.h"

namespace game
{

class IHealthManager
{
public:
    virtual ~IHealthManager() = default;
    virtual void Damage(int amount, const Handle<Object>& attacker) = 0;
};

/// The walking player's one store of health. Every harm ends in Damage.
class HealthManager : public Component, public IHealthManager
{
    REFLECTED(HealthManager)
public:
    void WhenCreated() override;

    /// Ignored by the dead, the immortal and the paused.
    void Damage(int amount, const Handle<Object>& attacker) override;
    bool CanBeDamaged() const { return !_isImmortal && !_isPaused; }
    /// To the full. Heals also bring back the dead.
    void Heal() { Heal(maxHealth); }
    void Heal(int amount);
    /// With the heal event; writing the health raises nothing.
    void SetHealth(int amount);

    int health() const { return _health; }
    /// 0 to 1.
    float percent() const { return maxHealth > 0 ? float(_health) / float(maxHealth) : 0; }
    void WriteHealth(int amount);
    const Handle<Object>& lastAttacker() const { return _lastAttacker; }
    void SetImmortal(bool immortal) { _isImmortal = immortal; }
    bool IsImmortal() const { return _isImmortal; }
    void SetPaused(bool paused) { _isPaused = paused; }

    int maxHealth = 100;
    BoundEvent<> OnDeath;
    BoundEvent<> OnDamage;
    BoundEvent<> OnHeal;

private:
    int _health = 0;
    bool _isImmortal = false;
    bool _isPaused = false;
    Handle<Object> _lastAttacker;
};

} // namespace game
