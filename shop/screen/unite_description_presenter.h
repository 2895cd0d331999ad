#pragma once

#include "shop/screen/unite_pages.h"

#include <array>

namespace game
{

class ShopProvider;

/// What a page tells of the chosen thing: its name, up to four of its numbers, its price and how to get it.
class UniteDescriptionPresenter
{
public:
    static constexpr int MaxParametersCount = 4;

    UniteDescriptionPresenter(UniteCatalogComponent& catalog, const ShopProvider& shopProvider)
        : _catalog(catalog), _shopProvider(shopProvider)
    {
    }
    UniteDescriptionPresenter(const UniteDescriptionPresenter&) = delete;
    ~UniteDescriptionPresenter() { DisposeView(); }

    /// Makes the lines, all still empty.
    void Populate();
    void DisposeView();

    /// Its price and its buttons.
    void SetProduct(const ProductItemData& product);
    void SetLot(const ProductLotData& lot, bool showIcon);
    /// One of several things in a pack, whose name stands above that of the thing.
    void SetPresentable(const Phrase& pack, const IPresentableProduct& item, bool showIcon);
    void HideDescription();
    void HideActions();
    void UpdateDiscountTimer(const Phrase& timerValue);

private:
    struct Thing
    {
        const Phrase& title;
        const Sprite* icon;
        ItemRarity rarity;
        const Asset* item;
        int count;
        /// That come with it.
        int rounds;
    };
    void Describe(const Thing& thing, bool showIcon);
    void ShowParameter(WordIDs title, const std::string& value);

    Handle<UniteCatalogComponent> _catalog;
    const ShopProvider& _shopProvider;
    Handle<UniteProductParameterItem> _header;
    std::array<Handle<UniteProductParameterItem>, MaxParametersCount> _parameters;
    int _parametersCount = 0;
};

} // namespace game
