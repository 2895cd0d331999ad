#include "platform/services/analytics.h"

#include "platform/base/log.h"

namespace platform
{

void Analytics::ReportUnhandledException(const std::exception_ptr& exception)
{
    _unhandledExceptions.push_back(Message(exception));
}

} // namespace platform
