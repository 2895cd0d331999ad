#pragma once

#include "flow/inventory/inventory_object.h"
#include "shop/offers/offer_impression_data.h"

#include <span>
#include <vector>

namespace game
{

class GamePlayHandler;
class InventoryMachine;
class MiniGameMachine;
struct OfferImpressionStorage;
class PlayerAttention;
class RegistrationProvider;
class SessionTimerProvider;
class ShopProvider;
template <class T>
class Storage;
class UIGameHandler;

/// Decides when an offer pops up in the city, and which one. It remembers how often each was shown.
class OfferImpressionProvider
{
public:
    OfferImpressionProvider(Storage<OfferImpressionStorage>& storage, const OfferImpressionData& data)
        : _storage(storage), _data(data)
    {
    }
    void Init(GamePlayHandler& gamePlayHandler, ShopProvider& shopProvider,
              const RegistrationProvider& registrationProvider, SessionTimerProvider& sessionTimerProvider,
              InventoryMachine& inventoryMachine, MiniGameMachine& miniGameMachine, const UIGameHandler& uiGameHandler,
              PlayerAttention& playerAttention);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    /// The player may begin.
    void Starting();

    /// Shows what the rules have for this moment. Returns whether there was anything.
    bool Show(OfferTriggerEvent trigger);
    /// The same, as soon as the player is free.
    void ShowLater(OfferTriggerEvent trigger);
    /// After an interstitial and its gift.
    void ShowInterstitialOffer() { ShowLater(OfferTriggerEvent::Interstitial); }
    int GetImpressionsCount(const ProductItemData& product) const;

private:
    using Rules = std::vector<const OfferImpressionRule*>;

    Routine ShowStartingOffer();
    void OnSessionMinuteChanged(int minute);
    void OnMoneyCreated(const InventorySlotPtr& slot) { OnMoneyChanged(slot, slot->amount()); }
    void OnMoneyChanged(const InventorySlotPtr& moneySlot, int delta);

    bool IsAllowed(OfferTriggerEvent trigger) const;
    /// Those of the moment whose products may still be shown.
    Rules GetCandidates(OfferTriggerEvent trigger) const;
    bool HasIntervalPassed(const OfferImpressionRule& rule) const;
    bool ShowPlaytimeOffer(const Rules& candidates);
    /// Counts an impression. Returns how many there were with it.
    int Count(const ProductItemData& product);
    void Open(ProductItemData& product);
    std::int64_t now() const;

    Storage<OfferImpressionStorage>& _storage;
    const OfferImpressionData& _data;
    GamePlayHandler* _gamePlayHandler = nullptr;
    ShopProvider* _shopProvider = nullptr;
    const RegistrationProvider* _registrationProvider = nullptr;
    SessionTimerProvider* _sessionTimerProvider = nullptr;
    InventoryMachine* _inventoryMachine = nullptr;
    MiniGameMachine* _miniGameMachine = nullptr;
    const UIGameHandler* _uiGameHandler = nullptr;
    PlayerAttention* _playerAttention = nullptr;
    /// Of this run.
    int _minute = 0;
    Subscriptions _listeners;
};

} // namespace game
