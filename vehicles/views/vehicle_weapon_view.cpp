/*
 * Loads and fires a mounted weapon. After Init, Charge puts a pooled bullet on the mount and Fire
 * sends it off, so each shot needs a Charge before it.
 */
#include "vehicles/views/vehicle_weapon_view.h"

#include "flow/damage/effects_handler.h"
#include "flow/inventory/items.h"

namespace game
{

void VehicleWeaponView::Init(DamageHandler& damageHandler, const IAttackerProvider& attacker,
                             EffectsHandler& effectsHandler)
{
    _damageHandler = &damageHandler;
    _attacker = &attacker;
    _effectsHandler = &effectsHandler;
}

void VehicleWeaponView::Charge()
{
    if (!bulletTemplate || !_damageHandler || IsCharged())
        return;
    _lastBullet = _bullets.Pool(bulletTemplate);
    Object& bullet = *_lastBullet->GetTransform();
    bullet.SetParent(&object());
    bullet.SetPose(object().position(), object().rotation());
    _lastBullet->GetItem()->Init(*weaponItem, *_damageHandler, _lastBullet, *_attacker);
}

void VehicleWeaponView::Fire()
{
    const float now = game().clock().time();
    if (now < _delay || !IsCharged())
        return;
    // Emptying _lastBullet makes IsCharged false, which lets the next Charge load again.
    const ThrowableBullet::Item bullet = std::exchange(_lastBullet, nullptr);
    // Loosed before it flies, or it would go along with the vehicle.
    bullet->GetTransform()->SetParent(nullptr);
    const Vector2 aside = game().random().InDisc() * spread;
    bullet->GetItem()->Fire(target->position() + target->right() * aside.x + target->up() * aside.y);
    _effectsHandler->PlayEffect(fireEffect, muzzle->position(), muzzle->rotation());
    // With delays of 1 to 2 s, a shot at 10 s allows the next between 11 and 12 s.
    _delay = now + game().random().Float(minFireDelay, maxFireDelay);
    onFire.Raise();
}

REFLECT(VehicleWeaponView, Component)
{
    FIELDS(VehicleWeaponView, weaponItem, bulletTemplate, target, muzzle, fireEffect, isSecondary, spread, minFireDelay,
           maxFireDelay, onFire)
}

} // namespace game
