#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

namespace game
{

class AdvertsProvider;
class InventoryMachine;
class InventoryMapperProvider;
class InventorySlot;
class ItemManager;
class ItemSettings;
class IWeaponStatus;
class PurchasableObject;
class UIManager;
class WeaponObject;

/// Shows the controls that the weapon in hand needs, and offers rounds for an advert when it has none left.
class PlayerWeaponObserver
{
public:
    void Init(ItemManager& itemManager, const InventoryMapperProvider& mapperProvider,
              InventoryMachine& inventoryMachine, AdvertsProvider& advertsProvider);
    void AddListeners();
    void RemoveListeners();
    void Starting();

    /// With the ammunition that is offered.
    Event<const PurchasableObject&> OnReloadShowEvent;
    /// The amount of its ammunition has changed.
    Event<const WeaponObject&> WeaponShooted;

private:
    void Bind(const Handle<IWeaponStatus>& weapon);
    void OnAmmunition();
    void Refresh();
    void Lock() { _isLocked = true; }
    void Unlock();
    void Charge();
    const PurchasableObject* FindOffer() const;

    Handle<ItemManager> _itemManager;
    Handle<UIManager> _uiManager;
    const InventoryMapperProvider* _mapperProvider = nullptr;
    InventoryMachine* _inventoryMachine = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;

    Handle<IWeaponStatus> _currentWeapon;
    bool _refreshed = false;
    bool _isEmpty = false;
    /// While the player is not out with his weapons.
    bool _isLocked = false;
    Subscriptions _listeners;
    Subscriptions _weaponListeners;
    OwnLife _life;
};

} // namespace game
