#include "platform/services/crash.h"

#include "platform/base/log.h"

namespace platform
{

void Crash::Report(const std::exception_ptr& exception) { _reports.push_back(Message(exception)); }

} // namespace platform
