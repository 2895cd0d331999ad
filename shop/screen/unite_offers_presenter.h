/*
 * Declares the offers page, which adds a list of contents to the common products page and keeps it
 * in step with the chosen product.
 */
#pragma once

#include "shop/screen/products_page_presenter.h"
#include "shop/screen/unite_content_presenter.h"

namespace game
{

/// Several things together, for less than they cost alone.
class UniteOffersPresenter : public ProductsPagePresenter
{
public:
    UniteOffersPresenter(UniteShopScreen& rootScreen, const ShopServices& services, UniteOffersScreen& view);

    void Hide() override;

protected:
    ProductCell& MakeCell(ProductItemData& product) override;
    void Describe(ProductItemData& product) override;
    void AddListeners(Subscriptions& listeners) override;

private:
    void OnContentSelected(UniteOfferContentItem& cell);

    Handle<UniteOffersComponent> _offers;
    // Must stay below _offers, as its constructor arguments are read from there.
    UniteContentPresenter _content;
};

} // namespace game
