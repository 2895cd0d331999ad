#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <functional>

namespace platform
{
class Game;
}

namespace game
{

class AdvertsProvider;
class EventMachine;
class GiftDayItem;
class GiftPickupItem;
class GiftsProvider;
class SaveMachine;

/// The gifts of a gameplay scene.
class GiftsController
{
public:
    GiftsController(Game& game, GiftsProvider& giftsProvider) : _game(game), _giftsProvider(giftsProvider) {}
    void Init(SaveMachine& saveMachine, EventMachine& eventMachine, AdvertsProvider& advertsProvider);

    /// The gift that comes with an interstitial, the first of a scene being number 1. Once drawn it stays the
    /// same until it is given.
    const GiftDayItem& GetAdvertsGift(int currentAdvertsCount);
    /// Gives the drawn gift so many times, then runs `onComplete`.
    void GiveAdvertsGift(const std::function<void()>& onComplete, int multiplier);

    /// Presents what the player has found; he has it when he takes it.
    void Pickup(const GiftPickupItem& pickup);
    /// For all quests of a day: the same, then `onComplete`.
    void GiveDailyQuestReward(const GiftDayItem& gift, std::function<void()> onComplete)
    {
        Present(gift, std::move(onComplete));
    }

    Event<const GiftDayItem&> OnLootPickedEvent;

private:
    void Present(const GiftDayItem& gift, std::function<void()> onComplete);

    Game& _game;
    GiftsProvider& _giftsProvider;
    SaveMachine* _saveMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;
    const GiftDayItem* _currentAdvertsGift = nullptr;
};

} // namespace game
