#pragma once

#include "core/time/worker.h"
#include "platform/game.h"
#include "shop/player_service_data.h"

namespace game
{

/// Lets a first game begin at once.
inline void LeaveOutFilm(Game& game)
{
    game.assets().Get<PlayerServiceData>("PlayerServiceData").showGameplayPromo = false;
}

/// The story does not begin by itself.
inline void LeaveOutStory(Game& game) { game.assets().Get<WorkerSettings>("MissionsWorker").enabled = false; }

} // namespace game
