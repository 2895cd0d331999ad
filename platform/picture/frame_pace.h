#pragma once

namespace platform
{

/// How long to sleep between frames. A screen that shows the wanted number of pictures, or a multiple of it, sets the pace
/// by itself: sleeping as well would now and then miss one of its pictures. Sleep is for other screens, and for drivers that
/// do not wait for theirs. All times are in seconds.
class FramePace
{
public:
    /// For so many pictures of the screen and frames of the game a second; a rate of 0 is unknown.
    void SetRates(int screenRate, int frameRate);
    /// Pictures of the screen for which each frame is shown.
    int picturesPerFrame() const { return _isScreens ? _pictures : 1; }
    /// The swap of pictures cannot wait for so many of them.
    void Distrust() { _isScreens = false; }

    /// To be slept through before the frame that begins now.
    double RestBefore(double now);

private:
    int _screenRate = 0;
    int _frameRate = 60;
    int _pictures = 1;
    /// The screen's own pace counts.
    bool _isScreens = false;
    double _last = 0;
    /// Since the last look at whether the driver waits.
    double _since = 0;
    int _frames = 0;
};

} // namespace platform
