#pragma once

#include "platform/game.h"
#include "platform/interface/interface.h"

namespace game
{

/// With a finger, as far as it can reach the thing of this name.
inline bool Tap(Game& game, const char* name)
{
    Element* const element = game.interface().FindTouchable(name);
    if (!element)
        return false;
    game.interface().PointerDown(1, element->placement().center());
    game.interface().PointerUp(1);
    return true;
}

} // namespace game
