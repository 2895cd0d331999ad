/*
 * Gathers the settings of a gameplay scene in one asset, as plain pointers to one block per
 * subsystem. GamePlayHandler holds a pointer to this asset and passes single blocks on to the
 * constructors of its handlers, so a handler sees its own settings and not the whole root.
 */
#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

// Names are enough here because the class holds pointers only. Whoever reads a block includes the
// header that defines it.
class AchievementsManagerData;
class AiObjectPoolManagerData;
class DamageManagerData;
class EffectsManagerData;
class AmbienceManagerData;
class AppsSettings;
class AutoCullingManagerData;
class DayNightCycleManagerData;
class FpsSfxManagerData;
class IntroStoryScenarioData;
class GarageManagerData;
class InventorySettings;
class ManualSpawnerManagerData;
class MiniMapManagerData;
class OutroStoryScenarioData;
class ParkedCarsSettings;
class PaycheckManagerData;
class NpcOptimizationManagerData;
class PlayerDetectorManagerData;
class PlayerManagerData;
class RigAnimatorSettings;
class SaveSettings;
class SkinCustomizationManagerData;
class VictimBonusManagerData;
class VehicleMusicPlayerData;
class WorldSettings;
class ZombieHandlerData;

/// The root of the settings of a gameplay scene.
class GameManagerData : public Asset
{
    REFLECTED(GameManagerData)
public:
    // The pointers start as null and are not deleted by this class.
    InventorySettings* inventorySettings = nullptr;
    EffectsManagerData* effectsManagerData = nullptr;
    // DamageHandler takes this block together with the taxi and ambulance settings, which come
    // from the jobs module and not from this asset.
    DamageManagerData* damageManagerData = nullptr;
    FpsSfxManagerData* fpsSfxManagerData = nullptr;
    PlayerManagerData* playerManagerData = nullptr;
    PlayerDetectorManagerData* playerDetectorManagerData = nullptr;
    AiObjectPoolManagerData* aiObjectPoolManagerData = nullptr;
    RigAnimatorSettings* rigAnimatorSettings = nullptr;
    VehicleMusicPlayerData* vehicleMusicPlayerData = nullptr;
    AutoCullingManagerData* autoCullingData = nullptr;
    NpcOptimizationManagerData* npcOptimizationManagerData = nullptr;
    DayNightCycleManagerData* dayNightCycleManagerData = nullptr;
    AmbienceManagerData* ambienceManagerData = nullptr;
    PaycheckManagerData* paycheckManagerData = nullptr;
    IntroStoryScenarioData* introStoryData = nullptr;
    OutroStoryScenarioData* outroStoryData = nullptr;
    // GamePlayHandler::Init dereferences this one just when the scene has static spawners.
    GarageManagerData* garageManagerData = nullptr;
    SkinCustomizationManagerData* skinCustomizationManagerData = nullptr;
    ManualSpawnerManagerData* manualSpawnerManagerData = nullptr;
    ParkedCarsSettings* parkedCarsSettings = nullptr;
    // Goes to the SpawnLoader, next to the storage of the spawn records.
    SaveSettings* saveSettings = nullptr;
    MiniMapManagerData* miniMapManagerData = nullptr;
    WorldSettings* worldSettings = nullptr;
    VictimBonusManagerData* victimBonusManagerData = nullptr;
    ZombieHandlerData* zombieHandlerData = nullptr;
    AppsSettings* appsSettings = nullptr;
    AchievementsManagerData* achievementsManagerData = nullptr;

    /// The game has one set of controls, those of a phone.
    bool IsMobile() const { return true; }
};

} // namespace game
