/*
 * Keeps the latest lines in memory and, while printing is on, sends them to stderr as well.
 * Logging calls go through Write, which trims, stores, counts and prints; Uncaught then raises an
 * event for its listeners. Has and Count see just the kept lines, whereas the two failure counters
 * survive trimming.
 */
#include "platform/base/log.h"

#include <algorithm>
#include <cstdio>

namespace platform
{
namespace
{

constexpr std::size_t KeptLines = 1000;

const char* Mark(LogKind kind)
{
    switch (kind)
    {
    case LogKind::Info: return "";
    case LogKind::Warning: return "warning: ";
    case LogKind::Error: return "error: ";
    case LogKind::Exception: return "exception: ";
    case LogKind::Uncaught: return "uncaught exception: ";
    case LogKind::Data: return "data: ";
    }
    return "";
}

} // namespace

void Log::Print(const LogLine& line) const { std::fprintf(stderr, "%s%s\n", Mark(line.kind), line.text.c_str()); }

void Log::SetPrinting(bool printing)
{
    // Only the switch from off to on prints the kept lines, so turning it on twice doesn't repeat
    // them.
    if (printing && !_printing)
        std::ranges::for_each(_lines, [this](const LogLine& line) { Print(line); });
    _printing = printing;
}

void Log::Write(LogKind kind, std::string_view text)
{
    if (_lines.size() == KeptLines)
        _lines.pop_front();
    _lines.push_back({kind, std::string(text)});
    _uncaught += kind == LogKind::Uncaught;
    _mistakes += kind == LogKind::Data;
    if (_printing)
        Print(_lines.back());
}

void Log::Exception(const std::exception_ptr& exception) { Write(LogKind::Exception, Message(exception)); }

void Log::Uncaught(const std::exception_ptr& exception, std::string_view where)
{
    // Logged before the event is raised, so the line is there even if a listener throws.
    Write(LogKind::Uncaught, std::string(where) + ": " + Message(exception));
    _onUncaught.Raise(exception);
}

bool Log::Has(LogKind kind, std::string_view part) const
{
    return std::ranges::any_of(
        _lines, [&](const LogLine& line) { return line.kind == kind && line.text.find(part) != std::string::npos; });
}

int Log::Count(LogKind kind) const { return int(std::ranges::count(_lines, kind, &LogLine::kind)); }

std::string Message(const std::exception_ptr& exception)
{
    try
    {
        // Rethrown to get at its type, since an exception_ptr can't be looked into directly.
        std::rethrow_exception(exception);
    }
    catch (const std::exception& known)
    {
        return known.what();
    }
    catch (...)
    {
        return "unknown exception";
    }
}

} // namespace platform
