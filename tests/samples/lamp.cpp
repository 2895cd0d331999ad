/*
 * Raises OnBlink after each wait, passing a count from 1 and rereading the interval every time.
 */
#include "tests/samples/lamp.h"

namespace game
{

Routine Lamp::Blinking()
{
    for (int count = 1;; ++count)
    {
        co_await Seconds(settings->interval);
        OnBlink.Raise(count);
    }
}

REFLECT(LampSettings, Asset)
{
    FIELDS(LampSettings, interval)
}

REFLECT(Lamp, Component)
{
    FIELDS(Lamp, settings, OnBlink)
}

} // namespace game
