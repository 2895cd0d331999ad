#include "core/start/crash_logger.h"

#include "platform/game.h"
#include "platform/services/analytics.h"
#include "platform/services/crash.h"

namespace game
{

void CrashLogger::Log(Game& game, const std::string& line) { game.crash().Log(line); }

void CrashLogger::Report(Game& game, const std::exception_ptr& exception)
{
    game.crash().Report(exception);
    game.analytics().ReportUnhandledException(exception);
}

void CrashLogger::LogException(Game& game, const std::exception_ptr& exception)
{
    Report(game, exception);
    game.log().Exception(exception);
}

} // namespace game
