#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <string>

namespace game
{

/// What a stunt is worth.
struct StuntData
{
    REFLECTED(StuntData)
    /// May hold colours in brackets.
    std::string Title;
    float Score = 0;
    int Count = 0;

    int GetScore() const { return CeilToInt(Score); }
    int GetTotalScore() const { return GetScore() * Count; }
};

ENUMERATION(StuntState, None, Started, Complete, Canceled)

} // namespace game
