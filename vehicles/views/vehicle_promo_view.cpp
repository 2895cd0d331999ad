#include "vehicles/views/vehicle_promo_view.h"

#include "flow/inventory/items.h"

namespace game
{

void VehiclePromoView::WhenCreated()
{
    if (const Handle<IEnterableVehicle> facade = object().Find<IEnterableVehicle>())
    {
        facade->OnEnter().Add(this, &VehiclePromoView::HideIcon);
        facade->OnExit().Add(this, &VehiclePromoView::OnExit);
    }
    inventory->OnCreated.Add(this, &VehiclePromoView::OnSlot);
    inventory->OnLoaded.Add(this, &VehiclePromoView::OnSlot);
}

void VehiclePromoView::OnExit()
{
    if (enabled() && IsPromo())
        SetActive(promoIcon, true);
}

void VehiclePromoView::OnSlot(const InventorySlotPtr& slot)
{
    if (&slot->item() == vehicle)
        HideIcon();
}

REFLECT(VehiclePromoView, Component) { FIELDS(VehiclePromoView, inventory, vehicle, promoIcon) }

} // namespace game
