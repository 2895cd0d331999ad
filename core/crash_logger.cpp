/*
 * Passes single lines to the crash log, and hands an exception to crash reports, analytics and the
 * game's log in turn.
 */
#include "core/crash_logger.h"

#include "platform/analytics.h"
#include "platform/crash.h"
#include "platform/game.h"

namespace game
{

void CrashLogger::Log(Game& game, const std::string& line) { game.crash().Log(line); }

void CrashLogger::LogException(Game& game, const std::exception_ptr& exception)
{
    game.crash().Report(exception);
    game.analytics().ReportUnhandledException(exception);
    game.log().Exception(exception);
}

} // namespace game
