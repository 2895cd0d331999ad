#pragma once

#include "core/helpers/local_asset_creator.h"
#include "shop/screen/shop_services.h"
#include "shop/screen/unite_shop_screen.h"

#include <memory>

namespace game
{

class ProductsPagePresenter;
class ShopData;
class UniteCatalogPresenter;
class UniteLowBalancePresenter;
class UniteOffersPresenter;
class UnitePurchasesPresenter;
class UniteSkinCatalogPresenter;
class UniteSpecialsPresenter;
class UniteSubcategoriesPresenter;

/// One visit to the shop: makes its screen, leads through its pages and buys what the player asks for there.
class UniteShopScreenPresenter
{
public:
    explicit UniteShopScreenPresenter(const ShopServices& services);
    UniteShopScreenPresenter(const UniteShopScreenPresenter&) = delete;
    ~UniteShopScreenPresenter();

    void Create();
    void Populate();
    void Show() { _screen->showRunnable->Run(); }
    void SelectDefaultCategory();
    /// Opens the first of its subcategories, if it has any.
    void SelectCategory(const UniteShopCategoryData& category);
    /// Opens the first page that lists it; nothing when none does.
    void SelectProduct(const ProductItemData& product);

    /// The player has left.
    Event<> OnCloseEvent;
    Event<> OnObjectDestroyedEvent;

private:
    using Categories = std::vector<UniteShopCategoryData*>;

    bool TrySelectCategoryByProduct(const Categories& strip, const UniteShopCategoryData& category,
                                    const ProductItemData& product);
    /// `strip` stands on the page, the product may be null.
    void SelectCategoryProduct(const Categories& strip, const UniteShopCategoryData& category,
                               const ProductItemData* product);
    void ShowCatalog(ProductsPagePresenter& page, const Categories& strip, const UniteShopCategoryData& category,
                     const ProductItemData* product);
    void ShowSpecialsCatalog(const Categories& strip, const UniteShopCategoryData& category);
    /// The given product, or what the page begins with.
    void SelectOn(ProductsPagePresenter& page, const UniteShopCategoryData& category, const ProductItemData* product);

    void OnSelectCategory(UniteShopCategoryData& category);
    void OnBuy(ProductItemData& product);
    void OnWatch(ProductItemData& product);
    void OnNavigateToBalance();
    void OnScreenClose();
    void OnSwipeBegin();
    void OnSwipeFinish();
    void OnSwipeDelta(Vector2 delta);

    const ShopServices& _services;
    const ShopData& _data;
    LocalMemoryAssetCreator<UniteShopScreen> _screenCreator;
    Handle<UniteShopScreen> _screen;
    bool _isClosing = false;
    std::unique_ptr<UnitePurchasesPresenter> _purchases;
    std::unique_ptr<UniteLowBalancePresenter> _lowBalance;
    std::unique_ptr<UniteSubcategoriesPresenter> _parentCategories;
    std::unique_ptr<UniteCatalogPresenter> _productsCatalog;
    std::unique_ptr<UniteSkinCatalogPresenter> _skinsCatalog;
    std::unique_ptr<UniteOffersPresenter> _offersCatalog;
    std::unique_ptr<UniteSpecialsPresenter> _specialsCatalog;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
