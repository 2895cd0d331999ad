#pragma once

#include "platform/base/events.h"
#include "progression/gifts/gifts_calendar.h"
#include "progression/rewards/gift_day_item.h"
#include "progression/rewards/gifts_applier.h"

#include <vector>

namespace game
{

class EventMachine;
class GiftsScreen;
class InventoryMachine;
class PlayerProvider;

class AdvertsGiftsData : public Asset
{
    REFLECTED(AdvertsGiftsData)
public:
    /// One of them comes with an interstitial.
    std::vector<GiftDayItem*> data;
};

class GiftsServiceData : public Asset
{
    REFLECTED(GiftsServiceData)
public:
    Handle<GiftsScreen> screenTemplate;
    /// One for each day.
    std::vector<GiftDayItem*> gifts;
    /// Those that a calendar from afar may name.
    std::vector<GiftDayItem*> giftsDatabase;
    /// Seconds from a claim to the next gift.
    std::int64_t oneGiftWaitDuration = 86400;
    /// One set for each interstitial of a scene, then from the first again.
    std::vector<AdvertsGiftsData*> advertsGifts;
    /// All that stand in the city.
    std::vector<GiftPickupItem*> lootBoxes;
};

/// Grants rewards. Whoever asks for it saves afterwards.
class GiftsProvider
{
public:
    GiftsProvider(Game& game, InventoryMachine& inventoryMachine, PlayerProvider& playerProvider,
                  const GiftsServiceData& data, EventMachine& eventMachine, Storage<GiftsStorage>& storage)
        : _game(game), _inventoryMachine(inventoryMachine), _data(data), _applier(inventoryMachine, playerProvider),
          _eventMachine(eventMachine), _calendar(game, storage, data)
    {
    }
    GiftsCalendar& calendar() { return _calendar; }
    const GiftsServiceData& GetData() const { return _data; }

    /// `instantShow`: the caller shows the gift, and a weapon goes right into the hands; else a message tells
    /// of it.
    void ApplyGifts(const GiftDayItem& gift, int multiplier, bool instantShow);
    void ApplyPickupGift(const GiftPickupItem& pickup, int multiplier) { ApplyGifts(*pickup.gift, multiplier, true); }

    /// Loot boxes of the city that the player has not found yet.
    int GetActiveLootBoxesCount() const;

    /// With the multiplier.
    Event<const GiftDayItem&, int> OnGiftAppliedEvent;

private:
    Game& _game;
    InventoryMachine& _inventoryMachine;
    const GiftsServiceData& _data;
    GiftsApplier _applier;
    EventMachine& _eventMachine;
    GiftsCalendar _calendar;
};

} // namespace game
