/*
 * Lists the settings pointers of GameManagerData for reflection, so that an asset can carry a
 * reference to each settings block of the game. The header only declares the pointed-to classes by
 * name, and the includes here bring in their full definitions. No code runs here beyond that
 * listing.
 */
#include "flow/game_manager_data.h"

#include "analytics/achievement_rules.h"
#include "core/saving/spawn_loader.h"
#include "flow/damage/damage_manager_data.h"
#include "flow/damage/effects_handler.h"
#include "flow/garage_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/scenarios/intro_story_scenario.h"
#include "flow/scenarios/outro_story_scenario.h"
#include "flow/skin_customization_handler.h"
#include "navigation/map/mini_map_manager_data.h"
#include "player/detectors/player_finder_module.h"
#include "player/figures/rig_animator.h"
#include "player/player_manager_data.h"
#include "player/sfx_manager.h"
#include "ui/phone/smartphone_module.h"
#include "vehicles/radio/vehicle_music_player.h"
#include "world/atmosphere/ambience_settings.h"
#include "world/atmosphere/day_night_settings.h"
#include "world/groups/parked_cars.h"
#include "world/npc/ai_object_pool_controller.h"
#include "world/streaming/culling_settings.h"
#include "world/streaming/npc_optimization_handler.h"
#include "world/streaming/world_settings.h"
#include "world/streets/manual_spawner_controller.h"
#include "world/wanted/victim_bonus_handler.h"
#include "world/wanted/zombie_handler.h"

namespace game
{

REFLECT(GameManagerData, Asset)
{
    // The names match the 27 pointers of the header one for one, though in another order. A new
    // settings block needs a member there and a name here. A member left out of this list is
    // unknown to reflection and keeps its initial null, which GamePlayHandler::Create would then
    // dereference for the blocks it uses.
    FIELDS(GameManagerData, inventorySettings, effectsManagerData, damageManagerData, fpsSfxManagerData,
           playerManagerData, rigAnimatorSettings, vehicleMusicPlayerData, autoCullingData, npcOptimizationManagerData,
           dayNightCycleManagerData, ambienceManagerData, paycheckManagerData, introStoryData, outroStoryData,
           saveSettings, worldSettings, miniMapManagerData, garageManagerData, playerDetectorManagerData,
           skinCustomizationManagerData, aiObjectPoolManagerData, manualSpawnerManagerData, parkedCarsSettings,
           victimBonusManagerData, zombieHandlerData, appsSettings, achievementsManagerData)
}

} // namespace game
