#pragma once

#include "analytics/event.h"

#include <vector>

namespace platform
{
class Game;
}

namespace game
{

class FirebaseModule;

/// Sends chosen events to the second analytics service, with their own parameters only. Events wait until that is there,
/// and leave with the next one.
class FirebaseAnalyticsProvider
{
public:
    FirebaseAnalyticsProvider(Game& game, const FirebaseModule& firebaseModule)
        : _game(game), _firebaseModule(firebaseModule)
    {
    }
    void LogEvent(const Reports::Event& event);

private:
    void Send(const Reports::Event& event);

    Game& _game;
    const FirebaseModule& _firebaseModule;
    std::vector<Reports::Event> _eventsFb;
};

} // namespace game
