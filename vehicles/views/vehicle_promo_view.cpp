/*
 * Shows the rent icon over a vehicle that the player does not own. Entering hides it, leaving
 * shows it again if still unowned, and a slot with this vehicle in the inventory hides it; rent
 * events only change its picture.
 */
#include "vehicles/views/vehicle_promo_view.h"

#include "core/adverts/promo_icon.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/items.h"
#include "shop/rent/rent_provider.h"
#include "shop/shop_module.h"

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
    // Without a GamePlayHandler there is no shop to ask, and the icon keeps the sprite it has.
    if (const Handle<GamePlayHandler>& root = GamePlayHandler::Instance)
    {
        RentProvider& rent = root->shop().rentProvider();
        rent.OnPremiumVehicleEnterEvent.AddFor(life(), [this](const RentPremiumEvent&) { RefreshIcon(); });
        rent.OnRentConfigUpdated.Add(this, &VehiclePromoView::RefreshIcon);
        RefreshIcon();
    }
}

const Sprite* VehiclePromoView::GetPrice() const { return icon->icon->sprite; }

void VehiclePromoView::RefreshIcon()
{
    icon->icon->sprite = GamePlayHandler::Instance->shop().rentProvider().GetVehiclePromoIcon(*vehicle);
}

void VehiclePromoView::OnExit()
{
    // The exit event still arrives after Disable, and the icon must not come back then.
    if (enabled() && IsPromo())
        SetActive(promoIcon, true);
}

void VehiclePromoView::OnSlot(const InventorySlotPtr& slot)
{
    if (&slot->item() == vehicle)
        HideIcon();
}

REFLECT(VehiclePromoView, Component) { FIELDS(VehiclePromoView, inventory, vehicle, promoIcon, icon) }

} // namespace game
