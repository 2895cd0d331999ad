#pragma once

#include "core/names.h"

namespace platform
{
class Game;
}

namespace game
{

class UIView
{
public:
    /// Whether the finger belongs to the interface and not to the game.
    static bool IsOverUI(Game& game, int finger);
};

} // namespace game
