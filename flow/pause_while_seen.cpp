#include "flow/pause_while_seen.h"

#include "flow/game_play_handler.h"

namespace game
{

void PauseWhileSeen::WhenEnabled()
{
    // In the main menu nobody roams.
    if (!GamePlayHandler::Instance)
        return;
    PlayerMachine& player = GamePlayHandler::Instance->playerMachine();
    const auto pause = [this, &player] { _pause = PlayerPause(player, PlayerPauseType::Shop); };
    if (player.explorationState().isActive())
        pause();
    // It may be on before he begins, or during a cut-scene, which knows no pauses.
    _returned = player.explorationState().OnEnterStateEvent.Subscribe(pause);
}

void PauseWhileSeen::WhenDisabled()
{
    _returned.End();
    _pause.End();
}

REFLECT(PauseWhileSeen, Component) {}

} // namespace game
