#pragma once

#include "platform/game.h"
#include "shop/player_service_data.h"

namespace game
{

/// Lets a first game begin at once.
inline void LeaveOutFilm(Game& game)
{
    game.assets().Get<PlayerServiceData>("PlayerServiceData").showGameplayPromo = false;
}

} // namespace game
