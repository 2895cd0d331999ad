#pragma once

#include "core/names.h"

#include <functional>
#include <vector>

namespace platform
{
class Game;
}

namespace game
{

class RegistrationProvider;

/// Starts the remote services; who needs them waits here.
class FirebaseModule
{
public:
    FirebaseModule(Game& game, const RegistrationProvider& registrationProvider)
        : _game(game), _registrationProvider(registrationProvider)
    {
    }
    void Initialize();

    /// Runs at once when the services are there, else when they are; never where they are missing.
    void OnReady(std::function<void()> callback);
    /// The check is over.
    bool IsReady() const { return _isReady; }
    bool IsAvailable() const { return _isAvailable; }

private:
    void OnChecked(bool available);

    Game& _game;
    const RegistrationProvider& _registrationProvider;
    bool _isReady = false;
    bool _isAvailable = false;
    std::vector<std::function<void()>> _waiting;
};

} // namespace game
