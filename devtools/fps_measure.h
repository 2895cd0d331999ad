#pragma once

#include "core/names.h"
#include "platform/interface/ui.h"

namespace game
{

/// Shows on the label of its object how many frames a second are drawn. Pauses don't count.
class FpsMeasure : public Component
{
    REFLECTED(FpsMeasure)
public:
    ENUMERATION_IN_CLASS(Modes, Instant, MovingAverage, InstantAndMovingAverage)

    /// Seconds.
    float updateInterval = 0.3f;
    Modes mode = Modes::Instant;

    void WhenStarted() override;
    void EachFrame() override;

    /// "00" for a rate that can't be.
    static const std::string& GetCounterValue(int fps);

private:
    void Show();

    Handle<Label> _text;
    float _framesAccumulated = 0;
    int _framesDrawnInTheInterval = 0;
    float _timeLeft = 0;
    int _currentFPS = 0;
    int _intervals = 0;
    int _average = 0;
    /// Kept for its memory.
    std::string _shown;
};

} // namespace game
