#pragma once

#include "core/names.h"
#include "flow/inventory/items.h"

#include <vector>

namespace game
{

class IEnterableVehicle;
class InventoryMachine;
class PlayerHandler;
class PlayerMachine;

/// Something that is lent to the player for a while. Times are seconds of game time.
class RentBase
{
public:
    RentBase(ItemObject& item, float duration) : _item(item), _duration(duration) {}
    virtual ~RentBase() = default;

    ItemObject& GetItemObject() const { return _item; }

    void Start(float started);
    virtual void Finish() = 0;

    float GetRemainingTime(float now) const { return _duration - (now - _started); }
    bool IsFinishedByTime(float now) const { return GetRemainingTime(now) <= 0; }
    /// 0 to 1.
    float GetRemainingPercent(float now) const;

protected:
    virtual void Start() = 0;

private:
    ItemObject& _item;
    const float _duration;
    float _started = 0;
};

class RentVehicle : public RentBase
{
public:
    RentVehicle(ItemObject& item, float duration, const Handle<IEnterableVehicle>& vehicle,
                PlayerHandler& playerHandler, PlayerMachine& playerMachine);

    const Handle<IEnterableVehicle>& GetVehicle() const { return _vehicle; }
    /// Puts the player and all others out, unless it is his by now.
    void Finish() override;

private:
    void Start() override;

    Handle<IEnterableVehicle> _vehicle;
    PlayerHandler& _playerHandler;
    PlayerMachine& _playerMachine;
};

/// A weapon with its ammunition.
class RentInventoryItems : public RentBase
{
public:
    /// How much there is of an item.
    struct RentedInventory
    {
        ItemObject* Item;
        int Amount;
    };

    RentInventoryItems(ItemObject& item, float duration, InventoryMachine& inventory,
                       std::vector<RentedInventory> items);

    void Finish() override;

private:
    void Start() override;

    InventoryMachine& _inventory;
    const std::vector<RentedInventory> _items;
};

} // namespace game
