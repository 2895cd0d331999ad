#include "platform/picture/frame_pace.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using namespace platform;

namespace
{

/// The longest and the shortest frame of the later half of ten seconds. A swap waits for the next picture of the screen, if it
/// waits at all; a frame takes 3 ms to draw, and sleep lasts up to 1 ms too long.
std::pair<double, double> FramesOn(double screenRate, int frameRate, bool driverWaits)
{
    FramePace pace;
    double now = 0;
    double last = 0;
    double longest = 0;
    double shortest = 1;
    for (int frame = 0; now < 10; ++frame)
    {
        pace.SetRates(int(screenRate), frameRate);
        const double rest = pace.RestBefore(now);
        now += rest + (rest > 0 ? 0.0001 * (frame * 7 % 10) : 0);
        if (now > 5)
        {
            longest = std::max(longest, now - last);
            shortest = std::min(shortest, now - last);
        }
        last = now;
        now += 0.003;
        if (driverWaits)
            now = std::ceil(now * screenRate / pace.picturesPerFrame()) / screenRate * pace.picturesPerFrame();
    }
    return {longest, shortest};
}

} // namespace

TEST(FramePace, IsEvenOnEveryScreen)
{
    struct Case
    {
        double screenRate;
        int frameRate;
        bool driverWaits;
    };
    for (const auto& [screenRate, frameRate, driverWaits] :
         {Case{59.94, 60, true}, Case{60, 30, true}, Case{120, 60, true}, Case{60, 60, false}, Case{144, 60, false}})
    {
        const auto [longest, shortest] = FramesOn(screenRate, frameRate, driverWaits);
        EXPECT_NEAR(longest, 1.0 / frameRate, 0.0012) << screenRate << " " << frameRate;
        EXPECT_NEAR(shortest, 1.0 / frameRate, 0.0012) << screenRate << " " << frameRate;
    }
}
