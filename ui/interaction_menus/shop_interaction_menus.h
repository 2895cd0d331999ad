#pragma once

#include "platform/interface/widgets.h"
#include "ui/interaction_menus/abstract_interaction_menu_ui.h"

#include <vector>

namespace game
{

/// Something for sale on the spot.
class ShopInteractionMenu : public AbstractInteractionMenuUi
{
    REFLECTED(ShopInteractionMenu)
public:
    Handle<Label> title;
    Handle<Label> price;
    Handle<Label> discountPrice;
    // What shows while it can be bought, with a discount too, and when the player has it already.
    Handle<Object> simplePriceItem;
    Handle<Object> discountPriceItem;
    Handle<Object> purchasedItem;
    Handle<Button> simpleBuyButton;
    Handle<Button> discountBuyButton;
    // Only for what is no property.
    Handle<Object> counterItem;
    Handle<Label> count;
    Handle<Object> showProductItem;
    Handle<Button> showProductButton;

    void SetInteraction(const IMenuInteractable& interactable) override;
    MenuType GetMenuType() const override { return MenuType::ShopInteraction; }
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

protected:
    void Present(const Handle<IShopInteraction>& interaction);

    Subscriptions _listeners;

private:
    void Refresh();
    void Buy();
    void BuyWithDiscount();
    void ShowProduct();

    Handle<IShopInteraction> _interaction;
};

/// A home for sale.
class PropertyInteractionMenu : public ShopInteractionMenu
{
    REFLECTED(PropertyInteractionMenu)
public:
    Handle<Label> description;
    Handle<Button> overviewButton;

    void SetInteraction(const IMenuInteractable& interactable) override;
    MenuType GetMenuType() const override { return MenuType::PropertyInteraction; }
    void WhenEnabled() override;

private:
    void ShowOverview();

    Handle<IPropertyInteraction> _property;
};

/// One dish.
class ProductView : public Component
{
    REFLECTED(ProductView)
public:
    Handle<Label> title;
    Handle<Label> description;
    Handle<Label> price;
    Handle<Image> icon;
    Handle<Button> buyButton;

    /// One without contents shows nothing.
    void Init(ProductItemData& item);
    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }

    Event<ProductItemData&> OnBuyEvent;

private:
    void OnClick() { OnBuyEvent.Raise(*_item); }

    ProductItemData* _item = nullptr;
    Subscriptions _clicks;
};

/// What a food stall has.
class FoodShopInteractionMenu : public AbstractInteractionMenuUi
{
    REFLECTED(FoodShopInteractionMenu)
public:
    std::vector<Handle<ProductView>> products;

    void SetInteraction(const IMenuInteractable& interactable) override;
    MenuType GetMenuType() const override { return MenuType::FoodShopInteraction; }
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

private:
    void Buy(ProductItemData& item);

    Handle<IFoodShopInteraction> _interaction;
    Subscriptions _listeners;
};

} // namespace game
