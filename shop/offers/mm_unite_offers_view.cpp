/*
 * Passes clicks on the main menu's offer buttons on with their product, and fills the screen that
 * shows one offer. Buying and closing are handled by the base screen, which calls back here to
 * report, to show the advert and to hide.
 */
#include "shop/offers/mm_unite_offers_view.h"

#include "flow/event_machine.h"
#include "platform/game.h"
#include "shop/products/shop_provider.h"

namespace game
{

void MmUniteOfferButton::WhenEnabled()
{
    // The product is looked up at the click, so Init may come after enabling; without one the
    // click is dropped.
    _click = button->onClick.Subscribe([this] {
        if (_product)
            OnClickEvent.Raise(*_product);
    });
}

void MmUniteOfferScreen::Show(ShopProvider& shopProvider, const Sprite* sprite, ProductItemData& data,
                              EventMachine& eventMachine)
{
    // Goes first: Report reads the product and the event machine that Fill stores.
    Fill(shopProvider, sprite, data, eventMachine);
    titleText->SetText(data.offer->Title(game()));
    oldPriceContainer->SetActive(shopProvider.GetDiscountPercent() > 0);
    Report("open");
    object().SetActive(true);
}

void MmUniteOfferScreen::Report(const std::string& action) { eventMachine().FireMainMenuOfferAction(data(), action); }

void MmUniteOfferScreen::ShowCloseInterstitial(std::function<void()> onComplete)
{
    shopProvider().MainMenuOfferCloseInterstitial(life(), std::move(onComplete));
}

REFLECT(MmUniteOfferButton, Component) { FIELDS(MmUniteOfferButton, button, icon, title) }
REFLECT(MmUniteOfferScreen, OfferScreen) { FIELDS(MmUniteOfferScreen, titleText, oldPriceContainer, content) }

REFLECT(MmUniteOffersView, Component)
{
    FIELDS(MmUniteOffersView, offersList, offerScreen, purchasesScreen, clickFeedback, purchaseFeedback)
}

} // namespace game
