#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <functional>
#include <span>
#include <string_view>
#include <vector>

namespace game
{

/// Who listens in a gameplay scene. The order counts: of those who listen to one event, the first to come is called first.
class GamePlayListeners
{
public:
    /// The place that all screens share.
    static constexpr std::string_view Screens = "Screens";

    /// All places, the first to listen at the top.
    static std::span<const std::string_view> Order();

    /// Gives the handler his turn: AddListeners before the scene starts, RemoveListeners at its end.
    template <class T>
    void Add(std::string_view place, T& handler)
    {
        if constexpr (std::derived_from<T, Component>)
            Take(place, Listening(Handle<T>(handler)));
        else
            Take(place, Listening(&handler));
    }
    bool IsTaken(std::string_view place) const;

    void AddListeners();
    void RemoveListeners();

private:
    struct Listener
    {
        std::size_t turn;
        std::function<void(bool on)> listen;
    };

    template <class T>
    static auto Listening(T handler)
    {
        return [handler](bool on) {
            // A component may end before the root of its scene.
            if (!handler)
                return;
            if constexpr (requires { handler->AddListeners(); })
                on ? handler->AddListeners() : handler->RemoveListeners();
            else
                on ? handler->Subscribe() : handler->Unsubscribe();
        };
    }
    void Take(std::string_view place, std::function<void(bool on)> listen);

    std::vector<Listener> _listeners;
    bool _areListening = false;
};

} // namespace game
