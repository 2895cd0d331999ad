#pragma once

#include <span>
#include <string_view>

namespace game
{

class GamePlayHandler;

/// How the handlers of a gameplay scene come to be and hear of each other. The order counts: a handler gets only those
/// that exist, and listens after those above it. What the handlers of a GamePlayModule do stands in that module; among the
/// listeners a line here gives them their place.
struct GamePlayComposition
{
    struct Step
    {
        const char* name;
        void (*run)(GamePlayHandler& root);
    };
    struct Listening
    {
        std::string_view name;
        void (*add)(GamePlayHandler& root) = nullptr;
        void (*remove)(GamePlayHandler& root) = nullptr;
    };

    static std::span<const Step> Creation();
    static std::span<const Step> Initialisation();
    static std::span<const Listening> Listeners();
};

} // namespace game
