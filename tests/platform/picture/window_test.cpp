/*
 * Feeds made-up events into SDL's queue and checks that mouse movement and the wheel count only
 * while the window has the focus. Pump takes the events from the queue into the game, and the
 * Frame after it makes them readable as input.
 */
#include "platform/game.h"
#include "platform/interface/input.h"
#include "platform/picture/window.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace platform;

TEST(Window, WhatTheMouseDoesElsewhereCountsForNothing)
{
    Game game;
    Window window("test", 64, 64, true);
    const auto focus = [](SDL_WindowEventID change) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = std::uint8_t(change)}};
        SDL_PushEvent(&event);
    };
    const auto move = [](int right) {
        SDL_Event event{.motion = {.type = SDL_MOUSEMOTION, .xrel = right}};
        SDL_PushEvent(&event);
    };
    const auto turnWheel = [] {
        SDL_Event event{.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = 1}};
        SDL_PushEvent(&event);
    };
    const auto hasTurned = [&game] { return game.input().Pressed(Key::WheelUp); };
    game.input().LockCursor(true);
    window.Pump(game);
    game.Frame(0.02);

    focus(SDL_WINDOWEVENT_FOCUS_LOST);
    move(500);
    turnWheel();
    window.Pump(game);
    // This movement arrives in a later Pump than the loss of focus, so the window has to remember
    // that loss between calls.
    move(70);
    focus(SDL_WINDOWEVENT_FOCUS_GAINED);
    move(3);
    window.Pump(game);
    game.Frame(0.02);
    EXPECT_EQ(game.input().mouseMovement(), (Vector2{3, 0}));
    EXPECT_FALSE(hasTurned());
    turnWheel();
    window.Pump(game);
    game.Frame(0.02);
    EXPECT_TRUE(hasTurned());
}
