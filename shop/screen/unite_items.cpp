/*
 * Behaviour and field lists of the cells and lines that the shop's pages are built from. A content
 * cell is filled in one go by Show, while a special item gets its product through Initialize and
 * then reports clicks and watches its timer by itself. The REFLECT blocks name the fields, with
 * those that may be left out marked optional.
 */
#include "shop/screen/unite_items.h"

#include "core/services/counters_provider.h"
#include "core/texts/strings.h"

namespace game
{

void UniteSpecialItem::Initialize(ProductItemData& product, CountersProvider& countersProvider)
{
    _product = &product;
    _countersProvider = &countersProvider;
    // Initialize and WhenEnabled may come in either order. Both call Watch, and the one that finds
    // the product set and the object active does the work.
    Watch();
}

void UniteSpecialItem::WhenEnabled()
{
    _clicks.Add(buyButton->onClick, this, &UniteSpecialItem::OnClick);
    Watch();
}

void UniteSpecialItem::Watch()
{
    if (object().active() && _product && _product->HasTimer())
        _countersProvider->WatchCounter(_product->productTimer->id);
}

void UniteSpecialItem::OnClick()
{
    // A click before Initialize is dropped, since listeners may call GetProduct, which
    // dereferences the pointer.
    if (_product)
        OnClickEvent.Raise(*this);
}

void UniteOfferContentItem::Show(const std::shared_ptr<IPresentableProduct>& product, const ShopData& shopData)
{
    const int count = product->GetCount();
    // Keeps the product in the cell, where GetPresentable finds it when the cell is chosen.
    Initialize(product);
    rays->SetActive(product->IsLegendary());
    // A single thing shows no number: a count of 1 hides the container, 2 shows it.
    counterContainer->SetActive(count > 1);
    counter->SetText(Strings::GetPositiveSignedSeparatedCount(count));
    icon->SetSprite(product->GetIcon());
    title->SetText(product->GetTitle(game()));
    background->SetColor(shopData.GetRarityColor(product->GetRarity()));
}

REFLECT(UniteCategoryItem, ListItem)
{
    type.Field("icon", &UniteCategoryItem::icon).Optional();
    type.Field("title", &UniteCategoryItem::title).Optional();
    FIELDS(UniteCategoryItem, counter)
}

REFLECT(ProductCell, ListItem)
{
    FIELDS(ProductCell, currency, icon, title, price, availableState, purchasedState)
    type.Field("oldPrice", &ProductCell::oldPrice).Optional();
    type.Field("discount", &ProductCell::discount).Optional();
}

REFLECT(UniteProductItem, ProductCell)
{
    FIELDS(UniteProductItem, labelNew, rays, rewards, rewardedCounter, background, equippedState, unequippedState,
           secretState, publicState)
}

REFLECT(UniteOfferItem, ProductCell) { FIELDS(UniteOfferItem, valueText, popularTag, noRealMoney) }

REFLECT(UniteProductParameterItem, Component)
{
    // The presenter of the description checks this one before colouring it, but uses title and
    // subtitle unchecked.
    type.Field("rarity", &UniteProductParameterItem::rarity).Optional();
    FIELDS(UniteProductParameterItem, title, subtitle)
}

REFLECT(UniteOfferContentItem, ListItem)
{
    FIELDS(UniteOfferContentItem, rays, background, icon, title, counterContainer, counter)
}

REFLECT(UniteOfferContentHeaderItem, Component) { FIELDS(UniteOfferContentHeaderItem, title) }

REFLECT(UniteSpecialItem, Component)
{
    FIELDS(UniteSpecialItem, giftContainer, timerContainer, timerText, counterText, titleText, priceText, amountText,
           packIcon, packCurrencyIcon, priceCurrencyIcon, buyButton)
    type.Field("oldPriceText", &UniteSpecialItem::oldPriceText).Optional();
    type.Field("discount", &UniteSpecialItem::discount).Optional();
}

} // namespace game
