#pragma once

#include "progression/discount/discount_views.h"
#include "shop/products/shop_data.h"
#include "shop/screen/list_item.h"
#include "shop/screen/presentable_product.h"

namespace game
{

class CounterWidget;
class CountersProvider;

/// A category in a strip.
class UniteCategoryItem : public ListItemOf<UniteCategoryItem, UniteShopCategoryData*>
{
    REFLECTED(UniteCategoryItem)
public:
    Handle<Image> icon;
    Handle<Label> title;
    /// How much in it is new.
    Handle<CounterWidget> counter;
};

/// A product in the list of a page.
class ProductCell : public ListItemOf<ProductCell, ProductItemData*>
{
    REFLECTED(ProductCell)
public:
    ProductItemData& GetProduct() const { return *GetData(); }

    Handle<Image> currency;
    Handle<Image> icon;
    Handle<Label> title;
    Handle<Label> price;
    Handle<Label> oldPrice;
    Handle<DiscountInfoView> discount;
    Handle<AbstractRunnable> availableState;
    Handle<AbstractRunnable> purchasedState;
};

class UniteProductItem : public ProductCell
{
    REFLECTED(UniteProductItem)
public:
    Handle<Object> labelNew;
    /// Of what is legendary.
    Handle<Object> rays;
    /// It can be had for adverts, too.
    Handle<Object> rewards;
    Handle<Label> rewardedCounter;
    /// In the colour of its rarity.
    Handle<Image> background;

    // Of clothes.

    Handle<AbstractRunnable> equippedState;
    Handle<AbstractRunnable> unequippedState;
    Handle<AbstractRunnable> secretState;
    Handle<AbstractRunnable> publicState;
};

/// With a large picture.
class UniteOfferItem : public ProductCell
{
    REFLECTED(UniteOfferItem)
public:
    Handle<Label> valueText;
    Handle<Object> popularTag;
    Handle<Object> noRealMoney;
};

/// A line in the description of a thing, or its headline.
class UniteProductParameterItem : public Component
{
    REFLECTED(UniteProductParameterItem)
public:
    Handle<Image> rarity;
    Handle<Label> title;
    Handle<Label> subtitle;
};

/// Something that is inside a product.
class UniteOfferContentItem : public ListItemOf<UniteOfferContentItem, std::shared_ptr<IPresentableProduct>>
{
    REFLECTED(UniteOfferContentItem)
public:
    void Show(const std::shared_ptr<IPresentableProduct>& product, const ShopData& shopData);
    const std::shared_ptr<IPresentableProduct>& GetPresentable() const { return GetData(); }

    Handle<Object> rays;
    Handle<Image> background;
    Handle<Image> icon;
    Handle<Label> title;
    Handle<Object> counterContainer;
    Handle<Label> counter;
};

/// Above more of such things.
class UniteOfferContentHeaderItem : public Component
{
    REFLECTED(UniteOfferContentHeaderItem)
public:
    Handle<Label> title;
};

/// A pack of money or gold, which may have to be waited for.
class UniteSpecialItem : public Component
{
    REFLECTED(UniteSpecialItem)
public:
    /// Seen while it can be had.
    Handle<Object> giftContainer;
    Handle<Object> timerContainer;
    Handle<Label> timerText;
    /// How often it can be had today.
    Handle<Label> counterText;
    Handle<Label> titleText;
    Handle<Label> priceText;
    Handle<Label> oldPriceText;
    Handle<Label> amountText;
    Handle<DiscountInfoView> discount;
    Handle<Image> packIcon;
    /// Of what is in it.
    Handle<Image> packCurrencyIcon;
    /// Of what it costs.
    Handle<Image> priceCurrencyIcon;
    Handle<Button> buyButton;

    void Initialize(ProductItemData& product, CountersProvider& countersProvider);
    ProductItemData& GetProduct() const { return *_product; }
    Event<UniteSpecialItem&> OnClickEvent;

    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }
    /// The player has seen that he can have it again; nothing while it is out of sight.
    void Watch();

private:
    void OnClick();

    ProductItemData* _product = nullptr;
    CountersProvider* _countersProvider = nullptr;
    Subscriptions _clicks;
};

} // namespace game
