#pragma once

#include "flow/damage/effect_name.h"
#include "platform/data/bound_event.h"
#include "player/weapons/projectiles.h"
#include "vehicles/vehicle.h"

namespace game
{

/// A weapon mounted on a vehicle. Its projectile is seen on it until it is fired.
class VehicleWeaponView : public Component, public IVehicleWeapon
{
    REFLECTED(VehicleWeaponView)
public:
    const WeaponObject* weaponItem = nullptr;
    Handle<ThrowableBullet> bulletTemplate;
    /// Aimed at, up to `spread` metres beside it.
    Handle<Object> target;
    Handle<Object> muzzle;
    EffectName fireEffect = EffectName::None;
    bool isSecondary = false;
    float spread = 0;
    // Seconds from one shot to the next.
    float minFireDelay = 0;
    float maxFireDelay = 0;
    BoundEvent<> onFire;

    void Init(DamageHandler& damageHandler, const IAttackerProvider& attacker, EffectsHandler& effectsHandler) override;
    void Charge() override;
    void Fire() override;
    bool IsSecondary() const override { return isSecondary; }
    bool IsCharged() const { return _lastBullet && _lastBullet->IsSpawned(); }

private:
    PoolHandler<ThrowableBullet> _bullets;
    ThrowableBullet::Item _lastBullet;
    game::DamageHandler* _damageHandler = nullptr;
    game::EffectsHandler* _effectsHandler = nullptr;
    const IAttackerProvider* _attacker = nullptr;
    /// Game time before which it does not fire.
    float _delay = 0;
};

} // namespace game
