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
            Take(place, Switch(Handle<T>(handler)));
        else
            Take(place, Switch(&handler));
    }
    bool IsTaken(std::string_view place) const;

    void AddListeners();
    void RemoveListeners();

private:
    struct Listener
    {
        std::size_t turn;
        std::function<void(bool listens)> turnOn;
    };

    template <class T>
    static auto Switch(T handler)
    {
        return [handler](bool listens) {
            // A component may end before the root of its scene.
            if (!handler)
                return;
            if constexpr (requires { handler->AddListeners(); })
                listens ? handler->AddListeners() : handler->RemoveListeners();
            else
                listens ? handler->Subscribe() : handler->Unsubscribe();
        };
    }
    void Take(std::string_view place, std::function<void(bool listens)> turnOn);

    std::vector<Listener> _listeners;
    bool _listen = false;
};

} // namespace game
