/*
 * Runs the window that asks what to do with a rent whose time is over. RentProvider raises the
 * offer, OnOfferItem pauses the game and fills the window, and the buttons lead to an advert, a
 * purchase or a refusal. A finished advert or an accepted purchase comes back as an event, and
 * each way out ends in Close, which lets time run again. A set _item means the question is open;
 * handlers do nothing without it. Init has to come before AddListeners, which uses the providers.
 */
#include "shop/rent/rent_offer_screen.h"

#include "core/texts/ln.h"
#include "flow/event_machine.h"
#include "shop/products/iap_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/rent/rent_provider.h"

namespace game
{

void RentOfferScreen::Init(RentProvider& rentProvider, EventMachine& events, TimeScaleProvider& timescale,
                           ShopProvider& shopProvider)
{
    _rentProvider = &rentProvider;
    _events = &events;
    _timescale = &timescale;
    _shopProvider = &shopProvider;
}

void RentOfferScreen::AddListeners()
{
    _listeners.Add(_rentProvider->OnOfferItemEvent, this, &RentOfferScreen::OnOfferItem);
    _listeners.Add(_events->OnRentOfferExtended.Subscribe([this](const std::string&) { OnExtended(); }));
    _listeners.Add(_shopProvider->GetIapProvider().OnAfterProductAcceptedEvent.Subscribe(
        [this](const ProductItemData& product, bool) { OnProductAccepted(product); }));
    _listeners.Add(extendButton->onClick, this, &RentOfferScreen::OnExtend);
    _listeners.Add(closeButton->onClick, this, &RentOfferScreen::OnClose);
    _listeners.Add(purchaseButton->onClick, this, &RentOfferScreen::OnPurchase);
}

// ---- What it shows

void RentOfferScreen::OnOfferItem(const RentPtr& rent, const ProductItemData* product)
{
    _pause = TimePause(*_timescale);
    // Set before Report at the end, which takes the name from it.
    _item = rent;
    // Stored even when null, so a product from an earlier offer cannot be bought by the purchase
    // button now.
    _product = product;
    titleText->SetText(Ln::Get(game(), rent->GetTitle()));
    iconImage->SetSprite(rent->GetIcon());
    priceContainer->SetActive(product != nullptr);
    if (product)
        ShowPrice(*product);
    showRunnable->Run();
    Report("show");
}

void RentOfferScreen::ShowPrice(const ProductItemData& product)
{
    const bool isAffordable = _shopProvider->IsAvailableByPrice(product);
    purchaseButton->SetInteractable(isAffordable);
    purchaseShiny->SetEnabled(isAffordable);
    lowBalanceText->object().SetActive(!isAffordable);
    if (const CurrencyData* const currency = _shopProvider->GetCurrencyData(product.currency))
        lowBalanceText->SetText(Ln::Get(game(), currency->lowBalanceMessage));
    _shopProvider->SetPricing(product, priceIcon, priceText, oldPriceText);
    _shopProvider->SetDiscount(product, discountView);
}

// ---- What he decides

void RentOfferScreen::OnExtend()
{
    if (!_item)
        return;
    Report("extend");
    _rentProvider->TryProlongation(_item, true);
}

void RentOfferScreen::OnExtended()
{
    // He may have asked for it on the street, just before the time was over.
    if (_item && !_item->IsOffered())
        Close();
}

void RentOfferScreen::OnPurchase()
{
    if (!_item || !_product)
        return;
    Report("purchase_click");
    _shopProvider->PurchaseProductByCurrency(*_product);
}

void RentOfferScreen::OnProductAccepted(const ProductItemData& product)
{
    // Compared by address: only the very object that came with the offer counts, and other
    // purchases leave the window open.
    if (!_item || &product != _product)
        return;
    Report("purchase_complete");
    Close();
}

void RentOfferScreen::OnClose()
{
    if (!_item)
        return;
    Report("close");
    // Dropped before the interstitial, so that further clicks do nothing while it runs. The pause
    // stays until the callback calls Close.
    _item.reset();
    _rentProvider->ShowRentCloseInterstitial(life(), [this] { Close(); });
}

void RentOfferScreen::Close()
{
    _item.reset();
    _pause.End();
    hideRunnable->Run();
}

// Needs a set _item, so callers report before they reset it or call Close.
void RentOfferScreen::Report(const std::string& action) { _events->FireRentOfferAction(action, _item->GetName()); }

REFLECT(RentOfferScreen, Component)
{
    FIELDS(RentOfferScreen, titleText, priceText, oldPriceText, discountView, lowBalanceText, priceIcon, iconImage,
           purchaseShiny, priceContainer, purchaseButton, closeButton, extendButton, showRunnable, hideRunnable)
}

} // namespace game
