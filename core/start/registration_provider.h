#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <string>

namespace platform
{
class Game;
}

namespace game
{

class SessionTimerProvider;

/// The installation's identity and its statistics, kept in the preferences under plain keys.
class RegistrationProvider
{
public:
    static constexpr int FirstSession = 1;

    explicit RegistrationProvider(Game& game);
    void Initialize(SessionTimerProvider& sessionTimerProvider) { _sessionTimerProvider = &sessionTimerProvider; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    const std::string& GetId() const { return _id; }
    /// Whole days since the installation.
    int GetDay() const { return _day; }
    /// Local midnights since the installation.
    int GetDayCalendar() const { return _dayCalendar; }
    /// The number of this session, 1 on the first run.
    int GetSessions() const { return _sessions; }
    int GetPlayTimeMinutes() const { return _playtimeMinutes; }

    Event<int> OnPlaytimeMinutesChangedEvent;
    Event<int> OnPlaytimeMinutesSessionRecordChangedEvent;

private:
    void OnSessionMinuteChanged(int minutes);

    Game& _game;
    SessionTimerProvider* _sessionTimerProvider = nullptr;
    int _day = 0;
    int _dayCalendar = 0;
    int _sessions = 0;
    std::string _id;
    int _playtimeMinutes = 0;
    int _playtimeMinutesSession = 0;
    int _playtimeMinutesSessionRecord = 0;
    Subscriptions _listeners;
};

} // namespace game
