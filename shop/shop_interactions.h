#pragma once

#include "flow/inventory/inventory_object.h"
#include "platform/data/bound_event.h"
#include "world/interactions/interaction_contracts.h"

namespace game
{

class FoodList;
class PurchasableObject;

/// Sells one thing for the player's money, without the shop.
class ShopInteraction : public Component, public virtual IShopInteraction
{
    REFLECTED(ShopInteraction)
public:
    PurchasableObject* item = nullptr;
    /// In place of it, sold in the shop; may be missing.
    ProductItemData* product = nullptr;
    /// After each purchase.
    BoundEvent<> onBuy;

    const Sprite* GetIcon() const;
    Phrase GetTitle() const override;
    int GetCount() const override;
    int GetPrice() const override;
    bool HasDiscount() const override;
    bool ShowCount() const override;
    bool CanBuy() const override;
    int GetDiscountPrice() const override;
    void Buy() override;
    void BuyWithDiscount() override;
    ProductItemData* GetProduct() const override { return product; }
    void ShowProduct() override { ShowProduct("shop_interaction"); }

protected:
    virtual void OnSold();
    /// Takes into the hands what belongs there.
    static void Show(const PurchasableObject& bought);
    void ShowProduct(const std::string& source);

private:
    /// Answers a payment, which may come when the scene is gone.
    std::function<void()> Selling();
};

/// Gives something else along with the first purchase.
class ShopExtraInteraction : public ShopInteraction
{
    REFLECTED(ShopExtraInteraction)
public:
    PurchasableObject* nonConsumableItem = nullptr;
    void ShowProduct() override { ShopInteraction::ShowProduct("shop_extra_interaction"); }

protected:
    void OnSold() override;
};

/// A home for sale.
class PropertyInteraction : public ShopInteraction, public IPropertyInteraction
{
    REFLECTED(PropertyInteraction)
public:
    /// Shows the player around.
    BoundEvent<> onOverview;
    // What the sign before it says until it is his, and from then on.
    Handle<Object> saleSign;
    Handle<Object> ownedSign;

    Phrase GetDescription() const override;
    ProductItemData* GetProduct() const override { return nullptr; }
    void ShowProduct() override;
    void ShowOverview() override { onOverview.Raise(); }
    void WhenEnabled() override;
    void WhenDisabled() override { _changes.Clear(); }

protected:
    void OnSold() override;

private:
    void WriteSign(const InventorySlotPtr& = {});

    Subscriptions _changes;
};

class FoodShopInteraction : public Component, public IFoodShopInteraction
{
    REFLECTED(FoodShopInteraction)
public:
    FoodList* list = nullptr;
    /// Where the shop was opened from, for reports.
    std::string placement;

    const std::vector<ProductItemData*>& GetItems() const override;
    void Buy(ProductItemData& item) override;
};

} // namespace game
