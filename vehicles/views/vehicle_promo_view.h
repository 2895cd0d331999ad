#pragma once

#include "flow/inventory/inventory_object.h"
#include "vehicles/vehicle.h"

namespace game
{

class NonConsumableObject;
class PromoIcon;

/// Offers a vehicle for rent, by an icon above it, until the player owns one.
class VehiclePromoView : public Component, public IEnterablePromoVehicle
{
    REFLECTED(VehiclePromoView)
public:
    InventoryObject* inventory = nullptr;
    /// The vehicle as something that can be owned.
    const NonConsumableObject* vehicle = nullptr;
    Handle<Object> promoIcon;
    /// On it, what the rent costs.
    Handle<PromoIcon> icon;

    bool IsPromo() const override { return !inventory->HasPersistentItem(*vehicle); }
    const Sprite* GetPrice() const override;
    void Disable() override { SetEnabled(false); }

    void WhenCreated() override;
    void WhenEnabled() override { SetActive(promoIcon, IsPromo()); }
    void WhenDisabled() override { HideIcon(); }

private:
    void RefreshIcon();
    void HideIcon() { SetActive(promoIcon, false); }
    void OnExit();
    void OnSlot(const InventorySlotPtr& slot);
};

} // namespace game
