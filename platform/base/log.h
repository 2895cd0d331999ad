#pragma once

#include "platform/base/events.h"

#include <deque>
#include <exception>
#include <string>
#include <string_view>

namespace platform
{

enum class LogKind
{
    Info,
    Warning,
    Error,
    /// An exception that somebody caught and reported.
    Exception,
    /// An exception that nobody caught: it ended only the call that it left.
    Uncaught,
    /// A mistake in the data files: an unset reference, an unknown name.
    Data,
};

struct LogLine
{
    LogKind kind;
    std::string text;
};

/// The run's log. Texts stand as given; marks and colours are added outside them.
class Log
{
public:
    void Info(std::string_view text) { Write(LogKind::Info, text); }
    void Warning(std::string_view text) { Write(LogKind::Warning, text); }
    void Error(std::string_view text) { Write(LogKind::Error, text); }
    void Data(std::string_view text) { Write(LogKind::Data, text); }
    void Exception(const std::exception_ptr& exception);
    /// `where` names what was running, for whoever reads the log.
    void Uncaught(const std::exception_ptr& exception, std::string_view where);

    /// Crash reporting listens here.
    EventView<const std::exception_ptr&>& OnUncaught() { return _onUncaught; }

    /// The latest lines, oldest first.
    const std::deque<LogLine>& lines() const { return _lines; }
    bool Has(LogKind kind, std::string_view part) const;
    int Count(LogKind kind) const;
    /// Mistakes in the data files so far: what was loaded since they were fewer isn't whole.
    int mistakes() const { return _mistakes; }
    /// Uncaught exceptions and data mistakes so far: a run that had any has failed.
    int failures() const { return _uncaught + _mistakes; }
    /// Also prints each line to the standard error stream, those from before too.
    void SetPrinting(bool printing);

private:
    void Write(LogKind kind, std::string_view text);
    void Print(const LogLine& line) const;

    std::deque<LogLine> _lines;
    Event<const std::exception_ptr&> _onUncaught;
    int _uncaught = 0;
    int _mistakes = 0;
    bool _printing = false;
};

/// The message of an exception, for log lines.
std::string Message(const std::exception_ptr& exception);

} // namespace platform
