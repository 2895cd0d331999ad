/*
 * Appends lines and the messages of exceptions to two lists in memory, in the order received.
 */
#include "platform/services/crash.h"

#include "platform/base/log.h"

namespace platform
{

void Crash::Log(const std::string& line)
{
    if (_isCollecting)
        _lines.push_back(line);
}

void Crash::Report(const std::exception_ptr& exception)
{
    if (_isCollecting)
        _reports.push_back(Message(exception));
}

} // namespace platform
