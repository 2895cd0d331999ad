#include "progression/rewards/gift_day_item.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "flow/inventory/items.h"
#include "platform/picture/sprite.h"

namespace game
{

std::string GiftDayItem::GetCountOrDescription(Game& game) const
{
    return descriptionCount > 0 ? Strings::GetPositiveSignedCount(descriptionCount) : Ln::Get(game, description);
}

REFLECT_FIELDS(DayContent, item, count)
REFLECT(GiftDayItem, Asset) { FIELDS(GiftDayItem, icon, description, descriptionCount, items) }
REFLECT(GiftPickupItem, Asset) { FIELDS(GiftPickupItem, item, gift) }

} // namespace game
