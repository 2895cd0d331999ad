#pragma once

#include "core/time/time_scale_provider.h"
#include "platform/interface/ui_effects.h"
#include "platform/interface/widgets.h"
#include "progression/discount/discount_views.h"
#include "shop/rent/rents.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

class EventMachine;
class ProductItemData;
class RentProvider;
class ShopProvider;

/// When the time of something lent is over: the player keeps it for longer, buys it, or lets it go. Until he decides,
/// the game stands still.
class RentOfferScreen : public Component
{
    REFLECTED(RentOfferScreen)
public:
    void Init(RentProvider& rentProvider, EventMachine& events, TimeScaleProvider& timescale,
              ShopProvider& shopProvider);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    /// Lets the game go on.
    void Close();

    Handle<Label> titleText;
    Handle<Label> priceText;
    Handle<Label> oldPriceText;
    Handle<DiscountInfoView> discountView;
    Handle<Label> lowBalanceText;
    Handle<Image> priceIcon;
    Handle<Image> iconImage;
    Handle<Shine> purchaseShiny;
    /// All about buying it; off for what is not sold.
    Handle<Object> priceContainer;
    Handle<Button> purchaseButton;
    Handle<Button> closeButton;
    Handle<Button> extendButton;
    // These two switch what is seen.

    Handle<AbstractRunnable> showRunnable;
    Handle<AbstractRunnable> hideRunnable;

private:
    void OnOfferItem(const RentPtr& rent, const ProductItemData* product);
    void ShowPrice(const ProductItemData& product);
    void OnExtend();
    void OnExtended();
    void OnClose();
    void OnPurchase();
    void OnProductAccepted(const ProductItemData& product);
    void Report(const std::string& action);

    RentProvider* _rentProvider = nullptr;
    EventMachine* _events = nullptr;
    TimeScaleProvider* _timescale = nullptr;
    ShopProvider* _shopProvider = nullptr;
    /// Null before an offer, and once he has let it go.
    RentPtr _item;
    /// That sells it, or null.
    const ProductItemData* _product = nullptr;
    TimePause _pause;
    Subscriptions _listeners;
};

} // namespace game
