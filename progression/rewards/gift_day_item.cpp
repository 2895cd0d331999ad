/*
 * Answers questions about a reward: its captions, how much money or gold it holds, and which icon
 * stands for it. Lookups by consumable type share one filter over the lines. Counts are read and
 * written through each line's accessors, so an override set here shows up in every later total.
 */
#include "progression/rewards/gift_day_item.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"

namespace game
{

namespace
{

// A null item, a skin and a consumable of another type all end as null, since dynamic_cast of a
// null pointer gives null.
const ConsumableObject* ConsumableOf(const DayContent& content, ConsumableType type)
{
    const auto* const consumable = dynamic_cast<const ConsumableObject*>(content.item);
    return consumable && consumable->consumableType == type ? consumable : nullptr;
}

} // namespace

Phrase GiftDayItem::GetDescription(Game& game) const
{
    const Phrase text = Ln::Get(game, description);
    return descriptionCount > 0 ? text + " " + Strings::GetXMultiplier(descriptionCount) : text;
}

Phrase GiftDayItem::GetCountOrDescription(Game& game) const
{
    return descriptionCount > 0 ? Strings::GetPositiveSignedCount(descriptionCount) : Ln::Get(game, description);
}

int GiftDayItem::GetConsumableCount(ConsumableType type) const
{
    int count = 0;
    for (const DayContent& content : items)
    {
        if (ConsumableOf(content, type))
            count += content.GetCount();
    }
    return count;
}

void GiftDayItem::SetConsumableCount(int count, ConsumableType type)
{
    for (DayContent& content : items)
    {
        // Returning at the first match leaves later lines alone: with gold lines of 5 and 10,
        // setting 20 makes the total 30.
        if (ConsumableOf(content, type))
            return content.SetCount(count);
    }
}

const ConsumableObject* GiftDayItem::GetConsumable(ConsumableType type) const
{
    for (const DayContent& content : items)
    {
        if (const ConsumableObject* const consumable = ConsumableOf(content, type))
            return consumable;
    }
    return nullptr;
}

const Sprite* GiftDayItem::GetResourceIcon() const
{
    // Gold wins when a reward holds both. A total above 0 needs at least one matching line, so
    // GetConsumable finds one here.
    if (GetGoldValue() > 0)
        return GetConsumable(ConsumableType::Gold)->itemIcon;
    if (GetMoneyValue() > 0)
        return GetConsumable(ConsumableType::Money)->itemIcon;
    return nullptr;
}

REFLECT_FIELDS(DayContent, item, count)
REFLECT(GiftDayItem, Asset) { FIELDS(GiftDayItem, icon, description, descriptionCount, items) }
REFLECT(GiftPickupItem, Asset) { FIELDS(GiftPickupItem, item, gift) }

} // namespace game
