/*
 * Keeps the message of each reported exception, in order of arrival.
 */
#include "platform/crash.h"

#include "platform/log.h"

namespace platform
{

void Crash::Report(const std::exception_ptr& exception) { _reports.push_back(Message(exception)); }

} // namespace platform
