#include "shop/offers/single_offer_screen.h"

#include "flow/event_machine.h"
#include "platform/game.h"
#include "shop/products/iap_provider.h"
#include "shop/products/shop_provider.h"

namespace game
{

void SingleOfferScreen::Init(ShopProvider& shopProvider, const Sprite* sprite, ProductItemData& data,
                             EventMachine& eventMachine)
{
    _shopProvider = &shopProvider;
    _data = &data;
    _eventMachine = &eventMachine;
    const OfferItemData& offer = *data.offer;
    iconImage->SetSprite(sprite);
    titleText->SetText(offer.Title(game()));
    themeText->SetText(offer.Theme(game()));
    tagText->SetText(offer.Tag(game()));
    descriptionText->SetText(offer.Description(game()));
    shopProvider.SetPricing(data, priceText, oldPriceText);
    shopProvider.SetDiscount(data, discountView);
    eventMachine.FireShopOfferAction(&data, "show");
    showRunnable->Run();
}

void SingleOfferScreen::WhenEnabled()
{
    _clicks.Add(buyButton->onClick.Subscribe([this] { OnBuyClicked(); }));
    _clicks.Add(closeButton->onClick.Subscribe([this] { Close(); }));
}

void SingleOfferScreen::WhenDisabled()
{
    _clicks.Clear();
    OnDisableEvent.Raise();
}

void SingleOfferScreen::OnBuyClicked()
{
    if (!_data || std::exchange(_isDecided, true))
        return;
    _eventMachine->FireShopOfferAction(_data, "purchase_click");
    _shopProvider->GetIapProvider().Purchase(*_data, false);
}

void SingleOfferScreen::OnPurchaseComplete()
{
    _isDecided = true;
    _eventMachine->FireShopOfferAction(_data, "purchase_complete");
    Hide();
}

void SingleOfferScreen::Close()
{
    if (!_data || std::exchange(_isDecided, true))
        return;
    _eventMachine->FireShopOfferAction(_data, "close");
    _shopProvider->SingleOfferCloseInterstitial(life(), [this] { Hide(); });
}

REFLECT(SingleOfferScreen, Component)
{
    FIELDS(SingleOfferScreen, iconImage, titleText, themeText, tagText, descriptionText, priceText, oldPriceText,
           discountView, buyButton, closeButton, showRunnable, hideRunnable)
}

} // namespace game
