#pragma once

#include <span>

namespace game
{

class GamePlayHandler;

/// How the handlers of a gameplay scene come to be and hear of each other. The order counts: a handler gets only those
/// that exist, and listens after those above it.
struct GamePlayComposition
{
    struct Step
    {
        const char* name;
        void (*run)(GamePlayHandler& root);
    };
    struct Listening
    {
        const char* name;
        void (*add)(GamePlayHandler& root);
        void (*remove)(GamePlayHandler& root);
    };

    static std::span<const Step> Creation();
    static std::span<const Step> Initialisation();
    static std::span<const Listening> Listeners();
};

} // namespace game
