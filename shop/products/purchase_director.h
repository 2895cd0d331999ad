/*
 * Declares one interface for handing over a purchase, and a director behind it for each way of
 * doing so. PurchaseDirector is itself an IPurchaseDirector and holds the others as members, so a
 * caller needs only this one and never chooses by kind. The services are kept as references and
 * not owned, so they must outlive the directors.
 */
#pragma once

#include "flow/inventory/items.h"

namespace game
{

class EventMachine;
class InventoryMachine;
class InventoryMapperProvider;
class ISkinData;
class PlayerProvider;

/// Gives the player what he has bought.
class IPurchaseDirector
{
public:
    // Virtual, so that a director can be deleted through a pointer to the interface.
    virtual ~IPurchaseDirector() = default;
    virtual void Apply(const PurchasableObject& purchasableObject) = 0;
};

/// Into the inventory.
class InventoryPurchaseDirector : public IPurchaseDirector
{
public:
    explicit InventoryPurchaseDirector(InventoryMachine& inventoryMachine) : _inventoryMachine(inventoryMachine) {}
    void Apply(const PurchasableObject& purchasableObject) override;

private:
    InventoryMachine& _inventoryMachine;
};

/// An outfit, or a single piece of clothing. He puts it on at once.
class SkinPurchaseDirector : public IPurchaseDirector
{
public:
    SkinPurchaseDirector(InventoryMachine& inventoryMachine, EventMachine& eventMachine, PlayerProvider& playerProvider,
                         const InventoryMapperProvider& mapperProvider)
        : _inventoryMachine(inventoryMachine), _eventMachine(eventMachine), _playerProvider(playerProvider),
          _mapperProvider(mapperProvider)
    {
    }
    void Apply(const PurchasableObject& purchasableObject) override;

private:
    /// Nothing for what is no clothing.
    void Give(Asset* element);

    InventoryMachine& _inventoryMachine;
    EventMachine& _eventMachine;
    PlayerProvider& _playerProvider;
    const InventoryMapperProvider& _mapperProvider;
};

// Raises the player's health up to FullHealth and fires the events of the purchase, with one more
// if the object is food.
class HealthPurchaseDirector : public IPurchaseDirector
{
public:
    // As far as a purchase can raise health; what is already higher is left alone.
    static constexpr int FullHealth = 100;

    HealthPurchaseDirector(EventMachine& eventMachine, PlayerProvider& playerProvider,
                           const InventoryMapperProvider& mapperProvider)
        : _eventMachine(eventMachine), _playerProvider(playerProvider), _mapperProvider(mapperProvider)
    {
    }
    void Apply(const PurchasableObject& purchasableObject) override;

private:
    EventMachine& _eventMachine;
    PlayerProvider& _playerProvider;
    const InventoryMapperProvider& _mapperProvider;
};

// Changes nothing itself: the count goes out in an event, and who hears it does the rest.
class BattlePassLevelPurchaseDirector : public IPurchaseDirector
{
public:
    explicit BattlePassLevelPurchaseDirector(EventMachine& eventMachine) : _eventMachine(eventMachine) {}
    void Apply(const PurchasableObject& purchasableObject) override;

private:
    EventMachine& _eventMachine;
};

/// Leaves each kind to the director who knows it.
class PurchaseDirector : public IPurchaseDirector
{
public:
    PurchaseDirector(InventoryMachine& inventoryMachine, const InventoryMapperProvider& mapperProvider,
                     PlayerProvider& playerProvider, EventMachine& eventMachine)
        : _default(inventoryMachine), _skin(inventoryMachine, eventMachine, playerProvider, mapperProvider),
          _health(eventMachine, playerProvider, mapperProvider), _battlePassLevel(eventMachine)
    {
    }
    void Apply(const PurchasableObject& purchasableObject) override;

private:
    // The reference points to one of the members below, so it is good only as long as this object
    // lives.
    IPurchaseDirector& GetDirector(PurchasableType type);

    InventoryPurchaseDirector _default;
    SkinPurchaseDirector _skin;
    HealthPurchaseDirector _health;
    BattlePassLevelPurchaseDirector _battlePassLevel;
};

} // namespace game
