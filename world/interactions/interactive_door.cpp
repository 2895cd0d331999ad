/*
 * Swings a door between two angles, if its optional requirement lets the player through. Interact
 * and InteractSilently differ only in whether a refusal is announced; both end in Toggle, which
 * flips the state, plays the sound and starts the swing. The colliders are off while the door
 * moves, and the navigation obstacle is brought up to date when it comes to rest.
 */
#include "world/interactions/interactive_door.h"

#include "core/start/provider_container.h"
#include "flow/damage/effects_handler.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/scene_objects.h"
#include "platform/game.h"

#include <algorithm>

namespace game
{

bool InventoryRequirement::IsMet() const
{
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    if (!root)
        return true;
    const InventoryMachine& inventory = root->providerContainer().inventoryMachine();
    const auto count = std::ranges::count_if(
        items, [&inventory](const ItemObject* item) { return inventory.HasPersistentItem(*item); });
    // With one of three items owned, Any passes (1 > 0) and All does not (1 against 3). An empty
    // list fails Any but passes All, as 0 equals 0.
    return comparison == InventoryComparisonType::Any ? count > 0 : count == std::ssize(items);
}

bool InventoryRequirement::HasAccess() const
{
    if (IsMet())
        return true;
    // The instance needs no check here: without one, IsMet has already returned true.
    GamePlayHandler::Instance->providerContainer().eventMachine().FireFailNotify(requirementText);
    return false;
}

void InteractiveDoor::WhenCreated()
{
    _originalRotationEuler = object().localEulerAngles();
    // Gathered once, so a collider added later would stay solid during the swing.
    _colliders = object().FindAllDown<Collider>(Inactive::Included);
    _requirements = object().Find<InventoryRequirement>();
    _navMeshObstacle = object().Find<NavObstacle>();
    if (_navMeshObstacle)
    {
        // Matches the closed state in which a door begins; Toggle turns carving on only once the
        // door stands open.
        _navMeshObstacle->SetCarving(false);
        _navMeshObstacle->SetCarveOnlyStationary(true);
        _navMeshObstacle->SetCarvingMoveThreshold(0.1f);
    }
}

void InteractiveDoor::Interact()
{
    // The requirement is asked for closing as well as for opening.
    if (!_requirements || _requirements->HasAccess())
        Toggle();
}

void InteractiveDoor::InteractSilently()
{
    if (!_requirements || _requirements->IsMet())
        Toggle();
}

void InteractiveDoor::Toggle()
{
    // Flipped before the swing, so IsOpened tells where the door is heading, not whether it has
    // arrived.
    _doorOpen = !_doorOpen;
    if (const Handle<GamePlayHandler>& root = GamePlayHandler::Instance)
        root->effectsHandler().PlayEffect(_doorOpen ? openSoundEffectName : closeSoundEffectName, object().position(),
                                          Quaternion(0, 0, 0, 0));
    const Vector3 closed = _originalRotationEuler;
    // Measured from the angle at creation, so repeated use adds up no error. Closed at (0, 90, 0)
    // with an axis of (0, 1, 0) and 100 degrees, the door opens to (0, 190, 0).
    const Vector3 open = closed + axis * maxAngle;
    game().tweens().LocalEulerAngles(object(), _doorOpen ? open : closed,
                                     {.duration = duration,
                                      .owner = life(),
                                      .onStart = [this] { SetSolid(false); },
                                      .onComplete =
                                          [this] {
                                              if (_navMeshObstacle)
                                                  _navMeshObstacle->SetCarving(_doorOpen);
                                              SetSolid(true);
                                          }},
                                     _doorOpen ? closed : open);
}

void InteractiveDoor::SetSolid(bool solid) { SceneObjects::SetState(_colliders, solid); }

REFLECT(InventoryRequirement, Component) { FIELDS(InventoryRequirement, items, comparison, requirementText) }
REFLECT(InteractiveDoor, Component)
{
    FIELDS(InteractiveDoor, axis, maxAngle, duration, openSoundEffectName, closeSoundEffectName)
}

} // namespace game
