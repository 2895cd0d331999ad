#pragma once

#include "core/names.h"
#include "flow/inventory/items.h"

#include <memory>
#include <string>
#include <vector>

namespace game
{

class CarUnit;
class IEnterableVehicle;
class InventoryMachine;
class PlayerHandler;
class PlayerMachine;

/// Something that is lent to the player for a while. Times are seconds of game time.
class RentBase
{
public:
    /// `name` is that of adverts and reports.
    RentBase(ItemObject& item, std::string name, float duration)
        : _item(item), _name(std::move(name)), _duration(duration)
    {
    }
    virtual ~RentBase() = default;

    ItemObject& GetItemObject() const { return _item; }
    const std::string& GetName() const { return _name; }
    WordIDs GetTitle() const { return _item.itemNameID; }
    /// Null for an item without one.
    const Sprite* GetIcon() const { return _item.itemIcon; }

    void Start(float started);
    /// Lends it anew for its whole time, also when that was over.
    void Prolongation(float started);
    /// Takes it back, once, when its time is over or it is lost.
    void TryFinish(float now);
    bool IsFinished() const { return _isFinished; }
    /// Its time is over, and the player has been asked whether he wants more.
    bool IsOffered() const { return _isOffered; }
    void SetOffered() { _isOffered = true; }
    /// Gone before its time: there is nothing left to take back or to lend longer.
    virtual bool IsLost() const { return false; }
    /// Not left behind farther than that.
    virtual bool IsWithin(float /*reach*/) const { return true; }

    float GetRemainingTime(float now) const { return _duration - (now - _started); }
    bool IsFinishedByTime(float now) const { return GetRemainingTime(now) <= 0; }
    /// 0 to 1.
    float GetRemainingPercent(float now) const;

protected:
    virtual void Start() = 0;
    virtual void Finish() = 0;
    virtual void Prolongation() = 0;

private:
    void Restart(float started);

    ItemObject& _item;
    const std::string _name;
    const float _duration;
    float _started = 0;
    bool _isFinished = false;
    bool _isOffered = false;
};

/// Shared, since an offer to prolong it may outlast it.
using RentPtr = std::shared_ptr<RentBase>;

class RentVehicle : public RentBase
{
public:
    /// `unit`: the vehicle in its pool, null for one that stands in none. `enters`: the player gets in when it begins.
    RentVehicle(ItemObject& item, std::string name, float duration, const Handle<IEnterableVehicle>& vehicle,
                const CarUnit* unit, bool enters, const InventoryMachine& inventory, PlayerHandler& playerHandler,
                PlayerMachine& playerMachine);

    const Handle<IEnterableVehicle>& GetVehicle() const { return _vehicle; }
    /// Wrecked, or back in its pool.
    bool IsLost() const override;
    bool IsWithin(float reach) const override;

private:
    void Start() override;
    /// Puts the player and all others out, unless it is his by now.
    void Finish() override;
    void Prolongation() override;

    Handle<IEnterableVehicle> _vehicle;
    const CarUnit* _unit;
    const int _spawnNumber;
    const bool _enters;
    const InventoryMachine& _inventory;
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

    RentInventoryItems(ItemObject& item, std::string name, float duration, InventoryMachine& inventory,
                       std::vector<RentedInventory> items);

private:
    void Start() override;
    void Finish() override;
    void Prolongation() override;

    InventoryMachine& _inventory;
    const std::vector<RentedInventory> _items;
};

} // namespace game
