#include "jobs/orders/orders.h"

#include "core/helpers/color_value.h"
#include "core/texts/ln.h"
#include "jobs/orders/order_rules.h"
#include "platform/game.h"
#include "world/units/unit_settings.h"

namespace game
{

Phrase IDifficulty::GetTitle(Game& game) const { return Ln::Get(game, GetId()); }

Color OrderTier::GetColor() const { return color ? color->value : Color(); }

Phrase OrderBonus::GetTitle(Game& game) const
{
    return titles.empty() ? std::string() : Ln::Get(game, titles[std::size_t(game.random().Index(int(titles.size())))]);
}

void JobOrder::SetBonus(const game::OrderBonus& bonus)
{
    OrderBonus = bonus;
    Bonus = OrderRules::RoundUp(double(bonus.multiplier) * Price);
}

void AmbulanceOrder::SetBonus(const OrderBonus& bonus)
{
    DeliveringOrder->SetBonus(bonus);
    PickingOrder->SetBonus(bonus);
}

void AmbulanceOrder::UpdateStatus(OrderStatus status)
{
    DeliveringOrder->UpdateStatus(status);
    PickingOrder->UpdateStatus(status);
}

void AmbulanceOrder::SetCancelReason(OrderCancelReason reason)
{
    CancelReason = reason;
    DeliveringOrder->CancelReason = reason;
    PickingOrder->CancelReason = reason;
}

REFLECT_FIELDS(OrderDifficulty, titles, weight, distancePerSecond, distancePerDollar, color)
REFLECT_FIELDS(OrderDistance, weight, minDistance, maxDistance)
REFLECT_FIELDS(OrderBonus, titles, remainingTimePercent, multiplier, stars)
REFLECT(HunterOrderTarget)
{
    type.Field("template", &HunterOrderTarget::unit);
    FIELDS(HunterOrderTarget, killTime, killPrice)
}

} // namespace game
