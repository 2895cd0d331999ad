#include "player/interaction/pickups.h"

#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_object.h"

#include <algorithm>

namespace game
{
namespace
{

constexpr AnimationId AnimationStateHash = "State";
constexpr int Open = 1;
constexpr int Close = 2;

} // namespace

void PickupItem::Interact()
{
    if (item->isFirstPersonItem && playerInventory->HasPersistentItem(*item))
        return;
    if (item->isFirstPersonItem && showItemOnPickup)
        playerInventory->Show(*item);
    pickAmount = std::min(pickAmount, totalAmount);
    totalAmount -= pickAmount;
    playerInventory->AddItem(*item, pickAmount);
    if (totalAmount <= 0)
        object().SetActive(false);
    if (const Handle<GamePlayHandler> root = GamePlayHandler::Instance)
        root->providerContainer().eventMachine().FireItemPicked(item, pickAmount);
}

void Openable::Interact()
{
    _isOpen = !_isOpen;
    animator->SetInt(AnimationStateHash, _isOpen ? Open : Close);
}

REFLECT(PickupItem, Component)
{
    FIELDS(PickupItem, playerInventory, item, pickAmount, totalAmount, showItemOnPickup)
    type.Operation("SetPickAmount", &PickupItem::SetPickAmount);
    type.Operation("SetTotalAmount", &PickupItem::SetTotalAmount);
}

REFLECT(Openable, Component) { FIELDS(Openable, animator) }
REFLECT(Door, Openable) {}
REFLECT(Drawer, Openable) {}

} // namespace game
