/*
 * Gives an installation its id and starting date on the first run, then tracks its days, sessions
 * and minutes played. The constructor reads the stored values into members and saves the next
 * session's number at once. After that, Initialize must supply the timer before AddListeners,
 * which dereferences it. Each minute event then updates the members, the preferences and the
 * listeners, in that order.
 */
#include "core/start/registration_provider.h"

#include "core/start/crash_logger.h"
#include "core/time/session_timer_provider.h"
#include "core/time/times.h"
#include "platform/base/text.h"
#include "platform/game.h"

#include <stdexcept>

namespace game
{
namespace
{

constexpr const char* DayKey = "installation_date";
constexpr const char* IdKey = "key";
constexpr const char* SessionsKey = "sessions_count";
constexpr const char* PlayTimeMinutesKey = "playtime_minutes";
constexpr const char* PlayTimeSessionRecordKey = "playtime_minutes_session_record";

/// Days between two readings of the wall clock, whatever summer time did meanwhile.
int DaysBetween(const DateTime& from, const DateTime& to)
{
    // Both local readings are converted as if they were UTC, so each day has the same length. The
    // cast drops the part day: 47 hours give 1.
    return int((Clock::FromUtc(to) - Clock::FromUtc(from)) / Times::SecondsInDay);
}

} // namespace

RegistrationProvider::RegistrationProvider(Game& game) : _game(game)
{
    Preferences& preferences = game.preferences();
    const DateTime now = game.clock().localTime();
    if (!preferences.Has(IdKey))
        preferences.SetText(IdKey, game.random().Id());
    if (!preferences.Has(DayKey))
    {
        preferences.SetText(DayKey, ToText(now));
        preferences.SetInt(SessionsKey, FirstSession);
    }
    std::optional<DateTime> installed = ParseDate(preferences.GetText(DayKey));
    if (!installed)
    {
        CrashLogger::LogException(game, std::make_exception_ptr(std::runtime_error("Unreadable installation date: " +
                                                                                   preferences.GetText(DayKey))));
        // Just the date starts afresh; the id and the session count survive a damaged date.
        preferences.SetText(DayKey, ToText(now));
        installed = now;
    }
    _day = DaysBetween(*installed, now);
    // Counting from midnight of the first day: installed at 23:00 and opened at 01:00, _day is 0
    // but _dayCalendar is 1.
    _dayCalendar = DaysBetween({installed->year, installed->month, installed->day}, now);
    _sessions = preferences.GetInt(SessionsKey);
    _id = preferences.GetText(IdKey);
    _playtimeMinutes = preferences.GetInt(PlayTimeMinutesKey);
    _playtimeMinutesSessionRecord = preferences.GetInt(PlayTimeSessionRecordKey);
    // The stored number is one ahead of this session: the first run keeps 1 in _sessions and
    // stores 2.
    preferences.SetInt(SessionsKey, _sessions + 1);
    preferences.Flush();
}

void RegistrationProvider::AddListeners()
{
    _listeners.Add(_sessionTimerProvider->OnSessionMinuteChangedEvent, this,
                   &RegistrationProvider::OnSessionMinuteChanged);
}

void RegistrationProvider::OnSessionMinuteChanged(int)
{
    Preferences& preferences = _game.preferences();
    ++_playtimeMinutes;
    ++_playtimeMinutesSession;
    // Equalling the record is not enough, so the record event stays silent until the session goes
    // beyond it.
    const bool beatsRecord = _playtimeMinutesSession > _playtimeMinutesSessionRecord;
    if (beatsRecord)
    {
        _playtimeMinutesSessionRecord = _playtimeMinutesSession;
        preferences.SetInt(PlayTimeSessionRecordKey, _playtimeMinutesSessionRecord);
    }
    preferences.SetInt(PlayTimeMinutesKey, _playtimeMinutes);
    preferences.Flush();
    OnPlaytimeMinutesChangedEvent.Raise(_playtimeMinutes);
    if (beatsRecord)
        OnPlaytimeMinutesSessionRecordChangedEvent.Raise(_playtimeMinutesSessionRecord);
}

} // namespace game
