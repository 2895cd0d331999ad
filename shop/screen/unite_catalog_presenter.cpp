/*
 * Fills the cells of a catalog page and shows the chosen product by its first lot. The base page
 * calls MakeCell while it populates, RefreshCell on each refresh and Describe on a choice.
 */
#include "shop/screen/unite_catalog_presenter.h"

#include "core/texts/strings.h"
#include "shop/preview/preview_provider.h"
#include "shop/products/shop_provider.h"

namespace game
{

// Reads the product from the cell, so the cell must have been given one before.
void FillProductItem(UniteProductItem& cell, const ShopProvider& shopProvider, ItemRarity rarity)
{
    const ProductItemData& product = cell.GetProduct();
    cell.rays->SetActive(rarity == ItemRarity::Legendary);
    cell.rewards->SetActive(product.HasUnlock());
    cell.labelNew->SetActive(product.isNew);
    cell.background->SetColor(shopProvider.GetRarityColor(rarity));
    cell.icon->SetSprite(product.icon());
    cell.title->SetText(product.Title(cell.game()));
}

void ShowUnlockCount(const UniteProductItem& cell, const ShopProvider& shopProvider)
{
    const ProductItemData& product = cell.GetProduct();
    cell.rewardedCounter->SetText(
        Strings::GetCounter(shopProvider.GetUnlockedCount(product), product.RewardsUnlockCount()));
}

ProductCell& UniteCatalogPresenter::MakeCell(ProductItemData& product)
{
    UniteProductItem& cell = CopyCell(_shopProvider.GetData().uniteProductTemplate, product);
    // Each listed product needs at least one lot with a main item; Describe relies on this too.
    FillProductItem(cell, _shopProvider, product.lots.front().mainItem->item->rarity);
    return cell;
}

void UniteCatalogPresenter::RefreshCell(ProductCell& cell)
{
    ProductsPagePresenter::RefreshCell(cell);
    // The cast holds because MakeCell makes cells of this type only.
    ShowUnlockCount(static_cast<UniteProductItem&>(cell), _shopProvider);
}

void UniteCatalogPresenter::Describe(ProductItemData& product)
{
    const ProductLotData& lot = product.lots.front();
    const bool hasModel = _previewProvider.TryShow(lot.mainItem->item);
    // SetLot is told true when the stage has no model to show.
    _description.SetLot(lot, !hasModel);
}

} // namespace game
