#pragma once

#include "core/names.h"
#include "platform/game.h"

namespace game
{

/// Scores and rewards that grow with each physics step are given for steps of this length.
class TimeMaster
{
public:
    static constexpr float ReferenceStep = 0.01f;

    /// From now on physics runs in steps of so many seconds.
    static void SetInitialFixedTime(Game& game, float seconds)
    {
        game.clock().SetStepLength(seconds);
        game.log().Info("Physics steps last " + std::to_string(seconds) + " s");
    }
    /// How many of the reference steps a step is worth.
    static float InverseFixedTimeFactor(const Clock& clock) { return clock.stepLength() / ReferenceStep; }
};

} // namespace game
