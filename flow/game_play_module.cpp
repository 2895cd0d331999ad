#include "flow/game_play_module.h"

#include "flow/game_play_handler.h"

namespace game
{

GamePlayListeners& GamePlayModule::Listeners() { return GamePlayHandler::Instance->listeners(); }

REFLECT(GamePlayModule, Component) {}

} // namespace game
