#pragma once

#include "flow/damage/damage.h"
#include "platform/people/npc.h"
#include "platform/physics/physics.h"
#include "player/health/health_manager.h"

namespace game
{

/// The player as hits find him: on his body.
class PlayerDamage : public Component, public IDamage
{
    REFLECTED(PlayerDamage)
public:
    void WhenCreated() override;

    Handle<Object> GetOwnerTransform() const override { return object(); }
    Event<>& OnDead() override { return _onDead; }
    Event<>& OnDamaged() override { return _onDamaged; }
    Event<>& OnReset() override { return _onReset; }
    /// A flag of its own, beside the health store's.
    void SetImmortal(bool isImmortal) override { _isImmortal = isImmortal; }
    Handle<Object> GetLastAttacker() const override { return _lastAttacker; }
    int GetHealth() const override { return _healthManager->health(); }
    int GetMaxHealth() const override { return _healthManager->maxHealth; }
    float GetHealthPercent() const override;
    bool DoDamage(int amount, const Handle<Object>& attacker, bool criticalHit) override;
    bool IsDead() const override { return GetHealth() <= 0; }
    void ResetHealth() override { _onReset.Raise(); }

private:
    Event<> _onDead;
    Event<> _onDamaged;
    Event<> _onReset;
    Handle<HealthManager> _healthManager;
    Handle<Object> _lastAttacker;
    bool _isImmortal = false;
};

/// The player as others aim at him: follows his body, or the vehicle that he drives, and hands damage on to it.
class PlayerAITarget : public Component, public ITargetPositionModifier, public IDamage, public IAttackable
{
    REFLECTED(PlayerAITarget)
public:
    void EachFrame() override;

    void SetPlayerDamage(const Handle<IDamage>& damage) { _playerDamage = damage; }
    void SetTarget(const Handle<Object>& target) { _target = target; }
    void SetModifier(const Handle<ITargetPositionModifier>& modifier) { _modifier = modifier; }
    void SetDamage(const Handle<IDamage>& damage) { _damage = damage; }

    Vector3 GetHeightPositionModifier() const override;
    Vector3 GetTargetPosition(Vector3 viewPoint) const override;

    Handle<Object> GetOwnerTransform() const override { return object(); }
    // Nobody may follow the player's fate through his target.
    Event<>& OnDead() override;
    Event<>& OnDamaged() override;
    Event<>& OnReset() override;
    Handle<Object> GetLastAttacker() const override;
    void ResetHealth() override;
    void SetImmortal(bool isImmortal) override { _playerDamage->SetImmortal(isImmortal); }
    int GetHealth() const override { return _playerDamage->GetHealth(); }
    int GetMaxHealth() const override { return _playerDamage->GetMaxHealth(); }
    float GetHealthPercent() const override { return _playerDamage->GetHealthPercent(); }
    bool DoDamage(int amount, const Handle<Object>& attacker, bool criticalHit) override;
    bool IsDead() const override { return _playerDamage->IsDead(); }

private:
    Handle<ITargetPositionModifier> _modifier;
    Handle<IDamage> _damage;
    Handle<Object> _target;
    Handle<IDamage> _playerDamage;
};

/// Hurts the player when a body runs into him that is not his own.
class CollisionDamage : public Component, public ContactListener
{
    REFLECTED(CollisionDamage)
public:
    void SetHealth(const Handle<HealthManager>& health) { _health = health; }
    /// The object does not hurt him for so many seconds.
    void Spare(Object& object, float seconds);
    void OnContactBegin(const Contact& contact) override;

    float maxDamage = 100;
    /// The force that deals `maxDamage`.
    float maxDamageForce = 1000;
    /// Seconds of game time.
    float damageTimeout = 2;

private:
    Handle<HealthManager> _health;
    float _lastDamageTime = -INFINITY;
    Handle<Object> _spared;
    float _sparedUntil = 0;
};

} // namespace game
