/*
 * Offers a melee weapon component and the relay through which an animator's clips reach weapon
 * code. A clip calls a plain method on the relay, the relay raises the matching event, and a
 * weapon that has subscribed acts at that moment of the animation. The throwing weapon listens to
 * the same relay for the moment of release.
 */
#pragma once

#include "core/names.h"
#include "platform/people/animation.h"
#include "player/orders.h"

namespace game
{

class DamageHandler;
class ItemManager;
class PlayerHandler;
class WeaponObject;
class WeaponStats;

/// Beside a weapon's animator, whose clips call it.
class WeaponAnimatorEvents : public Component
{
    REFLECTED(WeaponAnimatorEvents)
public:
    Event<> OnAttackStartedEvent;
    Event<> OnAttackHitEvent;

    void OnAttackStarted() { OnAttackStartedEvent.Raise(); }
    void OnAttackHit() { OnAttackHitEvent.Raise(); }
};

/// Strikes one target within reach. Its animator's "State" is 0 at rest, 1 running and 2 striking.
class Melee : public Component
{
    REFLECTED(Melee)
public:
    static constexpr int Order = OrderOfWeapons;

    void Init(ItemManager& itemManager, PlayerHandler& playerHandler, DamageHandler& damage);
    void Subscribe();
    // Ends all that _listeners holds at once, so a subscription kept anywhere else would outlive
    // this call.
    void Unsubscribe() { _listeners.Clear(); }
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

    void Fire();

    Event<> OnFire;

private:
    void Hit();
    bool HitAhead();
    void HitAround();

    Handle<Animator> _animator;
    Handle<WeaponAnimatorEvents> _weaponAnimatorEvents;
    Handle<WeaponStats> _weaponStats;
    Handle<ItemManager> _itemManager;
    PlayerHandler* _playerHandler = nullptr;
    DamageHandler* _damage = nullptr;
    WeaponObject* _weaponItem = nullptr;
    bool _fireMelee = false;
    Subscriptions _listeners;
};

} // namespace game
