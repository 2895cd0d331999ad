#pragma once

#include "shop/screen/products_page_presenter.h"
#include "shop/screen/unite_content_presenter.h"

namespace game
{

/// Clothes, alone and as outfits, tried on by the player's figure. What he owns he can put on.
class UniteSkinCatalogPresenter : public ProductsPagePresenter
{
public:
    UniteSkinCatalogPresenter(UniteShopScreen& rootScreen, const ShopServices& services, UniteSkinsScreen& view);

    void Hide() override;
    void Populate(const std::vector<ProductItemData*>& products) override;
    /// What he wears; else the first one, if it is an outfit.
    void Select();
    void Select(const ProductItemData& product) override;

protected:
    ProductCell& MakeCell(ProductItemData& product) override;
    void RefreshCell(ProductCell& cell) override;
    bool IsListed(const ProductItemData& product) const override;
    void Describe(ProductItemData& product) override;
    void RefreshActions(const ProductItemData& product) override;
    void AddListeners(Subscriptions& listeners) override;

private:
    bool IsWorn(const ProductItemData& product) const;
    void OnContentSelected(UniteOfferContentItem& cell);
    void OnUse();

    Handle<UniteSkinsComponent> _skins;
    Handle<UniteOffersComponent> _offers;
    UniteContentPresenter _content;
};

} // namespace game
