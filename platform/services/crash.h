#pragma once

#include <exception>
#include <string>
#include <vector>

namespace platform
{

/// Stands in for a crash-reporting service: keeps what it is told and sends nothing out.
class Crash
{
public:
    /// Whether an uncaught exception counts as the end of the program.
    void SetUncaughtAsFatal(bool fatal) { _isUncaughtFatal = fatal; }
    /// While it is off, lines and reports are dropped.
    void SetCollectionEnabled(bool enabled) { _isCollecting = enabled; }
    void Log(const std::string& line);
    void Report(const std::exception_ptr& exception);

    bool isUncaughtFatal() const { return _isUncaughtFatal; }
    bool isCollecting() const { return _isCollecting; }
    const std::vector<std::string>& lines() const { return _lines; }
    /// The messages of the reported exceptions.
    const std::vector<std::string>& reports() const { return _reports; }

private:
    bool _isUncaughtFatal = false;
    bool _isCollecting = true;
    std::vector<std::string> _lines;
    std::vector<std::string> _reports;
};

} // namespace platform
