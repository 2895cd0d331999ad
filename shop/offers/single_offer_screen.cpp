/*
 * Fills the pop-up for a single offer with its texts, reports it and starts the show animation.
 * Buying and closing lie in the base screen; hiding starts another animation, and the base raises
 * its event once the screen is switched off.
 */
#include "shop/offers/single_offer_screen.h"

#include "flow/event_machine.h"
#include "platform/game.h"
#include "shop/products/shop_provider.h"

namespace game
{

void SingleOfferScreen::Init(ShopProvider& shopProvider, const Sprite* sprite, ProductItemData& data,
                             EventMachine& eventMachine)
{
    // Before Report, which needs the product and the event machine stored here.
    Fill(shopProvider, sprite, data, eventMachine);
    const OfferItemData& offer = *data.offer;
    titleText->SetText(offer.Title(game()));
    themeText->SetText(offer.Theme(game()));
    tagText->SetText(offer.Tag(game()));
    descriptionText->SetText(offer.Description(game()));
    Report("show");
    showRunnable->Run();
}

void SingleOfferScreen::Report(const std::string& action) { eventMachine().FireShopOfferAction(data(), action); }

void SingleOfferScreen::ShowCloseInterstitial(std::function<void()> onComplete)
{
    shopProvider().SingleOfferCloseInterstitial(life(), std::move(onComplete));
}

REFLECT(SingleOfferScreen, OfferScreen)
{
    FIELDS(SingleOfferScreen, titleText, themeText, tagText, descriptionText, showRunnable, hideRunnable)
}

} // namespace game
