#include "shop/rent/rents.h"

#include "flow/damage/damage.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "vehicles/vehicle.h"

namespace game
{

void RentBase::Start(float started)
{
    _started = started;
    Start();
}

float RentBase::GetRemainingPercent(float now) const { return Clamp01(GetRemainingTime(now) / _duration); }

// ---- Vehicles

RentVehicle::RentVehicle(ItemObject& item, float duration, const Handle<IEnterableVehicle>& vehicle,
                         PlayerHandler& playerHandler, PlayerMachine& playerMachine)
    : RentBase(item, duration), _vehicle(vehicle), _playerHandler(playerHandler), _playerMachine(playerMachine)
{
}

void RentVehicle::Start()
{
    _vehicle->GetDamageSystem()->ResetHealth();
    _playerMachine.TryEnterVehicle(_vehicle);
}

void RentVehicle::Finish()
{
    if (!_vehicle)
        return;
    const Handle<IEnterablePromoVehicle> promo = _vehicle->GetVehicleGo().Find<IEnterablePromoVehicle>();
    if (promo && !promo->IsPromo())
        return;
    if (_playerHandler.GetCurrentVehicle() == _vehicle)
        _playerMachine.TryLeaveVehicle(VehicleExitReason::RentFinished);
    _vehicle->ExitPassengers();
}

// ---- Weapons

RentInventoryItems::RentInventoryItems(ItemObject& item, float duration, InventoryMachine& inventory,
                                       std::vector<RentedInventory> items)
    : RentBase(item, duration), _inventory(inventory), _items(std::move(items))
{
}

void RentInventoryItems::Start()
{
    for (const RentedInventory& rented : _items)
    {
        _inventory.AddItemTemporary(*rented.Item, rented.Amount);
        if (rented.Item->isFirstPersonItem)
            _inventory.ShowItem(*rented.Item);
    }
}

void RentInventoryItems::Finish()
{
    for (const RentedInventory& rented : _items)
        _inventory.RemoveItemTemporary(*rented.Item);
}

} // namespace game
