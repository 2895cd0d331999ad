/*
 * Runs the choice on an offer screen: one click on buy or close is taken, reported and carried
 * out, and later clicks do nothing until Fill puts in a product again. Without a product the
 * buttons are ignored. How to report, show the advert and hide is left to the derived class.
 */
#include "shop/offers/offer_screen.h"

#include "platform/game.h"
#include "shop/products/iap_provider.h"
#include "shop/products/shop_provider.h"

namespace game
{

void OfferScreen::Fill(ShopProvider& shopProvider, const Sprite* sprite, ProductItemData& data,
                       EventMachine& eventMachine)
{
    _shopProvider = &shopProvider;
    _data = &data;
    _eventMachine = &eventMachine;
    _isDecided = false;
    iconImage->SetSprite(sprite);
    shopProvider.SetPricing(data, priceText, oldPriceText);
    shopProvider.SetDiscount(data, discountView);
}

void OfferScreen::WhenEnabled()
{
    _clicks.Add(buyButton->onClick, this, &OfferScreen::OnBuyClicked);
    _clicks.Add(closeButton->onClick, this, &OfferScreen::Close);
}

void OfferScreen::WhenDisabled()
{
    _clicks.Clear();
    OnDisableEvent.Raise();
}

void OfferScreen::OnBuyClicked()
{
    if (!_data || std::exchange(_isDecided, true))
        return;
    Report("purchase_click");
    _shopProvider->GetIapProvider().Purchase(*_data, false);
}

void OfferScreen::OnPurchaseComplete()
{
    // Set whether or not buy was clicked here, so that a close click while the screen hides
    // reports nothing.
    _isDecided = true;
    Report("purchase_complete");
    Hide();
}

void OfferScreen::Close()
{
    if (!_data || std::exchange(_isDecided, true))
        return;
    Report("close");
    // Hiding is left to the callback, so the screen stays up until the advert's side reports that
    // it is done.
    ShowCloseInterstitial([this] { Hide(); });
}

REFLECT(OfferScreen, Component)
{
    FIELDS(OfferScreen, iconImage, priceText, oldPriceText, discountView, buyButton, closeButton)
}

} // namespace game
