/*
 * Grants every line of a reward, tells the player by a quick message unless the caller shows the
 * gift, then raises an event. It also counts the loot boxes whose marker item the player lacks.
 */
#include "progression/rewards/gifts_provider.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "progression/gifts/gifts_screen.h"

#include <algorithm>

namespace game
{

void GiftsProvider::ApplyGifts(const GiftDayItem& gift, int multiplier, bool instantShow)
{
    // The multiplier scales each line: a count of 50 times 2 gives 100. If a line throws, earlier
    // ones stay given and neither message nor event follows.
    for (const DayContent& content : gift.items)
        _applier.Apply(content.item, multiplier * content.GetCount(), instantShow);
    if (!instantShow)
        _eventMachine.FireQuickMessageWithIcon(
            gift.descriptionCount > 0
                ? Strings::GetGain(multiplier * gift.descriptionCount, Ln::Get(_game, gift.description))
                : Ln::Get(_game, gift.description),
            gift.icon);
    // Raised last, so listeners find all lines already applied.
    OnGiftAppliedEvent.Raise(gift, multiplier);
}

int GiftsProvider::GetActiveLootBoxesCount() const
{
    return int(std::ranges::count_if(
        _data.lootBoxes, [this](const GiftPickupItem* box) { return !_inventoryMachine.HasAnyItem(*box->item); }));
}

REFLECT(AdvertsGiftsData, Asset) { FIELDS(AdvertsGiftsData, data) }
REFLECT(GiftsServiceData, Asset)
{
    FIELDS(GiftsServiceData, screenTemplate, gifts, giftsDatabase, oneGiftWaitDuration, advertsGifts, lootBoxes)
}

} // namespace game
