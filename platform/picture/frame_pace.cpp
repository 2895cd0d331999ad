#include "platform/picture/frame_pace.h"

#include <algorithm>
#include <cstdlib>

namespace platform
{
namespace
{

/// After so many frames that came too early, the driver does not wait.
constexpr int Trial = 30;
constexpr double TooEarly = 0.8;

} // namespace

void FramePace::SetRates(int screenRate, int frameRate)
{
    if (screenRate == _screenRate && frameRate == _frameRate)
        return;
    _screenRate = screenRate;
    _frameRate = frameRate;
    _pictures = std::max((screenRate + frameRate / 2) / frameRate, 1);
    // Screens of 59.94 pictures call themselves 59.
    _isScreens = std::abs(screenRate - _pictures * frameRate) <= _pictures;
    _frames = 0;
}

double FramePace::RestBefore(double now)
{
    const double frame = 1.0 / _frameRate;
    if (_isScreens)
    {
        if (_frames++ == 0)
            _since = now;
        else if (_frames > Trial)
        {
            _isScreens = now - _since >= Trial * frame * TooEarly;
            _frames = 0;
        }
        _last = now;
        return 0;
    }
    // From the moment at which the last frame was due, so that late wakings do not add up.
    const double due = std::max(_last + frame, now);
    _last = due;
    return due - now;
}

} // namespace platform
