#pragma once

#include "core/saving/result_records.h"

namespace game
{

/// Which job the player is busy with. None can be begun yet, so none is ever active.
class MiniGameMachine
{
public:
    bool IsActive(MiniGameType) const { return false; }
    void TryEnterCollectorState() {}
};

} // namespace game
