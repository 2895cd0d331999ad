/*
 * Keeps the weapon controls on screen in step with the weapon in hand. A change of weapon leads
 * through Starting to Bind, which moves the subscriptions to the new weapon, and then to Refresh,
 * which decides what is shown. Shots and inventory changes arrive at OnAmmunition, which refreshes
 * when the weapon runs dry, has rounds again or has not been shown yet. Init has to come before
 * AddListeners, which subscribes to the managers that it stores.
 */
#include "player/weapons/player_weapon_observer.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "flow/inventory/inventory_machine.h"
#include "player/controls/ui_manager.h"
#include "player/weapons/item_manager.h"
#include "player/weapons/weapon_stats.h"
#include "shop/products/inventory_mapper_provider.h"
#include "ui/widgets/ammo_recharge_widget.h"

namespace game
{

void PlayerWeaponObserver::Init(ItemManager& itemManager, const InventoryMapperProvider& mapperProvider,
                                InventoryMachine& inventoryMachine, AdvertsProvider& advertsProvider)
{
    _itemManager = itemManager;
    _uiManager = itemManager.uiReference;
    _mapperProvider = &mapperProvider;
    _inventoryMachine = &inventoryMachine;
    _advertsProvider = &advertsProvider;
}

void PlayerWeaponObserver::AddListeners()
{
    _listeners.Add(_itemManager->OnWeaponChangedEvent.Subscribe([this](const ItemSettings&) { Starting(); }));
    _listeners.Add(_uiManager->OnEnterNormalWalkingStateEvent, this, &PlayerWeaponObserver::Unlock);
    _listeners.Add(_uiManager->OnEnterEmptyStateEvent, this, &PlayerWeaponObserver::Lock);
    _listeners.Add(_uiManager->OnEnterSelfieWalkingStateEvent, this, &PlayerWeaponObserver::Lock);
    _listeners.Add(_uiManager->ammoWidget->OnChargeEvent, this, &PlayerWeaponObserver::Charge);
}

void PlayerWeaponObserver::RemoveListeners()
{
    _listeners.Clear();
    // The weapon's subscriptions live in a list of their own; binding nothing clears it and
    // forgets the weapon.
    Bind(nullptr);
}

void PlayerWeaponObserver::Starting()
{
    Bind(_itemManager->GetWeaponStatus());
    Refresh();
}

void PlayerWeaponObserver::Unlock()
{
    _isLocked = false;
    // A weapon that was changed while locked is bound already but not shown: Bind returns early
    // for it, and Refresh catches up.
    Starting();
}

void PlayerWeaponObserver::Bind(const Handle<IWeaponStatus>& weapon)
{
    if (weapon == _currentWeapon)
        return;
    _weaponListeners.Clear();
    _currentWeapon = weapon;
    // Makes the next OnAmmunition refresh even if the new weapon is just as empty, or not, as the
    // last one.
    _refreshed = false;
    if (!weapon)
        return;
    _weaponListeners.Add(weapon->OnAmmoChanged().Subscribe([this](int) { OnAmmunition(); }));
    _weaponListeners.Add(weapon->OnAmmoSlotUpdated(), this, &PlayerWeaponObserver::OnAmmunition);
    if (weapon->HasAmmo())
        _weaponListeners.Add(_inventoryMachine->state()
                                 .OnChanged(*weapon->GetAmmunition())
                                 .Subscribe([this](const std::shared_ptr<InventorySlot>&, int) { OnAmmunition(); }));
}

void PlayerWeaponObserver::OnAmmunition()
{
    if (!_currentWeapon)
        return;
    WeaponShooted.Raise(*_currentWeapon->GetWeapon());
    // Going from 3 rounds to 2 leaves the controls alone; going from 1 to 0 makes the two sides
    // differ and refreshes them.
    if (!_refreshed || _isEmpty != (_currentWeapon->GetTotalAmmoCount() <= 0))
        Refresh();
}

const PurchasableObject* PlayerWeaponObserver::FindOffer() const
{
    return _currentWeapon && _currentWeapon->HasAmmo()
               ? _mapperProvider->GetAmmoPurchasableObjectByItemObject(*_currentWeapon->GetWeapon())
               : nullptr;
}

void PlayerWeaponObserver::Refresh()
{
    if (_isLocked)
        return;
    _refreshed = true;
    // False without a weapon, so the conditions below stop before they ask it for anything. With 0
    // in the magazine and 10 in the inventory the total is 10: reloading may be shown, and no
    // offer is looked up.
    const bool needsAmmo = _currentWeapon && _currentWeapon->HasAmmo();
    _isEmpty = _currentWeapon && _currentWeapon->GetTotalAmmoCount() <= 0;
    const PurchasableObject* const offer = needsAmmo && _isEmpty ? FindOffer() : nullptr;
    SetActive(_uiManager->aimUI, needsAmmo && _currentWeapon->GetWeapon()->canAim);
    SetActive(_uiManager->ammoReloadUI, needsAmmo && !_isEmpty && _currentWeapon->GetWeapon()->canReload);
    SetActive(_uiManager->ammoWidget, offer != nullptr);
    if (offer)
    {
        _uiManager->ammoWidget->Init(*offer);
        OnReloadShowEvent.Raise(*offer);
    }
}

void PlayerWeaponObserver::Charge()
{
    // What was offered counts, whatever he holds when the advert is over.
    if (const PurchasableObject* const offer = FindOffer())
        _advertsProvider->ShowRewarded(_life, AdvertsPlacements::AmmoReloadPlacement(*offer),
                                       [this, offer] { _inventoryMachine->AddItem(*offer->item, offer->count); });
}

} // namespace game
