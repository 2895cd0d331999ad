/*
 * Tries to flush the preferences about every three seconds of real time and shows the line while
 * that fails; each look is also another attempt to write.
 */
#include "core/saving/save_warning.h"

#include "core/time/real_seconds.h"
#include "platform/game.h"

namespace game
{

Routine SaveWarning::Watching()
{
    constexpr double LookEvery = 3;
    for (;;)
    {
        _line->SetActive(!game().preferences().Flush());
        co_await RealSeconds(game().clock(), LookEvery);
    }
}

REFLECT(SaveWarning, Component) { type.Field("line", &SaveWarning::_line); }

} // namespace game
