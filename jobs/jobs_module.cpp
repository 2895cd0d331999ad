#include "jobs/jobs_module.h"

#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "jobs/mini_game_machine.h"
#include "jobs/orders/mini_game_handler.h"

namespace game
{

JobsModule::JobsModule() = default;
JobsModule::~JobsModule() = default;

void JobsModule::Create(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _masteringHandler = std::make_unique<MasteringHandler>(services.playerProvider());
    _miniGameHandler = std::make_unique<MiniGameHandler>(*services.data().miniGameServiceData, *_masteringHandler);
    _miniGameMachine = std::make_unique<MiniGameMachine>(root.game().clock());
}

REFLECT(JobsModule, GamePlayModule) {}

} // namespace game
