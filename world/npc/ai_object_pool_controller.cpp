#include "world/npc/ai_object_pool_controller.h"

#include "flow/player_handler.h"
#include "platform/game.h"

namespace game
{

AiObjectPoolController::AiObjectPoolController(Component& host, const AiObjectPoolManagerData& data)
    : _host(host), _data(data), _monitoring(host, *data.monitoring)
{
    _monitoring.SetProcessCallback(
        [this] { People::Of(_host.game()).TakeBackEffects(_playerHandler->GetPosition(), _data.maxDistance); });
}

REFLECT(AiObjectPoolManagerData, Asset) { FIELDS(AiObjectPoolManagerData, monitoring, maxDistance) }

} // namespace game
