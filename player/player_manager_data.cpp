/*
 * Makes the settings of the player's asset known to reflection by name; their defaults stand in
 * the class, and nothing is computed here.
 */
#include "player/player_manager_data.h"

#include "platform/sound/mixer.h"
#include "player/health/player_immortal_feature.h"
#include "player/health/player_map_limiter.h"
#include "shop/skins/skin_creator.h"

namespace game
{

REFLECT(PlayerManagerData, Asset)
{
    // A new setting has to be named here as well as declared in the class, or reflection does not
    // know it.
    FIELDS(PlayerManagerData, defaultSkin, maxTmpOwningItems, unOwningExpireTime, cameraExplosionShakeIntensity,
           cameraExplosionShakeDuration, cameraExplosionRadiusMultiplier, audioMixer, playerVehicleAudioChannel,
           generalVehicleAudioChannel, vehicleOutdoorVolume, vehicleIndoorVolume)
    FIELDS(PlayerManagerData, playerImmortalSettings, playerMapLimiterSettings, underWaterDamagePerSecond)
    FIELDS(PlayerManagerData, safeExitSpeed, exitProtection)
}

} // namespace game
