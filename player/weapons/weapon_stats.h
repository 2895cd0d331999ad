#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

namespace game
{

class AmmunitionObject;
class InventorySlot;
class ItemSettings;
class WeaponObject;

/// How much a weapon has left to fire.
class IWeaponStatus
{
public:
    virtual ~IWeaponStatus() = default;
    /// With the number of rounds that were fired.
    virtual EventView<int>& OnAmmoChanged() = 0;
    /// Its ammunition in the inventory may have come or gone.
    virtual EventView<>& OnAmmoSlotUpdated() = 0;
    virtual WeaponObject* GetWeapon() const = 0;
    /// Null for a weapon that needs none.
    virtual AmmunitionObject* GetAmmunition() const = 0;
    virtual bool HasAmmo() const = 0;
    virtual int GetAmmoId() const = 0;
    virtual int GetId() const = 0;
    /// In the magazine.
    virtual int GetAmmoCount() const = 0;
    /// In the magazine and in the inventory.
    virtual int GetTotalAmmoCount() const = 0;
    /// Fills the magazine from the inventory, whatever was in it.
    virtual void Load() = 0;
    /// Puts so many more rounds into the magazine, as far as there is room.
    virtual void Fill(int rounds) = 0;
};

/// The magazine of a weapon, which begins full; the rest of the ammunition lies in the player's inventory.
class WeaponStats : public Component, public IWeaponStatus
{
    REFLECTED(WeaponStats)
public:
    void Init();
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

    EventView<int>& OnAmmoChanged() override { return _onAmmoChanged; }
    EventView<>& OnAmmoSlotUpdated() override { return _onAmmoSlotUpdated; }
    WeaponObject* GetWeapon() const override { return weaponItem; }
    AmmunitionObject* GetAmmunition() const override;
    bool HasAmmo() const override { return GetAmmunition() != nullptr; }
    int GetAmmoId() const override;
    int GetId() const override;
    int GetAmmoCount() const override { return ammunitionCount; }
    int GetTotalAmmoCount() const override { return ammunitionCount + GetInventoryAmmoCount(); }
    void Load() override;
    void Fill(int rounds) override;

    int GetInventoryAmmoCount() const;
    bool IsEmpty() const { return ammunitionCount <= 0; }
    bool CanReload() const;
    /// Takes from the inventory what the magazine lacks, as far as there is any.
    void RestoreMagazineCount(int magazineCount);
    void SubtractFiredAmmo(int amount);
    /// A reload that was under way begins anew.
    void RefreshStats();

    /// Nothing is left at all; there is some again. Noticed when rounds are fired or moved.
    Event<> OnEmpty;
    Event<> OnAvailabled;

    int ammunitionCount = 0;
    /// Seconds until the next shot or blow.
    float currentFireTimer = 0;
    /// Seconds that are left of a reload; all of them while there is none.
    float currentReloadTime = 0;
    WeaponObject* weaponItem = nullptr;

private:
    void AddAmmo(int value);
    void CheckToEmpty();
    void OnSlot(const std::shared_ptr<InventorySlot>&) { RefreshStats(); }

    Event<int> _onAmmoChanged;
    Event<> _onAmmoSlotUpdated;
    Handle<ItemSettings> _itemSettings;
    bool _wasDepleted = false;
    Subscriptions _listeners;
};

} // namespace game
