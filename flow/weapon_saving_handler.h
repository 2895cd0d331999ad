#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/base/routines.h"

namespace platform
{
class Component;
}

namespace game
{

class InventoryMachine;
class PlayerWeaponObserver;
class SaveMachine;
class WeaponObject;

/// Saves the player's belongings a while after his last shot, so that the ammunition is kept without a save for each.
class WeaponSavingHandler
{
public:
    /// The root runs its routine.
    WeaponSavingHandler(PlayerWeaponObserver& weaponObserver, InventoryMachine& inventoryMachine,
                        SaveMachine& saveMachine, Component& root);
    /// Drops a save that is due.
    ~WeaponSavingHandler() { _saving.Stop(); }

private:
    void OnShot(const WeaponObject& weapon);
    Routine Saving();

    InventoryMachine& _inventoryMachine;
    SaveMachine& _saveMachine;
    Component& _root;
    /// Seconds.
    float _countdown = 0;
    RoutineHandle _saving;
    Subscription _shots;
};

} // namespace game
