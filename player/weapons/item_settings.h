#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

class InventoryObject;
class ItemObject;

/// On each thing that the player can hold: what it is, and how it lies in his hands.
class ItemSettings : public Component
{
    REFLECTED(ItemSettings)
public:
    /// Below the thing: the arms that he sees of himself hang here. One without a place is hidden.
    Handle<Object> leftArm;
    Handle<Object> rightArm;
    ItemObject* item = nullptr;
    InventoryObject* playerInventory = nullptr;
    /// Before his eyes.
    Vector3 firstPersonPosition;
    Vector3 firstPersonScale{1, 1, 1};
    /// In the hands of the body that others see.
    Vector3 thirdPersonPosition;
    Vector3 thirdPersonScale{1, 1, 1};
    Handle<Object> rightHandGrip;
    Handle<Object> leftHandGrip;
};

} // namespace game
