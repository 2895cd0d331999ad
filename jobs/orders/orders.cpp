#include "jobs/orders/orders.h"

#include "core/texts/ln.h"
#include "platform/game.h"

namespace game
{

std::string OrderBonus::GetTitle(Game& game) const
{
    return titles.empty() ? std::string() : Ln::Get(game, titles[std::size_t(game.random().Index(int(titles.size())))]);
}

REFLECT(OrderBonus, Asset) { FIELDS(OrderBonus, titles, remainingTimePercent, multiplier, stars) }

} // namespace game
