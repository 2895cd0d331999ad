/*
 * Waits settings->interval, read anew on each turn, then raises OnBlink with a count starting at
 * 1.
 */
#include "tests/samples/beacon.h"

namespace game
{

Routine Beacon::Blinking()
{
    for (int count = 1;; ++count)
    {
        co_await Seconds(settings->interval);
        OnBlink.Raise(count);
    }
}

REFLECT(BeaconSettings, Asset) { FIELDS(BeaconSettings, interval) }

REFLECT(Beacon, Component) { FIELDS(Beacon, settings, OnBlink) }

} // namespace game
