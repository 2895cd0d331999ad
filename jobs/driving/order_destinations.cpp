/*
 * Gathers the places below a container and draws one at random by its distance from a point. Init
 * comes first: it sets _game and fills _all, into which the two lists of Get point.
 */
#include "jobs/driving/order_destinations.h"

#include "jobs/orders/place_settings.h"
#include "platform/game.h"

#include <algorithm>

namespace game
{

void OrderDestinations::Init(const Object& container, const std::vector<Handle<Object>>& excluded)
{
    _game = &container.game();
    for (const Handle<DestinationPlace>& place : container.FindAllDown<DestinationPlace>())
    {
        if (std::ranges::find(excluded, Handle<Object>(place->object())) == excluded.end())
            _all.push_back({place->object(), place->GetSettings()});
    }
}

const OrderDestination& OrderDestinations::Get(Vector3 from, const OrderDistance& distance)
{
    _inRange.clear();
    _farther.clear();
    for (const OrderDestination& destination : _all)
    {
        const float away = Distance(from, destination.Transform->position());
        if (away > distance.minDistance)
            _farther.push_back(&destination);
        if (away >= distance.minDistance && away <= distance.maxDistance)
            _inRange.push_back(&destination);
    }
    // With a range of 100 to 300 and places at 50, 200 and 900, only 200 fits. Without that place
    // the choice falls on 900, and with 50 alone on GetAny.
    const std::vector<const OrderDestination*>& fitting = _inRange.empty() ? _farther : _inRange;
    return fitting.empty() ? GetAny() : *fitting[std::size_t(_game->random().Index(int(fitting.size())))];
}

const OrderDestination& OrderDestinations::GetAny() const
{
    return _all.at(std::size_t(_game->random().Index(int(_all.size()))));
}

} // namespace game
