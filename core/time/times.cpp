/*
 * Reads the clock as unix seconds and does the arithmetic on stored times, where 0 or less stands
 * for a time never set.
 */
#include "core/time/times.h"

#include "platform/base/clock.h"

namespace game
{

std::int64_t Times::UtcNowDateTimeSeconds(const Clock& clock) { return clock.unixTime(); }
std::int64_t Times::NowDateSeconds(const Clock& clock) { return clock.localMidnight(); }

std::int64_t Times::UtcNowDateSeconds(const Clock& clock)
{
    DateTime date = Clock::ToUtc(clock.unixTime());
    date.hour = date.minute = date.second = 0;
    // The UTC day is read back in the local zone: at UTC+3 the result lies 3 hours before the true
    // UTC midnight.
    return Clock::FromLocal(date);
}

std::int64_t Times::GetElapsed(const Clock& clock, std::int64_t previousTime)
{
    return GetElapsed(previousTime, clock.unixTime());
}

std::int64_t Times::GetElapsed(std::int64_t previousTime, std::int64_t currentTime)
{
    return previousTime <= 0 ? 0 : currentTime - previousTime;
}

bool Times::IsFarAhead(const Clock& clock, std::int64_t time) { return time > clock.unixTime() + SecondsInDay; }

std::int64_t Times::GetRemainingSecondsFromStartToLastDay(const Clock& clock, std::int64_t startTimestamp,
                                                          int durationInDays)
{
    // Negative once the end has passed; without a start the whole duration remains.
    return (startTimestamp > 0 ? startTimestamp - clock.unixTime() : 0) + DaysToSeconds(durationInDays);
}

} // namespace game
