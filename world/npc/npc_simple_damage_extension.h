#pragma once

#include "flow/damage/damage.h"
#include "platform/people/npc.h"

namespace game
{

class DamageHandler;

/// Beside a person's mind: makes him look like everything else that takes damage.
class NpcSimpleDamageExtension : public Component, public IDamage
{
    REFLECTED(NpcSimpleDamageExtension)
public:
    void WhenCreated() override;

    Handle<Object> GetOwnerTransform() const override { return object(); }
    Event<>& OnDead() override { return _onDead; }
    Event<>& OnDamaged() override { return _onDamaged; }
    Event<>& OnReset() override { return _onReset; }
    void SetImmortal(bool isImmortal) override { _isImmortal = isImmortal; }
    Handle<Object> GetLastAttacker() const override { return _ai->lastAttacker(); }
    int GetHealth() const override { return _ai->health(); }
    int GetMaxHealth() const override { return _ai->startingHealth(); }
    float GetHealthPercent() const override;
    bool DoDamage(int amount, const Handle<Object>& attacker, bool criticalHit) override;
    bool IsDead() const override { return _ai->dead(); }
    /// Only tells of it: the health is the mind's.
    void ResetHealth() override { _onReset.Raise(); }

private:
    Event<> _onDead;
    Event<> _onDamaged;
    Event<> _onReset;
    Handle<Npc> _ai;
    /// Null outside the gameplay scene, where nobody hurts him through this.
    DamageHandler* _damageHandler = nullptr;
    bool _isImmortal = false;
};

} // namespace game
