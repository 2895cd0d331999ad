#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/data/assets.h"

#include <string>
#include <vector>

namespace game
{

/// A reward for finishing an order in good time.
class OrderBonus : public Asset
{
    REFLECTED(OrderBonus)
public:
    std::vector<WordIDs> titles;
    /// Share of the time that must be left, 0 to 1.
    float remainingTimePercent = 0;
    /// On the money.
    float multiplier = 1;
    int stars = 0;

    /// One of the titles.
    std::string GetTitle(Game& game) const;
};

/// What a finished order pays; a plain one is a taxi ride.
struct Order
{
    int Price = 0;
    int Gold = 0;
    int Bonus = 0;
    const game::OrderBonus* OrderBonus = nullptr;
};

struct KitchenOrder : Order
{
};

struct HunterOrder
{
    game::Order Order;
};

struct AmbulanceOrder
{
    Order DeliveringOrder;
};

} // namespace game
