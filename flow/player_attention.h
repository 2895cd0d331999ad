#pragma once

#include "core/names.h"
#include "platform/base/life.h"

#include <functional>

namespace platform
{
class Game;
}

namespace game
{

class HealthManager;
class ItemManager;

/// Is the player free? Whatever comes without his asking asks here first, so that it never meets him in the middle of
/// something, and one thing comes at a time:
///
///     attention.WhenFree(life(), [this] { return ShowOffer(); });
class PlayerAttention
{
public:
    // Seconds of game time, which stands still behind windows.

    /// Between two windows.
    static constexpr float Peace = 240;
    /// Before anything comes in the very first session, or until he has done a mission.
    static constexpr float FirstPeace = 600;
    /// On foot before anything comes.
    static constexpr float Arrival = 20;
    /// For which a fight goes on after its last blow, whoever struck it.
    static constexpr float Fight = 15;

    explicit PlayerAttention(Game& game) : _game(game) {}
    /// By what he holds and what he suffers it knows when he fights.
    void Follow(ItemManager& hands, HealthManager& health);

    /// Opens a window as soon as he is free; never after the owner's end. `open` tells whether there was one to open.
    void WhenFree(const Life& owner, std::function<bool()> open);
    /// A window may open by itself now. Whoever opens one without WhenFree says so by Take.
    bool IsFree() const { return HadPeace() && IsAtEase(); }
    void Take();

    /// He walks or stands about and looks at nothing else, or only at the main menu: a small message may come.
    bool IsAtEase() const;
    /// He is hunted, fights, works or watches a scene.
    bool IsEngaged() const;
    /// The same, or he drives.
    bool IsBusy() const;
    /// No window has opened by itself for a while.
    bool HadPeace() const;

private:
    void OnBlow();
    bool IsFighting() const;

    Game& _game;
    /// When the last window opened by itself.
    float _lastTime = -Peace;
    float _lastBlow = -Fight;
};

} // namespace game
