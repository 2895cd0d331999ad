/*
 * Counts the rounds of one weapon, split between its magazine and a slot of the player's
 * inventory. Firing lowers the magazine, reloading moves rounds over from the slot, and
 * CheckToEmpty compares the sum of both with the last known state. Init has to run before the
 * component is enabled, or WhenEnabled subscribes to nothing.
 */
#include "player/weapons/weapon_stats.h"

#include "flow/inventory/inventory_object.h"
#include "player/weapons/item_settings.h"

#include <algorithm>

namespace game
{

void WeaponStats::Init()
{
    _itemSettings = object().Find<ItemSettings>();
    // Null when the item is not a weapon.
    weaponItem = dynamic_cast<WeaponObject*>(_itemSettings->item);
    if (weaponItem)
        ammunitionCount = weaponItem->maxMagazineSize;
}

void WeaponStats::WhenEnabled()
{
    if (!_itemSettings)
        return;
    InventoryObject& inventory = *_itemSettings->playerInventory;
    _listeners.Add(inventory.OnLoaded, this, &WeaponStats::OnSlot);
    _listeners.Add(inventory.OnCreated, this, &WeaponStats::OnSlot);
    _listeners.Add(inventory.OnRemoved, this, &WeaponStats::OnSlot);
}

AmmunitionObject* WeaponStats::GetAmmunition() const { return weaponItem ? weaponItem->ammunitionType : nullptr; }
int WeaponStats::GetAmmoId() const { return HasAmmo() ? GetAmmunition()->id : 0; }
int WeaponStats::GetId() const { return _itemSettings->item->id; }

void WeaponStats::RefreshStats()
{
    if (!weaponItem)
        return;
    currentReloadTime = weaponItem->reloadDuration;
    _onAmmoSlotUpdated.Raise();
}

int WeaponStats::GetInventoryAmmoCount() const
{
    const InventorySlotPtr slot = HasAmmo() ? _itemSettings->playerInventory->GetSlot(*GetAmmunition()) : nullptr;
    return slot ? slot->amount() : 0;
}

void WeaponStats::AddAmmo(int value)
{
    if (const InventorySlotPtr slot = HasAmmo() ? _itemSettings->playerInventory->GetSlot(*GetAmmunition()) : nullptr)
    {
        slot->AddAmount(value);
        CheckToEmpty();
    }
}

void WeaponStats::CheckToEmpty()
{
    const bool isDepleted = GetTotalAmmoCount() <= 0;
    // Raises only when the state flips: 2 to 1 is silent, 1 to 0 raises OnEmpty once.
    if (std::exchange(_wasDepleted, isDepleted) == isDepleted)
        return;
    if (isDepleted)
        OnEmpty.Raise();
    else
        OnAvailabled.Raise();
}

void WeaponStats::SubtractFiredAmmo(int amount)
{
    ammunitionCount -= amount;
    CheckToEmpty();
    _onAmmoChanged.Raise(amount);
}

bool WeaponStats::CanReload() const
{
    return weaponItem && ammunitionCount < weaponItem->maxMagazineSize && GetInventoryAmmoCount() > 0;
}

void WeaponStats::RestoreMagazineCount(int magazineCount)
{
    // With 12 of 30 loaded and 10 in the inventory, min(10, 18) moves 10 and leaves 22 and 0.
    const int taken = std::min(GetInventoryAmmoCount(), magazineCount - ammunitionCount);
    // Before AddAmmo, whose check would otherwise miss the rounds on the move and could report the
    // weapon as empty.
    ammunitionCount += taken;
    AddAmmo(-taken);
}

void WeaponStats::Load()
{
    RefreshStats();
    if (!weaponItem)
        return;
    ammunitionCount = std::min(GetInventoryAmmoCount(), weaponItem->maxMagazineSize);
    AddAmmo(-ammunitionCount);
}

void WeaponStats::Fill(int rounds)
{
    // Leaves the inventory alone; with 25 of 30 loaded, 10 more rounds add only 5.
    ammunitionCount += std::min(rounds, weaponItem->maxMagazineSize - ammunitionCount);
    CheckToEmpty();
}

REFLECT(WeaponStats, Component) {}

} // namespace game
