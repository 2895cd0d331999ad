#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

class DamageManagerData;
class EffectsManagerData;
class AmbienceManagerData;
class AutoCullingManagerData;
class DayNightCycleManagerData;
class FpsSfxManagerData;
class InventorySettings;
class MiniMapManagerData;
class PaycheckManagerData;
class NpcOptimizationManagerData;
class PlayerManagerData;
class RigAnimatorSettings;
class SaveSettings;
class VehicleMusicPlayerData;
class WorldSettings;

/// The root of the settings of a gameplay scene.
class GameManagerData : public Asset
{
    REFLECTED(GameManagerData)
public:
    InventorySettings* inventorySettings = nullptr;
    EffectsManagerData* effectsManagerData = nullptr;
    DamageManagerData* damageManagerData = nullptr;
    FpsSfxManagerData* fpsSfxManagerData = nullptr;
    PlayerManagerData* playerManagerData = nullptr;
    RigAnimatorSettings* rigAnimatorSettings = nullptr;
    VehicleMusicPlayerData* vehicleMusicPlayerData = nullptr;
    AutoCullingManagerData* autoCullingData = nullptr;
    NpcOptimizationManagerData* npcOptimizationManagerData = nullptr;
    DayNightCycleManagerData* dayNightCycleManagerData = nullptr;
    AmbienceManagerData* ambienceManagerData = nullptr;
    PaycheckManagerData* paycheckManagerData = nullptr;
    SaveSettings* saveSettings = nullptr;
    MiniMapManagerData* miniMapManagerData = nullptr;
    WorldSettings* worldSettings = nullptr;

    /// The game has one set of controls, those of a phone.
    bool IsMobile() const { return true; }
};

} // namespace game
