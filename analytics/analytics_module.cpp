/*
 * Builds the scene's achievements tracker and event reporter, and lends the run's analytics
 * provider the player for as long as the scene lasts. Create has to come first, since the later
 * steps dereference what it stores. Init then connects the tracker and the player, Starting lets
 * the reporter begin, and WhenReady counts owned items and sends the achievements. Ending takes
 * the player back from the provider.
 */
#include "analytics/analytics_module.h"

#include "analytics/achievements_tracker.h"
#include "analytics/analytics_handler.h"
#include "analytics/analytics_provider.h"
#include "core/saving/save_machine.h"
#include "core/services/game_services_provider.h"
#include "core/start/provider_container.h"
#include "flow/game_manager_data.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "jobs/jobs_module.h"

namespace game
{

AnalyticsModule::AnalyticsModule() = default;
// Defined here, where both owned types are complete: a unique_ptr cannot delete a type that is
// only declared, as they are in the header.
AnalyticsModule::~AnalyticsModule() = default;

void AnalyticsModule::Create(GamePlayHandler& root)
{
    _achievementsTracker = std::make_unique<AchievementsTracker>(root.saveMachine().gameServiceStorage(),
                                                                 *root.data->achievementsManagerData,
                                                                 root.providerContainer().gameServicesProvider());
    Listen("AchievementsTracker", *_achievementsTracker);
    _analyticsProvider = &root.providerContainer().analyticsProvider();
    _analyticsHandler = std::make_unique<AnalyticsHandler>(*_analyticsProvider, root);
    Listen("AnalyticsHandler", *_analyticsHandler);
}

void AnalyticsModule::Init(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _achievementsTracker->Init(root.playerMachine(), root.jobs().miniGameMachine(), services.eventMachine(),
                               services.inventoryMachine().state(), root.playerHandler(), root.victimsHandler(),
                               root.playerVehicleStuntsObserver());
    _analyticsProvider->SetPlayerHandler(&root.playerHandler());
}

void AnalyticsModule::Starting(GamePlayHandler&) { _analyticsHandler->Starting(); }

void AnalyticsModule::WhenReady(GamePlayHandler& root)
{
    _achievementsTracker->CountOwned(root.providerContainer().inventoryMachine());
    _achievementsTracker->SendAll();
}

// The provider outlives the scene, so its borrowed pointer must not. Events logged after this go
// out without the player's part.
void AnalyticsModule::Ending() { _analyticsProvider->SetPlayerHandler(nullptr); }

REFLECT(AnalyticsModule, GamePlayModule) {}

} // namespace game
