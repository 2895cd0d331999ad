#include "progression/rewards/gifts_provider.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"

#include <stdexcept>

namespace game
{

void GiftsProvider::ApplyGifts(const GiftDayItem& gift, int multiplier, bool instantShow)
{
    for (const DayContent& content : gift.items)
    {
        auto* const item = dynamic_cast<ItemObject*>(content.item);
        if (!item)
            throw std::logic_error("Gift Applier is not found");
        _inventoryMachine.AddItem(*item, multiplier * content.count);
        if (item->isFirstPersonItem && instantShow)
            _inventoryMachine.ShowItem(*item);
    }
    if (!instantShow)
        _eventMachine.FireQuickMessageWithIcon(Ln::Get(_game, WordIDs::inventory_item_got) + " " +
                                                   Strings::GetXMultiplier(multiplier * gift.descriptionCount),
                                               gift.icon);
    OnGiftAppliedEvent.Raise(gift);
}

REFLECT(AdvertsGiftsData, Asset) { FIELDS(AdvertsGiftsData, data) }
REFLECT(GiftsServiceData, Asset) { FIELDS(GiftsServiceData, advertsGifts) }

} // namespace game
