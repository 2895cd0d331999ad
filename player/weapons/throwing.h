#pragma once

#include "core/names.h"
#include "platform/people/animation.h"
#include "player/orders.h"
#include "player/weapons/projectiles.h"

namespace game
{

class FirstPersonAim;
class ItemManager;
class PlayerHandler;
class WeaponAnimatorEvents;
class WeaponStats;

/// The hand that throws: takes a projectile, holds it and lets it go to where the player looks.
class Throwable : public Component
{
    REFLECTED(Throwable)
public:
    Handle<ThrowableBullet> bulletTemplate;

    void Init(const WeaponObject& weaponItem, DamageHandler& damageHandler, const IAttackerProvider& attacker,
              ItemManager& itemManager);
    bool IsCharged() const { return _lastBullet && _lastBullet->IsSpawned(); }
    bool IsThrownOneHand() const { return dynamic_cast<const IThrownOneHand*>(bulletTemplate.get()) != nullptr; }
    void Charge();
    void Fire();

private:
    const WeaponObject* _weaponItem = nullptr;
    DamageHandler* _damageHandler = nullptr;
    const IAttackerProvider* _attacker = nullptr;
    Handle<ItemManager> _itemManager;
    PoolHandler<ThrowableBullet> _bullets;
    ThrowableBullet::Item _lastBullet;
};

/// Throws or launches one projectile after the other. Its animator's "State" is 0 at rest, 1 running, 2 throwing and 5
/// walking.
class Throwing : public Component
{
    REFLECTED(Throwing)
public:
    static constexpr int Order = OrderOfWeapons;

    Handle<Throwable> throwable;

    void Init(ItemManager& itemManager, PlayerHandler& playerHandler, DamageHandler& damageHandler);
    void Subscribe();
    void Unsubscribe() { _listeners.Clear(); }
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

    void Fire();
    void TryCharge();
    void TryReloadWeapon();
    int GetAmmoCount() const;
    bool IsThrownOneHand() const { return throwable->IsThrownOneHand(); }
    /// Nothing is left, neither in the hand nor in the inventory.
    bool IsEmpty() const { return _isEmpty; }

    Event<> OnFire;
    Event<> OnEmpty;
    Event<> OnAvailabled;

private:
    void ShowAmmunition();
    void UpdateAnimation();
    void OnAttackHit() { throwable->Fire(); }
    void OnEmptied();
    void OnAvailable();
    void OnLand() { _landTimer = LandTimerDelay; }

    /// Seconds after a landing in which the arms lie still.
    static constexpr float LandTimerDelay = 0.2f;

    Handle<Animator> _animator;
    Handle<WeaponAnimatorEvents> _weaponAnimatorEvents;
    Handle<WeaponStats> _weaponStats;
    Handle<ItemManager> _itemManager;
    Handle<FirstPersonAim> _firstPersonAim;
    WeaponObject* _weaponItem = nullptr;
    bool _fire = false;
    bool _isEmpty = false;
    bool _useAim = false;
    /// The animation tells when the projectile leaves the hand.
    bool _useFireEvent = false;
    /// As shown.
    int _count = 0;
    float _landTimer = 0;
    Subscriptions _listeners;
};

} // namespace game
