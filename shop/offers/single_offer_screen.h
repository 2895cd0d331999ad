#pragma once

#include "platform/interface/widgets.h"
#include "progression/discount/discount_views.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

class EventMachine;
class ProductItemData;
class ShopProvider;

/// Offers one product, over everything else. Its hide animation switches it off at the end.
class SingleOfferScreen : public Component
{
    REFLECTED(SingleOfferScreen)
public:
    Handle<Image> iconImage;
    Handle<Label> titleText;
    Handle<Label> themeText;
    Handle<Label> tagText;
    Handle<Label> descriptionText;
    Handle<Label> priceText;
    Handle<Label> oldPriceText;
    Handle<DiscountInfoView> discountView;
    Handle<Button> buyButton;
    Handle<Button> closeButton;
    Handle<AbstractRunnable> showRunnable;
    Handle<AbstractRunnable> hideRunnable;

    /// Shows the offer with this picture.
    void Init(ShopProvider& shopProvider, const Sprite* sprite, ProductItemData& data, EventMachine& eventMachine);
    /// He has it.
    void OnPurchaseComplete();

    void WhenEnabled() override;
    void WhenDisabled() override;
    OwnedEvent<SingleOfferScreen> OnDisableEvent;

private:
    void OnBuyClicked();
    void Close();
    void Hide() { hideRunnable->Run(); }

    ShopProvider* _shopProvider = nullptr;
    ProductItemData* _data = nullptr;
    EventMachine* _eventMachine = nullptr;
    /// Taken or refused: the buttons stay in sight for a moment, but do nothing more.
    bool _isDecided = false;
    Subscriptions _clicks;
};

} // namespace game
