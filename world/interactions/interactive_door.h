#pragma once

#include "core/word_ids.h"
#include "flow/damage/effect_name.h"
#include "platform/physics/physics.h"
#include "platform/ways/navmesh.h"
#include "player/interaction/interactable.h"

#include <vector>

namespace game
{

class InventoryObject;
class ItemObject;

ENUMERATION(InventoryComparisonType, Any, All)

/// Lets only those pass who own something.
class InventoryRequirement : public Component
{
    REFLECTED(InventoryRequirement)
public:
    std::vector<ItemObject*> items;
    InventoryComparisonType comparison = InventoryComparisonType::Any;
    /// Tells the player why not.
    WordIDs requirementText = NoText;

    bool HasAccess() const;
    /// The same without a word to the player.
    bool IsMet() const;
};

/// Swings about its object's place, which is the hinge.
class InteractiveDoor : public Component, public IInteractable
{
    REFLECTED(InteractiveDoor)
public:
    Vector3 axis = Vector3::Up;
    /// Degrees.
    float maxAngle = 100;
    /// Seconds.
    float duration = 0.3f;
    EffectName openSoundEffectName = EffectName::WoodDoorOpen;
    EffectName closeSoundEffectName = EffectName::WoodDoorClose;

    void WhenCreated() override;
    void Interact() override;
    /// For people of the street: the player hears nothing of a door that stays closed.
    void InteractSilently();
    bool IsOpened() const { return _doorOpen; }

private:
    void Toggle();
    void SetSolid(bool solid);

    bool _doorOpen = false;
    Vector3 _originalRotationEuler;
    std::vector<Handle<Collider>> _colliders;
    // Both may be missing.
    Handle<NavObstacle> _navMeshObstacle;
    Handle<InventoryRequirement> _requirements;
};

} // namespace game
