#pragma once

#include "app/tools/play_script/without_film.h"
#include "core/start/bootstrapper.h"
#include "flow/game_play_handler.h"
#include "platform/game.h"
#include "tests/temporary_folder.h"

#include <functional>

namespace game
{

/// The running city with its player.
struct City
{
    TemporaryFolder data;
    Game game{{.assets = ASSETS_FOLDER, .data = data.path(), .seed = 1}};

    explicit City(const std::function<void(Assets&)>& change = [](Assets&) {})
    {
        change(game.assets());
        LeaveOutFilm(game);
        Bootstrapper::BeforeSceneLoadedExecute(game);
        while (!GamePlayHandler::Instance || !GamePlayHandler::Instance->isReady())
            game.Frame(1.0 / 30);
        game.Frames(300, 1.0 / 30);
    }
};

} // namespace game
