/*
 * Advances game time and unscaled time once a frame and converts between Unix time and calendar
 * dates. The wall clock is the system's until SetUnixTime pins it; from then on it follows
 * unscaled time.
 */
#include "platform/base/clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace platform
{
namespace
{

std::tm ToTm(const DateTime& date)
{
    std::tm tm{};
    tm.tm_year = date.year - 1900;
    tm.tm_mon = date.month - 1;
    tm.tm_mday = date.day;
    tm.tm_hour = date.hour;
    tm.tm_min = date.minute;
    tm.tm_sec = date.second;
    // Leaves it to mktime to find out whether summer time holds on that date.
    tm.tm_isdst = -1;
    return tm;
}

DateTime FromTm(const std::tm& tm)
{
    return {tm.tm_year + 1900, tm.tm_mon + 1, tm.tm_mday, tm.tm_hour, tm.tm_min, tm.tm_sec};
}

} // namespace

void Clock::BeginFrame(double seconds, double longest)
{
    ++_frame;
    _unscaledFrameTime = seconds;
    // The cap comes before the scale: 0.5 s with a longest of 0.1 and a scale of 2 gives 0.2 s.
    _frameTime = std::min(seconds, longest) * _timeScale;
    _unscaledTime += _unscaledFrameTime;
    _time += _frameTime;
}

std::int64_t Clock::unixTime() const
{
    if (_unixTimeAtStart)
        return std::int64_t(std::floor(*_unixTimeAtStart + _unscaledTime + TimeTolerance));
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::seconds>(now).count();
}

// Takes off what has run already: 1000 set at unscaled time 5 stores 995, so unixTime gives 1000
// at once.
void Clock::SetUnixTime(std::int64_t unixTime) { _unixTimeAtStart = double(unixTime) - _unscaledTime; }

std::int64_t Clock::localMidnight() const
{
    DateTime date = localTime();
    date.hour = date.minute = date.second = 0;
    return FromLocal(date);
}

DateTime Clock::ToLocal(std::int64_t unixTime)
{
    const std::time_t time = unixTime;
    std::tm tm{};
    localtime_r(&time, &tm);
    return FromTm(tm);
}

DateTime Clock::ToUtc(std::int64_t unixTime)
{
    const std::time_t time = unixTime;
    std::tm tm{};
    gmtime_r(&time, &tm);
    return FromTm(tm);
}

std::int64_t Clock::FromLocal(const DateTime& local)
{
    std::tm tm = ToTm(local);
    return std::mktime(&tm);
}

std::int64_t Clock::FromUtc(const DateTime& utc)
{
    std::tm tm = ToTm(utc);
    return timegm(&tm);
}

} // namespace platform
