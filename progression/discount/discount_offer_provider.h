#pragma once

#include "progression/discount/discount_offer_data_provider.h"
#include "progression/discount/discount_offer_screen.h"
#include "progression/rewards/gifts_applier.h"

namespace game
{

class EventMachine;
class IAPProvider;
class PlayerProvider;
class SaveMachine;

/// With whom the discount event works.
struct DiscountOfferServices
{
    Game& game;
    Storage<DiscountOfferStorage>& storage;
    InventoryMachine& inventoryMachine;
    SessionTimerProvider& sessionTimerProvider;
    EventMachine& eventMachine;
    PlayerProvider& playerProvider;
    SaveMachine& saveMachine;
    const ShopData& shopData;
};

/// A sale that lasts for a while: whoever walks through its gate sees its offers, and gets presents with the first thing
/// that he takes.
class DiscountOfferProvider
{
public:
    DiscountOfferProvider(const DiscountOfferServices& services, const DiscountOfferServiceData& data);
    /// After each remote configuration.
    void Initialize();
    /// Who takes something free of charge gets the presents with it.
    void FollowPurchases(IAPProvider& purchases);

    void ShowMainOfferScreen(const std::string& placement);
    void ShowPurchaseOfferScreen(const std::string& placement);
    void CloseScreens();

    DiscountOfferDataProvider& GetDataProvider() { return _dataProvider; }
    const DiscountOfferServiceData& GetData() const { return _data; }

    Event<DiscountOfferScreenData> OnScreenOpenedEvent;
    /// With whether the player closed it, and whether it goes without a sound.
    Event<DiscountOfferScreenData, bool, bool> OnScreenClosedEvent;
    Event<DiscountOfferScreenData> OnScreenContinueEvent;
    /// Another event may run now, or none.
    Event<> OnInitializedEvent;
    /// The event is over: who knows may announce the next one. Raised each minute until then.
    Event<> OnOverEvent;

private:
    void Relay(DiscountOfferScreenPresenter& screen);
    void Show(DiscountOfferScreenPresenter& screen, const DiscountOfferItemData& item, const std::string& placement);
    void OnMinuteChanged();
    void GivePresents();
    /// Each event has its own.
    void RenewPresents();

    const DiscountOfferServiceData& _data;
    Storage<DiscountOfferStorage>& _storage;
    InventoryMachine& _inventoryMachine;
    SaveMachine& _saveMachine;
    DiscountOfferDataProvider _dataProvider;
    GiftsApplier _presents;
    DiscountOfferScreenPresenter _mainOfferPresenter;
    DiscountOfferScreenPresenter _purchaseOfferPresenter;
    Subscriptions _listeners;
};

} // namespace game
