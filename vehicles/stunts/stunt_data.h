#pragma once

#include "core/names.h"
#include "platform/data/phrase.h"

namespace game
{

/// What a stunt is worth.
struct StuntData
{
    REFLECTED(StuntData)
    /// May hold colours in brackets.
    Phrase Title;
    float Score = 0;
    int Count = 0;

    int GetScore() const { return CeilToInt(Score); }
    int GetTotalScore() const { return GetScore() * Count; }
};

ENUMERATION(StuntState, None, Started, Complete, Canceled)

} // namespace game
