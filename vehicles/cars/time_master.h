#pragma once

#include "core/names.h"
#include "platform/game.h"
#include "platform/sound/mixer.h"

namespace game
{

/// Keeps sounds at the pace of the game's time, and knows what a physics step is worth.
class TimeMaster : public Component
{
    REFLECTED(TimeMaster)
public:
    /// Scores and rewards that grow with each physics step are given for steps of this length.
    static constexpr float ReferenceStep = 0.01f;

    AudioMixer* mixer = nullptr;

    /// From now on physics runs in steps of so many seconds.
    static void SetInitialFixedTime(Game& game, float seconds);
    /// How many of the reference steps a step is worth.
    static float InverseFixedTimeFactor(const Clock& clock) { return clock.stepLength() / ReferenceStep; }

    void WhenEnabled() override { _timeScale = -1; }
    void EachFrame() override;

private:
    /// As the mixer was told last.
    float _timeScale = -1;
};

} // namespace game
