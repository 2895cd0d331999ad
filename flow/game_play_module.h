#pragma once

#include "core/names.h"
#include "flow/game_play_listeners.h"

namespace game
{

class GamePlayHandler;

/// One subsystem's share of the gameplay scene. It stands below `GamePlay`, with the subsystem's screens and places, and owns
/// its handlers. The root calls the steps below, for all modules in the order in which they stand there:
///
///     void NavigationModule::Create(GamePlayHandler& root)
///     {
///         _miniMapModule = std::make_unique<MiniMapModule>(root, miniMapBindings, *root.data->miniMapManagerData);
///         Listen("MiniMapModule", *_miniMapModule);
///     }
///
/// What the others do of their own with a module they do through its accessors.
class GamePlayModule : public Component
{
    REFLECTED(GamePlayModule)
public:
    /// Makes the handlers. Those of the modules before this one exist, and those of the root but for the last few, which
    /// build on modules.
    virtual void Create(GamePlayHandler& root) = 0;
    /// Tells handlers and screens with whom they work. All handlers exist, and those of the root know theirs.
    virtual void Init(GamePlayHandler& /*root*/) {}
    /// All listen; the saved state is not loaded yet.
    virtual void Starting(GamePlayHandler& /*root*/) {}
    /// The player may begin.
    virtual void WhenReady(GamePlayHandler& /*root*/) {}
    /// The player leaves the city or the game, and all records are saved right after this: the last chance to write what
    /// has happened into them.
    virtual void Leaving(GamePlayHandler& /*root*/) {}
    /// The scene ends: nobody listens any more, but all handlers still live.
    virtual void Ending() {}

protected:
    static constexpr std::string_view Screens = GamePlayListeners::Screens;

    /// From `Create` or `Init`: gives the handler its turn among the listeners of the scene. GamePlayListeners::Order()
    /// names the places.
    template <class T>
    void Listen(std::string_view place, T& handler)
    {
        Listeners().Add(place, handler);
    }

private:
    static GamePlayListeners& Listeners();
};

} // namespace game
