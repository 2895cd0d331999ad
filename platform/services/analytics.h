#pragma once

#include <exception>
#include <string>
#include <vector>

namespace platform
{

/// Stands in for the analytics services: keeps what it is told and sends nothing out.
class Analytics
{
public:
    /// Of the main service.
    void ReportUnhandledException(const std::exception_ptr& exception);
    /// Of the second service.
    void SetUserId(const std::string& id) { _userId = id; }

    const std::string& userId() const { return _userId; }
    const std::vector<std::string>& unhandledExceptions() const { return _unhandledExceptions; }

private:
    std::string _userId;
    std::vector<std::string> _unhandledExceptions;
};

} // namespace platform
