#pragma once

#include "flow/machines/game_machine.h"

namespace game
{

/// One star more, from none on.
inline void RaiseWantedLevel(GameMachine& machine)
{
    if (machine.wantedState().isActive())
        machine.IncrementWantedLevel(1);
    else
        machine.Wanted();
}

} // namespace game
