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
    void Log(const std::string& line) { _lines.push_back(line); }
    void Report(const std::exception_ptr& exception);

    const std::vector<std::string>& lines() const { return _lines; }
    /// The messages of the reported exceptions.
    const std::vector<std::string>& reports() const { return _reports; }

private:
    std::vector<std::string> _lines;
    std::vector<std::string> _reports;
};

} // namespace platform
