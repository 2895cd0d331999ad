#pragma once

#include "core/names.h"
#include "platform/data/phrase.h"
#include "platform/scene/scene.h"
#include "vehicles/menu_type.h"

#include <string>
#include <vector>

namespace platform
{
class Sprite;
}

namespace game
{

class MiniGameServiceData;
class ProductItemData;
struct LevelModel;
struct MiniGameLevelReward;
struct MiniGameRemoteData;

/// An object of the world that opens a menu when the player looks at it.
class IMenuInteractable
{
public:
    virtual ~IMenuInteractable() = default;
    /// As reports name the menu.
    virtual std::string GetEventId() const = 0;
    /// Of the object in the scene.
    virtual int GetId() const = 0;
    virtual MenuType GetMenuType() const = 0;
    virtual Object& GetInteractionObject() const = 0;
    /// The contract of the menu's kind; none when the object lacks it.
    template <class T>
    Handle<T> GetInteractionComponent() const
    {
        return GetInteractionObject().Find<T>();
    }
};

// ---- What each kind of menu asks for and does

class ISimpleInteraction
{
public:
    virtual ~ISimpleInteraction() = default;
    virtual Phrase GetButtonText() const = 0;
    /// Whether it is of use now.
    virtual bool IsOffered() const { return true; }
    virtual void Interact() = 0;
};

/// Offered without looking at anything.
class IStaticInteraction
{
public:
    virtual ~IStaticInteraction() = default;
    virtual Phrase GetTitle() const = 0;
    virtual Phrase GetText() const = 0;
    virtual void Interact() = 0;
};

class IShopInteraction
{
public:
    virtual ~IShopInteraction() = default;
    virtual Phrase GetTitle() const = 0;
    virtual int GetCount() const = 0;
    virtual int GetPrice() const = 0;
    virtual bool HasDiscount() const = 0;
    virtual bool ShowCount() const = 0;
    virtual bool CanBuy() const = 0;
    virtual int GetDiscountPrice() const = 0;
    virtual void Buy() = 0;
    virtual void BuyWithDiscount() = 0;
    /// Null for none.
    virtual ProductItemData* GetProduct() const = 0;
    virtual void ShowProduct() = 0;
};

/// Whoever sells a property is one shop, however he is asked.
class IPropertyInteraction : public virtual IShopInteraction
{
public:
    virtual void ShowOverview() = 0;
    virtual Phrase GetDescription() const = 0;
};

class IFoodShopInteraction
{
public:
    virtual ~IFoodShopInteraction() = default;
    virtual const std::vector<ProductItemData*>& GetItems() const = 0;
    virtual void Buy(ProductItemData& item) = 0;
};

class IMiniGameInteraction
{
public:
    virtual ~IMiniGameInteraction() = default;
    virtual Phrase GetTitle() const = 0;
    virtual bool IsEnabled() const = 0;
    virtual void Interact() = 0;
    virtual const MiniGameServiceData& GetData() const = 0;
    virtual const MiniGameRemoteData& GetMiniGameConfig() const = 0;
    virtual LevelModel GetCurrentLevel() const = 0;
    /// For reaching the level, from 1 on; null for nothing.
    virtual const MiniGameLevelReward* GetReward(int level) const = 0;
    virtual int GetCurrentLevelSumXp() const = 0;
    virtual float GetCurrentLevelProgress() const = 0;
    virtual Sprite* GetIcon() const = 0;
    virtual Sprite* GetMascotImage() const = 0;
};

class IVacanciesInteraction
{
public:
    virtual ~IVacanciesInteraction() = default;
    virtual void ShowPoliceNavigation() = 0;
    virtual void ShowAmbulanceNavigation() = 0;
    virtual void ShowTaxiNavigation() = 0;
    virtual void ShowKitchenNavigation() = 0;
    virtual void ShowWardrobe() = 0;
};

class IEventActionInteraction
{
public:
    virtual ~IEventActionInteraction() = default;
    virtual Phrase GetTitle() const = 0;
    virtual Phrase GetText() const = 0;
    virtual Phrase GetRecord() const = 0;
    virtual bool IsActive() const = 0;
    virtual TimeSpan GetRefreshTime() const = 0;
    virtual void Interact() = 0;
};

} // namespace game
