#include "progression/progression_module.h"

#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/quests/daily_quests_controller.h"

namespace game
{

ProgressionModule::ProgressionModule() = default;
ProgressionModule::~ProgressionModule() = default;

void ProgressionModule::Create(GamePlayHandler& root)
{
    _giftsController = std::make_unique<GiftsController>(root.game(), root.providerContainer().giftsProvider());
    _dailyQuestsController = std::make_unique<DailyQuestsController>();
}

void ProgressionModule::Init(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _giftsController->Init(services.saveMachine(), services.eventMachine(), services.advertsProvider());
}

REFLECT(ProgressionModule, GamePlayModule) {}

} // namespace game
