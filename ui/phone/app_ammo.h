#pragma once

#include "flow/inventory/items.h"
#include "platform/interface/ui.h"
#include "ui/widgets/uni_list_view.h"

#include <functional>

namespace platform
{
class Button;
}

namespace game
{

class AbstractRunnable;
class AmmoItemView;
class InventoryMachine;
class InventoryMapperProvider;
class ItemManager;
class IWeaponStatus;
class PaycheckHandler;
class PhoneScreen;

/// Sells rounds for the weapons that the player owns.
class AppAmmo
{
public:
    /// Shared by the tiles of the list.
    struct ListItemContext
    {
        const Handle<game::ItemManager> ItemManager;
        InventoryMachine& Inventory;
        std::function<void(AmmoItemView&)> OnClickEvent;
    };

    AppAmmo(PhoneScreen& phone, const Handle<ItemManager>& itemManager, PaycheckHandler& paycheckHandler,
            InventoryMachine& inventory, const InventoryMapperProvider& mapper);

    /// Before the page is shown: tiles read their counts when they appear.
    void CreateContent();
    std::vector<WeaponObject*> GetWeaponsWithAmmo() const;

private:
    void OnItemClicked(AmmoItemView& tile);
    void OnBuySimple();
    void OnBuyRewarded();
    /// Of the selected weapon.
    const PurchasableObject* offer() const;

    PhoneScreen& _phone;
    PaycheckHandler& _paycheckHandler;
    InventoryMachine& _inventory;
    const InventoryMapperProvider& _mapper;
    ListItemContext _context;
    std::vector<Handle<AmmoItemView>> _items;
    Handle<AmmoItemView> _selectedItem;
};

/// One weapon in the list, with all the rounds that the player has for it.
class AmmoItemView : public Component, public IListItemView<WeaponObject, AppAmmo::ListItemContext>
{
    REFLECTED(AmmoItemView)
public:
    void Init(WeaponObject& model, AppAmmo::ListItemContext& context) override;
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

    WeaponObject& GetModel() const { return *_model; }
    void SetSelectedState();
    void SetDeselectedState();

    Handle<Image> icon;
    Handle<Button> button;
    Handle<Label> amount;
    Handle<AbstractRunnable> selectedState;
    Handle<AbstractRunnable> deselectedState;

private:
    void Listen();
    void UpdateAmount();

    /// None while the player does not carry the weapon.
    Handle<IWeaponStatus> _weaponStatus;
    WeaponObject* _model = nullptr;
    AmmunitionObject* _ammunitionModel = nullptr;
    AppAmmo::ListItemContext* _context = nullptr;
    Subscriptions _listeners;
};

/// What the selected weapon's rounds cost.
class AmmoDetailsView : public Component
{
    REFLECTED(AmmoDetailsView)
public:
    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }

    void SetItem(const WeaponObject& weapon, const PurchasableObject& purchasable, bool isRewardAvailable);
    void SetCallbacks(std::function<void()> onBuySimpleEvent, std::function<void()> onBuyRewardedEvent);

    Handle<Label> title;
    Handle<Label> amount;
    Handle<Image> image;
    Handle<Label> priceSimple;
    Handle<Label> priceRewarded;
    Handle<Button> buySimple;
    Handle<Button> buyRewarded;

private:
    std::function<void()> _onBuySimpleEvent;
    std::function<void()> _onBuyRewardedEvent;
    Subscriptions _clicks;
};

} // namespace game
