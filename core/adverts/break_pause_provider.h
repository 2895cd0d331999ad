#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/base/handle.h"

#include <functional>

namespace platform
{
class Game;
}

namespace game
{

class BreakPauseScreen;
class BreakPauseServiceData;

/// How an interstitial is announced.
enum class BreakMode
{
    /// By a countdown with a gift.
    Rewarded,
    /// Not at all.
    Instant,
};

/// The pause between the wish to show an interstitial and the interstitial.
class BreakPauseProvider
{
public:
    BreakPauseProvider(Game& game, const BreakPauseServiceData& data) : _game(game), _data(data) {}

    void SetMode(BreakMode mode) { _mode = mode; }
    /// A second run begins the countdown anew, for its own continuation alone.
    void Run(std::function<void()> onComplete);
    /// Holds a running countdown and takes it off the screen.
    void Pause() { SwitchScreen(false); }
    void Resume() { SwitchScreen(true); }

    /// With the screen that is about to count down.
    Event<BreakPauseScreen&> OnBreakPauseRun;

private:
    Handle<BreakPauseScreen> FindScreen() const;
    void SwitchScreen(bool on);

    Game& _game;
    const BreakPauseServiceData& _data;
    BreakMode _mode = BreakMode::Instant;
};

} // namespace game
