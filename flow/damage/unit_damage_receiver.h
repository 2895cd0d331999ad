/*
 * Keeps a whole-number health that damage lowers and a reset fills, and announces both, and death,
 * through its own events. Once dead it takes no damage until ResetHealth, which creation and
 * enabling also call. Immortality is a separate switch that a reset leaves as it is.
 */
#pragma once

#include "flow/damage/damage.h"

namespace game
{

/// The health of cars and other simple things. Full whenever its object is switched on.
class UnitDamageReceiver : public Component, public IDamage
{
    REFLECTED(UnitDamageReceiver)
public:
    int startingHealth = 100;

    void WhenCreated() override { ResetHealth(); }
    void WhenEnabled() override { ResetHealth(); }

    Handle<Object> GetOwnerTransform() const override { return object(); }
    Event<>& OnDead() override { return _onDead; }
    Event<>& OnDamaged() override { return _onDamaged; }
    Event<>& OnReset() override { return _onReset; }
    void SetImmortal(bool isImmortal) override { _isImmortal = isImmortal; }
    Handle<Object> GetLastAttacker() const override { return _lastAttacker; }
    int GetHealth() const override { return _health; }
    int GetMaxHealth() const override { return startingHealth; }
    // From 0 to 1 in normal use: 30 of 100 gives 0.3. The check avoids a division by zero.
    float GetHealthPercent() const override { return startingHealth > 0 ? float(_health) / float(startingHealth) : 0; }
    /// Refused by what is dead or immortal.
    bool DoDamage(int amount, const Handle<Object>& attacker, bool criticalHit) override;
    bool IsDead() const override { return _isDead; }
    void ResetHealth() override;

private:
    Event<> _onDead;
    Event<> _onDamaged;
    Event<> _onReset;
    int _health = 0;
    bool _isDead = false;
    bool _isImmortal = false;
    // Changes only with accepted damage, and a reset does not clear it.
    Handle<Object> _lastAttacker;
};

} // namespace game
