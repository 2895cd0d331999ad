#pragma once

#include "core/names.h"

#include <exception>
#include <string>

namespace platform
{
class Game;
}

namespace game
{

/// The one place where exceptions and breadcrumb lines leave the game for crash reporting.
class CrashLogger
{
public:
    static void Log(Game& game, const std::string& line);
    /// To the crash service and the analytics service.
    static void Report(Game& game, const std::exception_ptr& exception);
    /// There and to the log, in this order.
    static void LogException(Game& game, const std::exception_ptr& exception);
};

} // namespace game
