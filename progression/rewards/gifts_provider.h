#pragma once

#include "progression/rewards/gift_day_item.h"

#include <vector>

namespace game
{

class EventMachine;
class InventoryMachine;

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
    /// One set for each interstitial of a scene, then from the first again.
    std::vector<AdvertsGiftsData*> advertsGifts;
};

/// Grants rewards.
class GiftsProvider
{
public:
    GiftsProvider(Game& game, InventoryMachine& inventoryMachine, const GiftsServiceData& data,
                  EventMachine& eventMachine)
        : _game(game), _inventoryMachine(inventoryMachine), _data(data), _eventMachine(eventMachine)
    {
    }
    const GiftsServiceData& GetData() const { return _data; }

    /// `instantShow`: the caller shows the gift, and a weapon goes right into the hands; else a message tells
    /// of it.
    void ApplyGifts(const GiftDayItem& gift, int multiplier, bool instantShow);

    Event<const GiftDayItem&> OnGiftAppliedEvent;

private:
    Game& _game;
    InventoryMachine& _inventoryMachine;
    const GiftsServiceData& _data;
    EventMachine& _eventMachine;
};

} // namespace game
