#include "missions/missions_module.h"

#include "missions/chain/missions_handler.h"

namespace game
{

MissionsModule::MissionsModule() = default;
MissionsModule::~MissionsModule() = default;

void MissionsModule::Create(GamePlayHandler& /*root*/) { _missionsHandler = std::make_unique<MissionsHandler>(); }

REFLECT(MissionsModule, GamePlayModule) {}

} // namespace game
