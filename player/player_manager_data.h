#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace platform
{
class AudioMixer;
class AudioMixerGroup;
} // namespace platform

namespace game
{

class PlayerImmortalSettings;
class PlayerMapLimiterSettings;
class SkinModels;

/// The player's settings in a gameplay scene.
class PlayerManagerData : public Asset
{
    REFLECTED(PlayerManagerData)
public:
    SkinModels* defaultSkin = nullptr;
    int maxTmpOwningItems = 5;
    /// Seconds for which a thrown thing still counts as the player's.
    float unOwningExpireTime = 5;

    float cameraExplosionShakeIntensity = 0.5f;
    /// Seconds.
    float cameraExplosionShakeDuration = 1;
    float cameraExplosionRadiusMultiplier = 1.5f;

    AudioMixer* audioMixer = nullptr;
    /// Of the vehicle that he drives, and of all others.
    AudioMixerGroup* playerVehicleAudioChannel = nullptr;
    AudioMixerGroup* generalVehicleAudioChannel = nullptr;
    /// Decibels, seen from outside and from the seat.
    float vehicleOutdoorVolume = 20;
    float vehicleIndoorVolume = -30;

    PlayerImmortalSettings* playerImmortalSettings = nullptr;
    PlayerMapLimiterSettings* playerMapLimiterSettings = nullptr;
    int underWaterDamagePerSecond = 10;

    /// Metres a second up to which one gets out of a vehicle on one's feet.
    float safeExitSpeed = 6;
    /// Seconds for which the vehicle that he has left does not hurt him.
    float exitProtection = 3;
};

} // namespace game
