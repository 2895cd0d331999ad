#include "analytics/analytics_provider.h"

#include "core/start/registration_provider.h"
#include "platform/game.h"

namespace game
{

void AnalyticsProvider::LogEvent(const std::string& name) { _game.log().Info("[Analytics] " + name); }

void AnalyticsProvider::LogSession(const std::string& name)
{
    LogEvent(name + " count=" + std::to_string(_registrationProvider.GetSessions()));
}

} // namespace game
