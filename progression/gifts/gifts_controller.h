#pragma once

#include "core/names.h"
#include "platform/base/life.h"
#include "progression/gifts/gifts_calendar.h"

#include <functional>

namespace platform
{
class Component;
class Game;
} // namespace platform

namespace game
{

class AdvertsProvider;
class EventMachine;
class GiftPickupItem;
class GiftsProvider;
class GiftsScreen;
class PlayerAttention;
class RegistrationProvider;
class ReviewProvider;
class SaveMachine;

/// The gifts of a gameplay scene: the calendar, loot that lies in the city, and what comes with adverts.
class GiftsController
{
public:
    /// Store reviews are asked for from this day on.
    static constexpr int MinReviewDay = 2;
    /// Of money in loot, for an advert.
    static constexpr int BonusMultiplier = 2;

    /// The host runs its routines.
    GiftsController(Component& host, GiftsProvider& giftsProvider, ReviewProvider& reviewProvider);
    void Init(SaveMachine& saveMachine, EventMachine& eventMachine, AdvertsProvider& advertsProvider,
              RegistrationProvider& registrationProvider, PlayerAttention& playerAttention);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    // ---- Calendar

    /// Shows it if a gift is ready, and goes on when it has gone. After another window it waits until the player is free,
    /// and holds nothing up.
    void AutoShow(std::function<void()> onComplete);
    bool HasActiveGifts() const;
    int GetRemainingSeconds() const;
    /// False for a day that is not due.
    bool OnClaimGift(const GiftData& gift, const char* placement);
    void ShowGiftCloseInterstitial(const Life& owner, std::function<void()> onComplete);

    Event<const GiftEventData&> OnScreenShowEvent;
    Event<const GiftEventData&> OnScreenCloseEvent;
    /// With the button that was pressed.
    Event<const GiftEventData&, const char*> OnItemClaimedEvent;

    // ---- Gifts with adverts

    /// The gift that comes with an interstitial, the first of a scene being number 1. Once drawn it stays the
    /// same until it is given.
    const GiftDayItem& GetAdvertsGift(int currentAdvertsCount);
    /// Gives the drawn gift so many times, then runs `onComplete`.
    void GiveAdvertsGift(const std::function<void()>& onComplete, int multiplier);

    // ---- Loot

    /// Presents what the player has found; he has it when he takes it.
    void Pickup(const GiftPickupItem& pickup);
    /// For all quests of a day: the same, then `onComplete`.
    void GiveDailyQuestReward(const GiftDayItem& gift, std::function<void()> onComplete)
    {
        PresentGift(gift, false, std::move(onComplete));
    }

    Event<const GiftDayItem&> OnLootPickedEvent;

private:
    /// `hasBonus`: money is doubled for an advert.
    void PresentGift(const GiftDayItem& gift, bool hasBonus, std::function<void()> onComplete);
    void Grant(const GiftDayItem& gift, int multiplier);
    void OnShowScreen();
    void OnDisableScreen();
    void ShowReview();

    Component& _host;
    GiftsProvider& _giftsProvider;
    ReviewProvider& _reviewProvider;
    SaveMachine* _saveMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;
    RegistrationProvider* _registrationProvider = nullptr;
    PlayerAttention* _playerAttention = nullptr;
    const GiftDayItem* _currentAdvertsGift = nullptr;
    Handle<GiftsScreen> _screen;
    std::function<void()> _onAutoShowComplete;
    GiftEventData _eventData;
    Subscription _screenListener;
    Subscriptions _listeners;
};

} // namespace game
