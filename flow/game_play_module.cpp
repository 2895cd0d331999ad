#include "flow/game_play_module.h"

#include "flow/game_play_composition.h"

#include <algorithm>
#include <stdexcept>

namespace game
{

void GamePlayModule::AddListening(std::string_view place, std::function<void()> add, std::function<void()> remove)
{
    if (std::ranges::none_of(GamePlayComposition::Listeners(),
                             [place](const GamePlayComposition::Listening& step) { return step.name == place; }))
        throw std::logic_error(std::string(place) + " has no place in GamePlayComposition::Listeners()");
    _listenings.push_back({place, std::move(add), std::move(remove)});
}

void GamePlayModule::AddListeners(std::string_view place)
{
    for (const Listening& listening : _listenings)
    {
        if (listening.place == place)
            listening.add();
    }
}

void GamePlayModule::RemoveListeners(std::string_view place)
{
    for (const Listening& listening : _listenings)
    {
        if (listening.place == place)
            listening.remove();
    }
}

REFLECT(GamePlayModule, Component) {}

} // namespace game
