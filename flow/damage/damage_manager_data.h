#pragma once

#include "flow/damage/effect_name.h"
#include "flow/damage/explosion_observer.h"
#include "platform/scene/scene.h"

namespace game
{

/// The settings of DamageHandler.
class DamageManagerData : public Asset
{
    REFLECTED(DamageManagerData)
public:
    /// Of weapons that name none.
    float defaultForce = 50;
    EffectEventEvent* onEffect = nullptr;

    // Of a body that runs into somebody.
    EffectName physicalHitEffect = EffectName::PunchHit;
    EffectName secondaryHumanHitEffect = EffectName::GoofyHit;
    float secondaryHitEffectChance = 0.2f;
    /// Share of the full force below which nobody is hurt.
    float minimumDamagePercent = 0.05f;

    EffectName bigExplosionEffect = EffectName::BigExplosion;
    ExplosionParameters* bigExplosionParameters = nullptr;
    EffectName grenadeExplosionEffect = EffectName::GrenadeExplosion;
    ExplosionParameters* grenadeExplosionParameters = nullptr;
    EffectName rocketExplosionEffect = EffectName::RocketExplosion;
    ExplosionParameters* rocketExplosionParameters = nullptr;
    EffectName iceExplosionEffect = EffectName::IceExplosion;
    ExplosionParameters* iceExplosionParameters = nullptr;
    EffectName zombieCapsuleExplosionEffect = EffectName::ZombieCapsuleExplosion;
    ExplosionParameters* zombieCapsuleExplosionParameters = nullptr;

    /// A canvas with a FloatingNumber below it.
    Handle<Object> damageNumberShotRegular;
};

} // namespace game
