/*
 * Restarts a countdown at each shot with a persistent item and saves the inventory storage once it
 * has run out, using a single routine however many shots fall.
 */
#include "flow/weapon_saving_handler.h"

#include "core/saving/save_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/inventory/items.h"
#include "player/weapons/player_weapon_observer.h"

namespace game
{
namespace
{

/// Seconds.
constexpr float Step = 0.1f;

} // namespace

WeaponSavingHandler::WeaponSavingHandler(PlayerWeaponObserver& weaponObserver, InventoryMachine& inventoryMachine,
                                         SaveMachine& saveMachine, Component& root)
    : _inventoryMachine(inventoryMachine), _saveMachine(saveMachine), _root(root),
      _shots(weaponObserver.WeaponShooted.Subscribe([this](const WeaponObject& weapon) { OnShot(weapon); }))
{
}

void WeaponSavingHandler::OnShot(const WeaponObject& weapon)
{
    // What he has only rented is not kept.
    if (!_inventoryMachine.HasPersistentItem(weapon))
        return;
    // A running routine picks up the new value: with a cycle of 3, shots at 0 and 2 seconds give
    // one save, about 3 seconds after the second.
    _countdown = weapon.AmmunitionSaveCylce;
    if (!_saving.running())
        _saving = _root.StartRoutine(Saving());
}

Routine WeaponSavingHandler::Saving()
{
    // From 0.25 it waits at 0.25, 0.15 and 0.05, three steps in all.
    for (; _countdown >= 0; _countdown -= Step)
        co_await Seconds(Step);
    _saveMachine.inventoryStorage().Save();
}

} // namespace game
