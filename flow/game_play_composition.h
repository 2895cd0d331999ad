#pragma once

#include <span>
#include <string_view>

namespace game
{

class GamePlayHandler;

/// In which order the handlers of a gameplay scene listen. Those of a GamePlayModule add themselves; a line here gives them
/// their place.
struct GamePlayComposition
{
    struct Listening
    {
        std::string_view name;
        void (*add)(GamePlayHandler& root) = nullptr;
        void (*remove)(GamePlayHandler& root) = nullptr;
    };

    static std::span<const Listening> Listeners();
};

} // namespace game
