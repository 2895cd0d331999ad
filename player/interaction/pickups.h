#pragma once

#include "core/names.h"
#include "platform/people/animation.h"
#include "player/interaction/interactable.h"

namespace game
{

class InventoryObject;
class ItemObject;

/// Something that lies about to be taken.
class PickupItem : public Component, public IInteractable
{
    REFLECTED(PickupItem)
public:
    InventoryObject* playerInventory = nullptr;
    ItemObject* item = nullptr;
    /// Taken at once, as long as there are so many.
    int pickAmount = 1;
    int totalAmount = 1;
    /// Into the hands with it.
    bool showItemOnPickup = false;

    void Interact() override;
    void SetPickAmount(int amount) { pickAmount = amount; }
    void SetTotalAmount(int amount) { totalAmount = amount; }
};

/// Opens and closes; its animator's "State" is 1 or 2 then.
class Openable : public Component, public IInteractable
{
    REFLECTED(Openable)
public:
    Handle<Animator> animator;

    void Interact() override;

private:
    bool _isOpen = false;
};

class Door : public Openable
{
    REFLECTED(Door)
};

class Drawer : public Openable
{
    REFLECTED(Drawer)
};

} // namespace game
