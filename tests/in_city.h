#pragma once

#include "app/tools/play_script/without_film.h"
#include "core/start/bootstrapper.h"
#include "platform/interface/interface.h"

#include <gtest/gtest.h>

namespace game
{

/// Starts the game and lets it run until the player has his controls.
inline void StartInCity(Game& game)
{
    LeaveOutFilm(game);
    LeaveOutStory(game);
    Bootstrapper::BeforeSceneLoadedExecute(game);
    for (int i = 0; i < 3000 && !game.interface().FindTouchable("Joystick"); ++i)
        game.Frame(0.02);
    EXPECT_TRUE(game.interface().FindTouchable("Joystick"));
    game.Frames(10, 0.02);
}

} // namespace game
