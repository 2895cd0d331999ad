#pragma once

#include "shop/screen/shop_services.h"
#include "shop/screen/unite_pages.h"
#include "shop/screen/unite_subcategories_presenter.h"

namespace game
{

class UniteShopScreen;

/// The packs of one currency, a card for each. Those that are paid by adverts have to be waited for.
class UniteCurrencyPagePresenter
{
public:
    UniteCurrencyPagePresenter(const ShopServices& services, const Handle<Object>& container,
                               const UniteShopCategoryData& category, const Handle<UniteSpecialItem>& original);
    UniteCurrencyPagePresenter(const UniteCurrencyPagePresenter&) = delete;

    void Populate();
    /// Timers run on by themselves, in the main menu without telling anybody.
    void Refresh();

    Event<UniteSpecialItem&> OnClickEvent;

private:
    void Fill(UniteSpecialItem& item, ProductItemData& product);
    void RefreshTimer(UniteSpecialItem& item);
    void OnMinuteChanged(int);

    const ShopServices& _services;
    Handle<Object> _container;
    const UniteShopCategoryData& _category;
    Handle<UniteSpecialItem> _template;
    std::vector<Handle<UniteSpecialItem>> _items;
    Subscriptions _listeners;
};

/// Pages that are laid out by hand, chosen by subcategory.
class UniteSpecialsPresenter
{
public:
    UniteSpecialsPresenter(UniteShopScreen& rootScreen, const ShopServices& services, UniteSpecialsScreen& view);

    UniteSubcategoriesPresenter& GetSubcategories() { return _subcategories; }
    void Populate();
    /// Shows the pages of this one, and no others.
    void Select(const UniteShopCategoryData& subcategory);
    void Show() { _view->object().SetActive(true); }
    void Hide() { _view->object().SetActive(false); }

    Event<ProductItemData&> OnBuyEvent;

private:
    void OnBuyItem(UniteSpecialItem& item) { OnBuyEvent.Raise(item.GetProduct()); }

    Handle<UniteSpecialsScreen> _view;
    UniteSubcategoriesPresenter _subcategories;
    UniteCurrencyPagePresenter _softCurrencyPage;
    UniteCurrencyPagePresenter _hardCurrencyPage;
    Subscriptions _listeners;
};

} // namespace game
