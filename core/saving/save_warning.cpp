#include "core/saving/save_warning.h"

#include "platform/game.h"

namespace game
{

Routine SaveWarning::Watching()
{
    constexpr double LookEvery = 3;
    for (;;)
    {
        _line->SetActive(!game().preferences().Flush());
        // The game's time may stand.
        const double next = game().clock().exactUnscaledTime() + LookEvery;
        co_await Until([this, next] { return game().clock().exactUnscaledTime() >= next; });
    }
}

REFLECT(SaveWarning, Component) { type.Field("line", &SaveWarning::_line); }

} // namespace game
