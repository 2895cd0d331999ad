/*
 * Checks the key on activation, keeps the messages of unhandled exceptions and passes events on to
 * listeners while collection is on.
 */
#include "platform/services/analytics.h"

#include "platform/base/log.h"

#include <stdexcept>

namespace platform
{

void Analytics::Activate(const AnalyticsSettings& settings)
{
    // Checked first, so a refused start leaves the activation flag as it was.
    if (settings.apiKey.empty())
        throw std::invalid_argument("the analytics service has no key");
    _isActivated = true;
}

void Analytics::ReportUnhandledException(const std::exception_ptr& exception)
{
    _unhandledExceptions.push_back(Message(exception));
}

bool Analytics::LogEvent(const std::string& name, const std::vector<AnalyticsParameter>& parameters)
{
    if (_isCollecting)
        OnSecondEvent.Raise(name, parameters);
    return _isCollecting;
}

} // namespace platform
