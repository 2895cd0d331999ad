/*
 * Measures the frame rate and writes it to a label once per interval. EachFrame adds up the rate
 * of each frame until the interval has run out, then takes their mean, updates the running average
 * and calls Show. The texts come from a table built once, so showing a rate formats no number.
 */
#include "devtools/fps_measure.h"

#include "platform/base/text.h"
#include "platform/game.h"

#include <array>

namespace game
{
namespace
{

constexpr int Highest = 300;

} // namespace

const std::string& FpsMeasure::GetCounterValue(int fps)
{
    static const auto StringsFrom00To300 = [] {
        std::array<std::string, Highest + 1> texts;
        for (int i = 0; i <= Highest; ++i)
            texts[std::size_t(i)] = TwoDigits(i);
        return texts;
    }();
    // Any rate outside 0 to 300 falls back to entry 0, which keeps the index within the table.
    return StringsFrom00To300[std::size_t(fps >= 0 && fps <= Highest ? fps : 0)];
}

void FpsMeasure::WhenStarted()
{
    _text = object().Find<Label>();
    if (!_text)
        game().log().Warning("FPSCounter requires a GUIText component.");
    _timeLeft = updateInterval;
}

void FpsMeasure::EachFrame()
{
    const Clock& clock = game().clock();
    // A frame without time would divide by zero below, and a paused one must not count.
    if (!_text || clock.frameTime() <= 0 || clock.unscaledFrameTime() <= 0)
        return;
    ++_framesDrawnInTheInterval;
    // The rate uses unscaled time, while the interval runs down in the clock's frame time.
    _framesAccumulated += 1 / clock.unscaledFrameTime();
    _timeLeft -= clock.frameTime();
    if (_timeLeft > 0)
        return;
    // Frame times are rounded: 60 frames are no 59.
    constexpr float Tolerance = 0.01f;
    // A mean of 59.995 becomes 60.005 and is cut to 60; without the tolerance it would show 59.
    _currentFPS = int(Clamp(_framesAccumulated / float(_framesDrawnInTheInterval) + Tolerance, 0, Highest));
    _framesAccumulated = 0;
    _framesDrawnInTheInterval = 0;
    ++_intervals;
    // The first interval divides by 1 and so sets the average itself. After 60, a rate of 50 gives
    // 60 + (-10) / 2 = 55.
    _average += (_currentFPS - _average) / _intervals;
    _timeLeft = updateInterval;
    Show();
}

void FpsMeasure::Show()
{
    if (mode == Modes::InstantAndMovingAverage)
        _shown.assign(GetCounterValue(_currentFPS)).append(" / ").append(GetCounterValue(_average));
    else
        _shown = GetCounterValue(mode == Modes::Instant ? _currentFPS : _average);
    _text->SetText(_shown);
}

REFLECT(FpsMeasure, Component) { FIELDS(FpsMeasure, updateInterval, mode) }

} // namespace game
