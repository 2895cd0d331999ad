#pragma once

#include "progression/discount/discount_offer_data.h"
#include "progression/discount/discount_offer_remote_config.h"

#include <memory>
#include <string>

namespace game
{

struct DiscountOfferStorage;
class InventoryMachine;
class SessionTimerProvider;
template <class T>
class Storage;

/// Whether a discount event runs, and what it offers. Without one all answers are "no".
class DiscountOfferDataProvider
{
public:
    static constexpr const char* DateTimeFormat = "dd-MM-yyyy HH:mm:ss";

    DiscountOfferDataProvider(Game& game, const DiscountOfferServiceData& data, Storage<DiscountOfferStorage>& storage,
                              const InventoryMachine& inventoryMachine, SessionTimerProvider& sessionTimerProvider);
    /// A remote configuration holds: takes up the event that it names, if now is its time.
    void Initialize();
    /// Tells whether the event has begun or ended since the last time.
    bool Update();
    /// Another one may have been announced since.
    bool IsOver() const;

    bool HasOffer() const { return _offer && _config; }
    bool HasDiscount() const { return HasOffer() && _config->discountPercent > 0; }
    /// The player has walked through the gate of this event.
    bool IsEventActivated() const;
    void ActivateEvent();
    bool IsGiftReceived() const;
    /// What is left of the event, as text.
    Phrase GetTimer() const;
    /// Null without an event.
    const DiscountOfferGroupData* GetOffer() const { return _offer; }
    /// Null before the first configuration.
    const DiscountOfferRemoteConfig* GetOfferConfig() const { return _config.get(); }
    bool MainOfferEnabled() const { return _config && _config->showMainOffer; }
    bool PurchaseOfferEnabled() const { return _config && _config->showPurchaseOffer; }

    OwnedEvent<DiscountOfferDataProvider> OnActivatedEvent;
    /// Each minute of the session: timers show another text.
    OwnedEvent<DiscountOfferDataProvider> OnMinuteChangedEvent;

private:
    /// What the configuration announces.
    const DiscountOfferGroupData* FindOffer();

    Game& _game;
    const DiscountOfferServiceData& _data;
    Storage<DiscountOfferStorage>& _storage;
    const InventoryMachine& _inventoryMachine;
    const DiscountOfferGroupData* _announced = nullptr;
    DateTime _start;
    DateTime _finish;
    /// The announced one, while it runs.
    const DiscountOfferGroupData* _offer = nullptr;
    std::shared_ptr<const DiscountOfferRemoteConfig> _config;
    Subscription _minutes;
};

} // namespace game
