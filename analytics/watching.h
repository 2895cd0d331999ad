#pragma once

#include "core/names.h"
#include "core/start/crash_logger.h"
#include "platform/base/events.h"

#include <functional>
#include <type_traits>

namespace game
{

/// The listeners of somebody who only watches. What fails in one of them is reported, and the listeners after it, who do
/// the game's work, never notice.
class Watching
{
public:
    explicit Watching(Game& game) : _game(game) {}

    template <class... Args>
    void Add(EventView<Args...>& event, std::type_identity_t<std::function<void(Args...)>> report)
    {
        _listeners.Add(event.Subscribe([&game = _game, report = std::move(report)](Args... args) {
            try
            {
                report(args...);
            }
            catch (...)
            {
                CrashLogger::LogException(game, std::current_exception());
            }
        }));
    }
    void Clear() { _listeners.Clear(); }

private:
    Game& _game;
    Subscriptions _listeners;
};

} // namespace game
