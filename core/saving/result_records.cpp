/*
 * Turns finished orders of four kinds of job into one common result. Each overload names its mini
 * game and goes through Create, which has CreateFromBonus fill the title and stars and then adds
 * the pay.
 */
#include "core/saving/result_records.h"

#include "jobs/orders/orders.h"

namespace game
{
namespace
{

OrderCompleteData Create(Game& game, MiniGameType type, const JobOrder& order)
{
    // Turns the order's bonus into a plain pointer, null when there is none.
    OrderCompleteData data = OrderCompleteData::CreateFromBonus(game, order.OrderBonus ? &*order.OrderBonus : nullptr);
    data.MiniGameType = type;
    data.Price = order.Price;
    data.Bonus = order.Bonus;
    data.Gold = order.Gold;
    return data;
}

} // namespace

OrderCompleteData OrderCompleteData::CreateFromBonus(Game& game, const OrderBonus* bonus)
{
    OrderCompleteData data;
    // Without a bonus the title stays empty and the stars stay 0.
    if (bonus)
    {
        data.BonusTitle = bonus->GetTitle(game);
        data.Stars = bonus->stars;
    }
    return data;
}

OrderCompleteData OrderCompleteData::CreateFromOrder(Game& game, const Order& order)
{
    return Create(game, MiniGameType::Taxi, order);
}

OrderCompleteData OrderCompleteData::CreateFromOrder(Game& game, const KitchenOrder& order)
{
    return Create(game, MiniGameType::Kitchen, order);
}

OrderCompleteData OrderCompleteData::CreateFromOrder(Game& game, const HunterOrder& order)
{
    // This kind of order is not handed to Create directly; PaidOrder gives it the JobOrder form
    // that Create reads.
    return Create(game, MiniGameType::Hunter, PaidOrder(order));
}

OrderCompleteData OrderCompleteData::CreateFromOrder(Game& game, const AmbulanceOrder& order)
{
    return Create(game, MiniGameType::Ambulance, PaidOrder(order));
}

} // namespace game
