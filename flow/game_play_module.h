#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <functional>
#include <string_view>
#include <vector>

namespace game
{

class GamePlayHandler;

/// One subsystem's share of the gameplay scene. It stands in a template of its own below `GamePlay`, with the subsystem's
/// screens and places, and owns its handlers. The root calls the steps below, for all modules in the order in which they
/// stand there:
///
///     void JobsModule::Create(GamePlayHandler& root)
///     {
///         _miniGameMachine = std::make_unique<MiniGameMachine>(root, root.playerMachine());
///         Listen("MiniGameMachine", *_miniGameMachine);
///     }
///
/// What the others do of their own with a module they do through its accessors.
class GamePlayModule : public Component
{
    REFLECTED(GamePlayModule)
public:
    /// Makes the handlers. Those of the root exist, and those of the modules before this one.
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

    // For the root.

    void AddListeners(std::string_view place);
    void RemoveListeners(std::string_view place);

protected:
    /// The place of all screens among the listeners.
    static constexpr std::string_view Screens = "Screens";

    /// From `Create` or `Init`: calls the handler's AddListeners before the scene starts and RemoveListeners at its end,
    /// when its turn comes in the order of GamePlayComposition::Listeners(), where a line names the place.
    template <class T>
    void Listen(std::string_view place, T& handler)
    {
        if constexpr (std::derived_from<T, Component>)
        {
            // A screen may end before the root of its scene.
            AddListening(
                place, [screen = Handle<T>(&handler)] { screen->AddListeners(); },
                [screen = Handle<T>(&handler)] {
                    if (screen)
                        screen->RemoveListeners();
                });
        }
        else
            AddListening(place, [&handler] { handler.AddListeners(); }, [&handler] { handler.RemoveListeners(); });
    }

private:
    struct Listening
    {
        std::string_view place;
        std::function<void()> add;
        std::function<void()> remove;
    };
    void AddListening(std::string_view place, std::function<void()> add, std::function<void()> remove);

    std::vector<Listening> _listenings;
};

} // namespace game
