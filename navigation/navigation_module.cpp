#include "navigation/navigation_module.h"

#include "core/start/provider_container.h"
#include "flow/game_manager_data.h"
#include "flow/game_play_handler.h"

namespace game
{

void NavigationModule::Create(GamePlayHandler& root)
{
    _miniMapModule = std::make_unique<MiniMapModule>(root, miniMapBindings, *root.data->miniMapManagerData);
    Listen("MiniMapModule", *_miniMapModule);
    _missionArrowModule = std::make_unique<MissionArrowModule>(*_miniMapModule);
}

void NavigationModule::Init(GamePlayHandler& root)
{
    _miniMapModule->Init(root.playerMachine(), root.playerHandler(), root.pathHandler(),
                         root.providerContainer().advertsProvider(), root.thirdPersonHandler());
}

void NavigationModule::Starting(GamePlayHandler& /*root*/) { _miniMapModule->Starting(); }

REFLECT(NavigationModule, GamePlayModule) { FIELDS(NavigationModule, miniMapBindings) }

} // namespace game
