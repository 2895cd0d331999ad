#pragma once

#include "platform/interface/scroll_view.h"
#include "shop/screen/unite_items.h"
#include "ui/widgets/ads_counter_button.h"

namespace game
{

/// A list of products, what there is to say of the chosen one, and how to get it.
class UniteCatalogComponent : public Component
{
    REFLECTED(UniteCatalogComponent)
public:
    Handle<Object> list;
    Handle<ScrollView> productsScrollRect;
    /// The page's own strip of categories.
    Handle<Object> subcategories;
    /// Headline and lines of the description.
    Handle<Object> description;
    /// Price and buttons.
    Handle<Object> actions;
    /// In place of a model.
    Handle<Image> icon;
    Handle<Image> currency;
    Handle<Label> price;
    Handle<Label> oldPrice;
    /// Says so below a price that nobody pays.
    Handle<Object> noRealMoney;
    Handle<DiscountInfoView> discount;
    Handle<DiscountBannerView> discountBanner;
    Handle<AdsCounterButton> adsCounterButton;
    Handle<Button> buyButton;
    Handle<AbstractRunnable> availableState;
    Handle<AbstractRunnable> purchasedState;

    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }
    Event<> OnBuyEvent;
    Event<> OnWatchEvent;

private:
    Subscriptions _clicks;
};

class UniteCatalogScreen : public Component
{
    REFLECTED(UniteCatalogScreen)
public:
    Handle<UniteCatalogComponent> catalog;
};

/// What is inside the chosen product.
class UniteOffersComponent : public Component
{
    REFLECTED(UniteOffersComponent)
public:
    /// Takes more sections.
    Handle<Object> offerContentParent;
    /// All of it.
    Handle<Object> offerContentContainer;
    /// Takes the cells.
    Handle<Object> offerContent;
    Handle<ScrollView> offerContentScrollRect;
};

class UniteOffersScreen : public Component
{
    REFLECTED(UniteOffersScreen)
public:
    Handle<UniteCatalogComponent> catalog;
    Handle<UniteOffersComponent> offers;
};

/// Puts on what the player owns.
class UniteSkinsComponent : public Component
{
    REFLECTED(UniteSkinsComponent)
public:
    Handle<Button> useButton;
    Handle<AbstractRunnable> equippedState;
    Handle<AbstractRunnable> unequippedState;

    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }
    Event<> OnUseEvent;

private:
    Subscriptions _clicks;
};

class UniteSkinsScreen : public Component
{
    REFLECTED(UniteSkinsScreen)
public:
    Handle<UniteCatalogComponent> catalog;
    Handle<UniteOffersComponent> offers;
    Handle<UniteSkinsComponent> skins;
};

/// Where a subcategory is shown. Several may share a page.
struct UniteSubcategoryPage
{
    REFLECTED(UniteSubcategoryPage)
    UniteShopCategoryData* subcategory = nullptr;
    Handle<Object> page;
};
using UniteSubcategoryPageMap = std::vector<UniteSubcategoryPage>;

/// Packs of money and gold.
class UniteSpecialsScreen : public Component
{
    REFLECTED(UniteSpecialsScreen)
public:
    Handle<Object> subcategories;
    UniteSubcategoryPageMap pages;
    Handle<Object> softCurrencyContainer;
    Handle<Object> hardCurrencyContainer;
    Handle<UniteSpecialItem> softCurrencyTemplate;
    Handle<UniteSpecialItem> hardCurrencyTemplate;

    void WhenEnabled() override { _nextSecond = 0; }
    void EachFrame() override;
    /// While it is seen, also when the game stands still.
    Event<> OnSecondEvent;

private:
    double _nextSecond = 0;
};

/// Tells who is short of money, and leads to more.
class UniteLowBalanceMessage : public Component
{
    REFLECTED(UniteLowBalanceMessage)
public:
    Handle<Image> iconImage;
    Handle<Label> messageText;
    Handle<Button> chargeButton;
    Handle<AbstractRunnable> showRunnable;
};

/// What the player has just received.
class UnitePurchasesScreen : public Component
{
    REFLECTED(UnitePurchasesScreen)
public:
    Handle<Object> list;
    Handle<Button> takeButton;
};

} // namespace game
