#pragma once

#include "core/names.h"

#include <string>

namespace platform
{
class Game;
}

namespace game
{

class RegistrationProvider;

/// What the game reports of itself. In this build every report is a line in the log.
class AnalyticsProvider
{
public:
    AnalyticsProvider(Game& game, RegistrationProvider& registrationProvider)
        : _game(game), _registrationProvider(registrationProvider)
    {
    }

    void LogEvent(const std::string& name);
    void LogGameStart() { LogSession("game_start"); }
    void LogGameLoad() { LogSession("game_load"); }
    void LogConfigLoad() { LogSession("config_load"); }
    void LogGamePlayBeforeReady() { LogSession("gameplay_before_ready"); }
    void LogGamePlayAfterReady() { LogSession("gameplay_after_ready"); }

private:
    /// With the number of the session.
    void LogSession(const std::string& name);

    Game& _game;
    RegistrationProvider& _registrationProvider;
};

} // namespace game
