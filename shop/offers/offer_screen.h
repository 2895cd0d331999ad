#pragma once

#include "platform/interface/widgets.h"
#include "progression/discount/discount_views.h"

#include <functional>
#include <string>

namespace game
{

class EventMachine;
class ProductItemData;
class ShopProvider;

/// Offers one product: the player takes it, once, or closes the screen.
class OfferScreen : public Component
{
    REFLECTED(OfferScreen)
public:
    Handle<Image> iconImage;
    Handle<Label> priceText;
    Handle<Label> oldPriceText;
    Handle<DiscountInfoView> discountView;
    Handle<Button> buyButton;
    Handle<Button> closeButton;

    /// He has it.
    void OnPurchaseComplete();

    void WhenEnabled() override;
    void WhenDisabled() override;
    OwnedEvent<OfferScreen> OnDisableEvent;

protected:
    void Fill(ShopProvider& shopProvider, const Sprite* sprite, ProductItemData& data, EventMachine& eventMachine);
    EventMachine& eventMachine() const { return *_eventMachine; }
    ShopProvider& shopProvider() const { return *_shopProvider; }
    ProductItemData* data() const { return _data; }

    virtual void Report(const std::string& action) = 0;
    /// An advert may follow.
    virtual void ShowCloseInterstitial(std::function<void()> onComplete) = 0;
    /// Leaves the screen switched off.
    virtual void Hide() = 0;

private:
    void OnBuyClicked();
    void Close();

    ShopProvider* _shopProvider = nullptr;
    ProductItemData* _data = nullptr;
    EventMachine* _eventMachine = nullptr;
    /// Taken or refused: the buttons stay in sight for a moment, but do nothing more.
    bool _isDecided = false;
    Subscriptions _clicks;
};

} // namespace game
