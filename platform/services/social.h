#pragma once

#include "platform/base/life.h"

#include <functional>

namespace platform
{

class Game;

/// Stands in for a social network's service: sends nothing out, and never covers the game by itself.
class Social
{
public:
    explicit Social(Game& game) : _game(game) {}

    bool IsInitialized() const { return _isInitialized; }
    /// The first callback runs once it is initialised. The second tells whether the game can be seen, whenever the service
    /// covers it or gives it free.
    void Initialize(std::function<void()> onComplete, std::function<void(bool isGameShown)> onHide);
    void ActivateApp() { ++_activations; }

    // ---- For tests

    void CoverGame() { _onHide(false); }
    void UncoverGame() { _onHide(true); }
    int activations() const { return _activations; }

private:
    Game& _game;
    std::function<void(bool)> _onHide;
    bool _isInitialized = false;
    int _activations = 0;
    OwnLife _life;
};

} // namespace platform
