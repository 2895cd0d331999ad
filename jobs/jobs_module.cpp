#include "jobs/jobs_module.h"

#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "jobs/ambulance/ambulance_settings.h"
#include "jobs/mini_game_machine.h"
#include "jobs/orders/mini_game_handler.h"
#include "jobs/orders/orders_screen.h"
#include "jobs/police/hunter_settings.h"
#include "jobs/taxi/taxi_settings.h"

namespace game
{

JobsModule::JobsModule() = default;
JobsModule::~JobsModule() = default;

void JobsModule::Create(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _masteringHandler = std::make_unique<MasteringHandler>(services.playerProvider());
    _miniGameHandler = std::make_unique<MiniGameHandler>(services.miniGameProvider(), *_masteringHandler);
    _miniGameMachine = std::make_unique<MiniGameMachine>(
        *this, root.playerMachine(), [&player = root.playerHandler()] { return player.GetCurrentVehicle(); },
        *taxiManagerData->settings, *ambulanceManagerData->settings, *prisonersManagerData->settings);
    Listen("MiniGameMachine", *_miniGameMachine);
    Listen("MiniGameHandler", *_miniGameHandler);
    Listen(Screens, *ordersScreen);
}

void JobsModule::Init(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    ordersScreen->Init(*_miniGameMachine, services.eventMachine());
    _miniGameHandler->Init({*_miniGameMachine, root.playerMachine(), root.playerHandler(), services.eventMachine(),
                            services.inventoryMachine(), root.paycheckHandler(), root.staticSpawners(),
                            root.manualSpawnerController(), root.spawnManager(), services.timeScaleProvider()});
}

REFLECT(JobsModule, GamePlayModule)
{
    FIELDS(JobsModule, taxiManagerData, ambulanceManagerData, prisonersManagerData, ordersScreen)
}

} // namespace game
