/*
 * Passes the clicks of the pages' buttons on as events, gives the specials page a beat of about a
 * second, and lists the fields of each page.
 */
#include "shop/screen/unite_pages.h"

#include "platform/game.h"

namespace game
{

void UniteCatalogComponent::WhenEnabled()
{
    // Added on every enabling and cleared on disabling, so a page opened twice still raises one
    // event for a click.
    _clicks.Add(buyButton->onClick.Subscribe([this] { OnBuyEvent.Raise(); }));
    _clicks.Add(adsCounterButton->OnClickedEvent.Subscribe([this] { OnWatchEvent.Raise(); }));
}

void UniteSkinsComponent::WhenEnabled()
{
    _clicks.Add(useButton->onClick.Subscribe([this] { OnUseEvent.Raise(); }));
}

void UniteSpecialsScreen::EachFrame()
{
    const double now = game().clock().exactUnscaledTime();
    if (now < _nextSecond)
        return;
    // Counted from now and not from the missed moment, so a long frame is not made up for. After a
    // beat at 10.0 the next is due at 11.0; if the next frame comes at 13.4, it raises one event
    // and waits until 14.4. Enabling sets the time to 0, so the first frame beats at once.
    _nextSecond = now + 1;
    OnSecondEvent.Raise();
}

REFLECT(UniteCatalogComponent, Component)
{
    FIELDS(UniteCatalogComponent, list, productsScrollRect, subcategories, description, actions, icon, currency, price,
           noRealMoney, adsCounterButton, buyButton, availableState, purchasedState)
    type.Field("oldPrice", &UniteCatalogComponent::oldPrice).Optional();
    type.Field("discount", &UniteCatalogComponent::discount).Optional();
    // Code that touches the banner has to check it first.
    type.Field("discountBanner", &UniteCatalogComponent::discountBanner).Optional();
}

REFLECT(UniteCatalogScreen, Component) { FIELDS(UniteCatalogScreen, catalog) }

REFLECT(UniteOffersComponent, Component)
{
    FIELDS(UniteOffersComponent, offerContentParent, offerContentContainer, offerContent, offerContentScrollRect)
}

REFLECT(UniteOffersScreen, Component) { FIELDS(UniteOffersScreen, catalog, offers) }

REFLECT(UniteSkinsComponent, Component) { FIELDS(UniteSkinsComponent, useButton, equippedState, unequippedState) }

REFLECT(UniteSkinsScreen, Component) { FIELDS(UniteSkinsScreen, catalog, offers, skins) }

REFLECT_FIELDS(UniteSubcategoryPage, subcategory, page)

REFLECT(UniteSpecialsScreen, Component)
{
    FIELDS(UniteSpecialsScreen, subcategories, pages, softCurrencyContainer, hardCurrencyContainer,
           softCurrencyTemplate, hardCurrencyTemplate)
}

REFLECT(UniteLowBalanceMessage, Component)
{
    FIELDS(UniteLowBalanceMessage, iconImage, messageText, chargeButton, showRunnable)
}

REFLECT(UnitePurchasesScreen, Component) { FIELDS(UnitePurchasesScreen, list, takeButton) }

} // namespace game
