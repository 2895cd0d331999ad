#pragma once

#include "shop/screen/products_page_presenter.h"

namespace game
{

/// Weapons, vehicles and food: single things, each on the stage.
class UniteCatalogPresenter : public ProductsPagePresenter
{
public:
    UniteCatalogPresenter(UniteShopScreen& rootScreen, const ShopServices& services, UniteCatalogScreen& view)
        : ProductsPagePresenter(rootScreen, services, view.object(), *view.catalog)
    {
    }

protected:
    ProductCell& MakeCell(ProductItemData& product) override;
    void RefreshCell(ProductCell& cell) override;
    void Describe(ProductItemData& product) override;
};

/// What pages with such cells have in common. The rarity may be that of the product or of what is in it.
void FillProductItem(UniteProductItem& cell, const ShopProvider& shopProvider, ItemRarity rarity);
void ShowUnlockCount(const UniteProductItem& cell, const ShopProvider& shopProvider);

} // namespace game
