#pragma once

#include "core/names.h"

#include <cstdint>

namespace platform
{
class Clock;
}

namespace game
{

/// Clocks in unix seconds, and elapsed and remaining time.
class Times
{
public:
    static constexpr std::int64_t SecondsInDay = 86400;

    static std::int64_t UtcNowDateTimeSeconds(const Clock& clock);
    static std::int64_t NowDateTimeSeconds(const Clock& clock) { return UtcNowDateTimeSeconds(clock); }
    /// The midnight that began the local day.
    static std::int64_t NowDateSeconds(const Clock& clock);
    /// The midnight that began the day in UTC, taken as a local time: stored values rely on that.
    static std::int64_t UtcNowDateSeconds(const Clock& clock);
    /// 0 when the earlier time is 0 or less, which marks "never".
    static std::int64_t GetElapsed(const Clock& clock, std::int64_t previousTime);
    static std::int64_t GetElapsed(std::int64_t previousTime, std::int64_t currentTime);
    /// The clock was more than a day ahead when it noted this time: nobody waits until it comes.
    static bool IsFarAhead(const Clock& clock, std::int64_t time);
    static std::int64_t DaysToSeconds(int days) { return days * SecondsInDay; }
    /// Until the start plus the duration.
    static std::int64_t GetRemainingSecondsFromStartToLastDay(const Clock& clock, std::int64_t startTimestamp,
                                                              int durationInDays);
};

} // namespace game
