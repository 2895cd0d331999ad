/*
 * Lists the fields of DamageManagerData for reflection, under the names they have in the class; a
 * field added there has to be added here to be reflected.
 */
#include "flow/damage/damage_manager_data.h"

namespace game
{

REFLECT(DamageManagerData, Asset)
{
    FIELDS(DamageManagerData, defaultForce, onEffect, physicalHitEffect, secondaryHumanHitEffect,
           secondaryHitEffectChance, minimumDamagePercent, bigExplosionEffect, bigExplosionParameters,
           grenadeExplosionEffect, grenadeExplosionParameters, rocketExplosionEffect, rocketExplosionParameters,
           iceExplosionEffect, iceExplosionParameters, zombieCapsuleExplosionEffect, zombieCapsuleExplosionParameters,
           damageNumberShotRegular)
}

} // namespace game
