#include "missions/missions_module.h"

#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"

namespace game
{

void MissionsModule::Create(GamePlayHandler& root)
{
    _missionsHandler =
        std::make_unique<MissionsHandler>(root, root.providerContainer().missionsProvider(), missionsBindings);
    Listen("MissionsHandler", *_missionsHandler);
}

void MissionsModule::Init(GamePlayHandler& /*root*/) { _missionsHandler->Init(); }
void MissionsModule::WhenReady(GamePlayHandler& /*root*/) { _missionsHandler->Starting(false); }

REFLECT(MissionsModule, GamePlayModule) { FIELDS(MissionsModule, missionsBindings) }

} // namespace game
