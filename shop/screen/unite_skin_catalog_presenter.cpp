/*
 * Lists clothes and outfits, tries them on the preview figure and puts on those the player owns. A
 * product with more than one lot counts as an outfit, and much of the code splits on that.
 * Describe shows a single piece directly, but for an outfit it fills the content list, and
 * selecting an entry there reaches OnContentSelected, which dresses the figure. OnUse changes what
 * is worn through the player provider, and IsWorn reads the same provider to choose the states of
 * cells and buttons.
 */
#include "shop/screen/unite_skin_catalog_presenter.h"

#include "shop/player_provider.h"
#include "shop/preview/preview_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_catalog_presenter.h"
#include "shop/screen/unite_shop_screen.h"

#include <algorithm>

namespace game
{

namespace
{

const SkinObject* SkinOf(const ProductLotData& lot) { return dynamic_cast<const SkinObject*>(lot.mainItem->item); }

/// Null for what is no single piece of clothing.
const ISkinData* ElementOf(const ProductLotData& lot)
{
    // Two casts can fail: the item may be no skin at all, or a skin whose content is something
    // other than a single piece. The second kind passes SkinOf but gives null here.
    const SkinObject* const skin = SkinOf(lot);
    return skin ? dynamic_cast<const ISkinData*>(skin->content) : nullptr;
}

bool IsBundle(const ProductItemData& product) { return product.lots.size() > 1; }

} // namespace

UniteSkinCatalogPresenter::UniteSkinCatalogPresenter(UniteShopScreen& rootScreen, const ShopServices& services,
                                                     UniteSkinsScreen& view)
    : ProductsPagePresenter(rootScreen, services, view.object(), *view.catalog), _skins(view.skins),
      _offers(view.offers),
      _content(rootScreen, services.shopProvider,
               {_offers->offerContentContainer, _offers->offerContent, _offers->offerContentParent})
{
}

void UniteSkinCatalogPresenter::AddListeners(Subscriptions& listeners)
{
    ProductsPagePresenter::AddListeners(listeners);
    listeners.Add(_skins->OnUseEvent, this, &UniteSkinCatalogPresenter::OnUse);
    listeners.Add(_content.OnItemSelectedEvent, this, &UniteSkinCatalogPresenter::OnContentSelected);
}

void UniteSkinCatalogPresenter::Hide()
{
    ProductsPagePresenter::Hide();
    _content.DisposeView();
}

// ---- The list

void UniteSkinCatalogPresenter::Populate(const std::vector<ProductItemData*>& products)
{
    // Clears what the previous selection left on the figure and in the content list before the new
    // cells are made.
    _previewProvider.ResetSkin();
    _content.DisposeView();
    _content.Hide();
    ProductsPagePresenter::Populate(products);
}

bool UniteSkinCatalogPresenter::IsListed(const ProductItemData& product) const
{
    // A product marked isOwnedVisible appears only once it has been bought; the others are always
    // listed.
    return !product.isOwnedVisible || _shopProvider.IsProductPurchased(product);
}

ProductCell& UniteSkinCatalogPresenter::MakeCell(ProductItemData& product)
{
    UniteProductItem& cell = CopyCell(_shopProvider.GetData().uniteProductTemplate, product);
    FillProductItem(cell, _shopProvider, product.rarity());
    return cell;
}

void UniteSkinCatalogPresenter::RefreshCell(ProductCell& cell)
{
    const UniteProductItem& item = static_cast<UniteProductItem&>(cell);
    const ProductItemData& product = cell.GetProduct();
    // Returning here keeps the price, unlock count and worn state of an unbought secret from being
    // filled in.
    if (product.isSecret && !_shopProvider.IsProductPurchased(product))
        return item.secretState->Run();
    item.publicState->Run();
    ProductsPagePresenter::RefreshCell(cell);
    ShowUnlockCount(item, _shopProvider);
    (IsWorn(product) ? item.equippedState : item.unequippedState)->Run();
}

bool UniteSkinCatalogPresenter::IsWorn(const ProductItemData& product) const
{
    // An outfit of a jacket, trousers and a hidden skin is worn when the jacket and trousers are
    // equipped. A single piece gets no such allowance: it must be equipped even if hidden, and an
    // item that is no skin is never worn.
    return std::ranges::all_of(product.lots, [&](const ProductLotData& lot) {
        const SkinObject* const skin = SkinOf(lot);
        // In an outfit only the clothes count that are seen.
        if (IsBundle(product) && (!skin || skin->hidden))
            return true;
        const ISkinData* const element = ElementOf(lot);
        return element && _services.playerProvider.IsEquipped(element->ID());
    });
}

// ---- The chosen one

void UniteSkinCatalogPresenter::Select()
{
    // The first worn cell in list order wins. If none is worn, a leading outfit is selected, while
    // a leading single piece is only scrolled to and nothing is chosen.
    for (const Handle<ProductCell>& cell : cells())
    {
        if (IsWorn(cell->GetProduct()))
            return SelectCell(*cell);
    }
    if (cells().empty())
        return;
    ProductCell& first = *cells().front();
    if (IsBundle(first.GetProduct()))
        return SelectCell(first);
    ScrollTo(first);
}

void UniteSkinCatalogPresenter::Select(const ProductItemData& product)
{
    HideDescription();
    if (!cells().empty())
        ScrollTo(*cells().front());
    ProductsPagePresenter::Select(product);
}

void UniteSkinCatalogPresenter::RefreshActions(const ProductItemData& product)
{
    ProductsPagePresenter::RefreshActions(product);
    // Runs after the base class so that the worn state has the last word for owned products; the
    // rest keep what the base class set.
    if (_shopProvider.IsProductPurchased(product))
        (IsWorn(product) ? _skins->equippedState : _skins->unequippedState)->Run();
}

void UniteSkinCatalogPresenter::Describe(ProductItemData& product)
{
    if (!IsBundle(product))
    {
        _content.DisposeView();
        _content.Hide();
        // The product needs at least one lot, since anything that is no bundle ends up reading the
        // front one.
        _description.SetLot(product.lots.front(), false);
        _previewProvider.TryShowSkin(product.lots.front().mainItem->item);
        return;
    }
    PresentableProducts items = _shopProvider.CreateContentItems(product.lots);
    // Leaves the parts that IsWorn counts in an outfit: with a jacket, a hidden skin and some
    // coins, only the jacket is listed.
    std::erase_if(items, [](const std::shared_ptr<IPresentableProduct>& item) {
        const SkinObject* const skin = dynamic_cast<const SkinObject*>(item->GetMainItem());
        return !skin || skin->hidden;
    });
    _content.Show();
    _content.Populate(items);
    // The list may still be scrolled from the previous outfit.
    _offers->offerContentScrollRect->content().SetAnchoredPosition({});
    if (!items.empty())
        _content.Select(*items.front());
}

void UniteSkinCatalogPresenter::OnContentSelected(UniteOfferContentItem& cell)
{
    if (!product())
        return;
    _description.SetPresentable(product()->Title(cell.game()), *cell.GetPresentable(), false);
    // He wears the whole outfit, whichever part of it is described.
    _previewProvider.ResetSkin();
    // Goes through the lots and not the listed entries, so hidden skins are put on the figure too.
    for (const ProductLotData& lot : product()->lots)
    {
        if (const SkinObject* const skin = SkinOf(lot))
            _previewProvider.TryShowSkin(skin);
    }
}

void UniteSkinCatalogPresenter::OnUse()
{
    if (!product() || !_shopProvider.IsProductPurchased(*product()))
        return;
    for (const ProductLotData& lot : product()->lots)
    {
        // Only single pieces have an ID to equip; other lots of the outfit are passed over.
        if (const ISkinData* const element = ElementOf(lot))
            _services.playerProvider.AddSkinItem(element->ID());
    }
    _services.playerProvider.Save();
    // Putting on one product can change whether others count as worn, so every cell is refreshed
    // and not just the chosen one.
    RefreshAll();
    _rootScreen.PlayClickFeedback();
}

} // namespace game
