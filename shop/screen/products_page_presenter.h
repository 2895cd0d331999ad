#pragma once

#include "shop/screen/shop_services.h"
#include "shop/screen/unite_description_presenter.h"
#include "shop/screen/unite_subcategories_presenter.h"

namespace game
{

class IAPProvider;
class UniteShopScreen;

/// A page of the shop that lists products: the player chooses one, is told about it and buys it. While it is hidden it
/// has no cells and hears nobody.
class ProductsPagePresenter
{
public:
    ProductsPagePresenter(UniteShopScreen& rootScreen, const ShopServices& services, Object& page,
                          UniteCatalogComponent& catalog);
    ProductsPagePresenter(const ProductsPagePresenter&) = delete;
    virtual ~ProductsPagePresenter() = default;

    UniteSubcategoriesPresenter& GetSubcategories() { return _subcategories; }
    void Show();
    virtual void Hide();
    /// Chooses none of them.
    virtual void Populate(const std::vector<ProductItemData*>& products);
    /// Nothing for one that is not listed.
    virtual void Select(const ProductItemData& product);

    // He asks for it; nothing is bought yet.

    Event<ProductItemData&> OnBuyEvent;
    Event<ProductItemData&> OnWatchEvent;

protected:
    /// Fills in all but what can change.
    virtual ProductCell& MakeCell(ProductItemData& product) = 0;
    virtual void RefreshCell(ProductCell& cell);
    virtual bool IsListed(const ProductItemData& /*product*/) const { return true; }
    /// Shows it on the stage, and tells about it.
    virtual void Describe(ProductItemData& product) = 0;
    /// What can be done with the chosen one.
    virtual void RefreshActions(const ProductItemData& product) { _description.SetProduct(product); }
    /// Someone listens only while the page is seen.
    virtual void AddListeners(Subscriptions& listeners);

    template <class TCell>
    TCell& CopyCell(const Handle<TCell>& original, ProductItemData& product)
    {
        TCell& cell = _catalog->list->world().Instantiate(original, _catalog->list.get());
        SetUpCell(cell, product);
        return cell;
    }
    /// Chooses it, and brings it into view.
    void SelectCell(ProductCell& cell);
    void ScrollTo(const ProductCell& cell);
    void HideDescription();
    /// Something was granted, unlocked or put on.
    void RefreshAll();
    /// Null while none is chosen.
    ProductItemData* product() const { return _product; }
    const std::vector<Handle<ProductCell>>& cells() const { return _items; }

    UniteShopScreen& _rootScreen;
    const ShopServices& _services;
    ShopProvider& _shopProvider;
    PreviewProvider& _previewProvider;
    UniteDescriptionPresenter _description;

private:
    void SetUpCell(ProductCell& cell, ProductItemData& product);
    void OnItemSelected(ProductCell& cell);
    void OnClick(ProductCell& cell);
    void Ask(Event<ProductItemData&>& event);
    void OnMinuteChanged(int);

    Handle<Object> _page;
    Handle<UniteCatalogComponent> _catalog;
    UniteSubcategoriesPresenter _subcategories;
    std::vector<Handle<ProductCell>> _items;
    ProductItemData* _product = nullptr;
    bool _visible = false;
    Subscriptions _listeners;
};

} // namespace game
