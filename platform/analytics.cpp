/*
 * Appends what Message makes of an unhandled exception to a list.
 */
#include "platform/analytics.h"

#include "platform/log.h"

namespace platform
{

void Analytics::ReportUnhandledException(const std::exception_ptr& exception)
{
    _unhandledExceptions.push_back(Message(exception));
}

} // namespace platform
