/*
 * Three kinds of pickup that keep in step with the player's inventory: each checks it when enabled
 * and listens to its events from creation on. The weapon runs a timer while the player stays in
 * its volume, then asks for a rent and hides once that calls back. The gift is claimed at once or
 * after its animation, and then destroyed. The mission item hides when taken and shows itself
 * again when it is removed from the inventory.
 */
#include "world/interactions/interactive_pickups.h"

#include "core/adverts/promo_icon.h"
#include "core/configuration/config_provider.h"
#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/progression_module.h"
#include "progression/rewards/gift_day_item.h"
#include "shop/rent/rent_provider.h"
#include "shop/shop_module.h"

namespace game
{

// ---- Weapons

void InteractiveWeaponTempPickup::WhenCreated()
{
    // The inventory outlives the scene. Heard also while switched off: that is how it comes back.
    playerInventory->OnRemoved.Add(this, &InteractiveWeaponTempPickup::OnInventoryLost);
    playerInventory->OnLoaded.Add(this, &InteractiveWeaponTempPickup::OnInventoryGained);
    playerInventory->OnCreated.Add(this, &InteractiveWeaponTempPickup::OnInventoryGained);
    // Hides the ring, whatever state the scene left it in.
    ResetTimer();
    if (const Handle<GamePlayHandler>& root = GamePlayHandler::Instance)
    {
        RentProvider& rent = root->shop().rentProvider();
        // This event brings an argument that the refresh has no use for, hence the lambda, which
        // is tied to life() in place of the object.
        rent.OnPremiumWeaponPickedEvent.AddFor(life(), [this](const RentPremiumEvent&) { RefreshPromoIcon(); });
        rent.OnRentConfigUpdated.Add(this, &InteractiveWeaponTempPickup::RefreshPromoIcon);
        RefreshPromoIcon();
    }
}

void InteractiveWeaponTempPickup::WhenEnabled()
{
    if (playerInventory->HasAnyItem(*weapon))
        Hide();
}

void InteractiveWeaponTempPickup::RefreshPromoIcon()
{
    promoIcon->icon->sprite = GamePlayHandler::Instance->shop().rentProvider().GetWeaponPromoIcon(*weapon);
}

void InteractiveWeaponTempPickup::OnInventoryGained(InventorySlotPtr slot)
{
    if (&slot->item() == weapon)
        Hide();
}

void InteractiveWeaponTempPickup::OnInventoryLost(InventorySlotPtr slot)
{
    if (&slot->item() != weapon)
        return;
    // Set before the object is switched on, so that an enter event raised by that already finds
    // it.
    _backSince = game().clock().exactTime();
    object().SetActive(true);
}

void InteractiveWeaponTempPickup::OnVolumeEnter(const Visitor& visitor)
{
    /// Seconds in which whoever stands here already is noticed.
    constexpr double Noticing = 0.2;
    // Weapon lost at 50.0: an entry before 50.2 is ignored, and since only an entry starts the
    // timer, that visitor has to leave and come back. The initial -1 means that it was never lost,
    // and skips the test.
    if (_backSince >= 0 && game().clock().exactTime() < _backSince + Noticing)
        return;
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    if (!root || !root->playerHandler().IsRelatesToMovingPlayer(visitor.transform))
        return;
    const bool drives = root->playerHandler().IsPlayerVehicle(visitor.transform);
    // On foot any weapon starts the timer; from a vehicle only one that is a rent product.
    if (drives && !root->shop().rentProvider().IsWeaponRentProduct(*weapon))
        return;
    const AdConfig& config = ConfigProvider::config()->AdConfig;
    _currentPlayerTransform = visitor.transform;
    _timerDuration = float(drives ? config.RwPickupDrivingDuration : config.RwPickupWalkingDuration);
    _elapsedTime = 0;
    _isTimerStarted = true;
    // Free tries and the shop ask for none.
    advertNote->SetActive(root->shop().rentProvider().IsWeaponRentProduct(*weapon));
    progress->SetActive(true);
}

void InteractiveWeaponTempPickup::OnVolumeExit(const Visitor& visitor)
{
    // Something else leaving the volume must not stop the timer of the one it runs for.
    if (_currentPlayerTransform == Handle<Object>(visitor.transform))
        ResetTimer();
}

void InteractiveWeaponTempPickup::EachFrame()
{
    if (!_isTimerStarted)
        return;
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    // Who gets into a car here, or is taken away, leaves without an exit.
    if (!root || !_currentPlayerTransform || !_currentPlayerTransform->active() ||
        !root->playerHandler().IsRelatesToMovingPlayer(_currentPlayerTransform))
        return ResetTimer();
    _elapsedTime += game().clock().frameTime();
    // Half a second into a duration of 2 fills a quarter of the ring. The rent is asked for in the
    // first frame that goes past the duration.
    if (_elapsedTime <= _timerDuration)
        return progressImage->SetFillAmount(Clamp01(_elapsedTime / _timerDuration));
    // Stops the timer before asking, or the next frame would ask again. The reset clears the
    // visitor too, so another try takes a new entry.
    ResetTimer();
    // A handle is captured instead of this, because the pickup may be gone when the answer comes.
    root->shop().rentProvider().TryRentWeapon(*weapon, ammo, [pickup = Handle<InteractiveWeaponTempPickup>(this)] {
        if (pickup)
            pickup->Hide();
    });
}

void InteractiveWeaponTempPickup::ResetTimer()
{
    _currentPlayerTransform = {};
    _isTimerStarted = false;
    _elapsedTime = 0;
    _timerDuration = 0;
    progress->SetActive(false);
    progressImage->SetFillAmount(0);
}

// ---- Gifts

void InteractiveGiftPickup::WhenCreated()
{
    playerInventory->OnLoaded.Add(this, &InteractiveGiftPickup::OnLoaded);
    // With an animation, its end is what leads to Claim; Interact then only starts it.
    if (openAnimation)
        openAnimation->events().onComplete.Add(this, &InteractiveGiftPickup::Claim);
}

void InteractiveGiftPickup::WhenEnabled()
{
    // The gift was received earlier, so the box goes without giving anything.
    if (playerInventory->HasPersistentItem(*pickupItem->item))
        Receive();
}

void InteractiveGiftPickup::Interact()
{
    if (openAnimation)
        openAnimation->Run();
    else
        Claim();
}

void InteractiveGiftPickup::Claim()
{
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    // Without a root nothing can be given, so the box stays. The flag keeps an animation that
    // completes twice from giving the gift twice.
    if (!root || _isReceived)
        return;
    root->progression().giftsController().Pickup(*pickupItem);
    Receive();
}

// Only removes the box; the giving is done in Claim. It can be reached from a claim, from enabling
// and from a loaded inventory, so the flag lets just the first call through.
void InteractiveGiftPickup::Receive()
{
    if (std::exchange(_isReceived, true))
        return;
    object().SetActive(false);
    object().Destroy();
}

void InteractiveGiftPickup::OnLoaded(InventorySlotPtr slot)
{
    // A loaded slot may be empty, and an amount of 0 does not count as having the gift.
    if (&slot->item() == pickupItem->item && slot->amount() > 0)
        Receive();
}

// ---- Missions

void MissionPickup::WhenCreated()
{
    // Subscribed at creation and not when enabled, since OnRemoved has to reach the pickup while
    // it is switched off.
    playerInventory->OnRemoved.Add(this, &MissionPickup::OnRemoved);
    playerInventory->OnLoaded.Add(this, &MissionPickup::OnLoaded);
}

void MissionPickup::WhenEnabled()
{
    if (playerInventory->HasPersistentItem(*missionItem))
        object().SetActive(false);
}

void MissionPickup::PickUpItem()
{
    // Whoever hears of the item finds it gone from here.
    object().SetActive(false);
    playerInventory->AddItem(*missionItem, 1);
    const bool isFirstPersonItem = inventoryItem && inventoryItem->isFirstPersonItem;
    // A first person item that the player already has is not added again. Any other item is added
    // at every pickup, also when the mission item was lost and is taken a second time.
    if (inventoryItem && !(isFirstPersonItem && playerInventory->HasPersistentItem(*inventoryItem)))
    {
        if (isFirstPersonItem && inventoryShowOnPickup)
            playerInventory->Show(*inventoryItem);
        playerInventory->AddItem(*inventoryItem, inventoryItemAmount);
    }
    if (needNotification)
        Notify();
}

void MissionPickup::Notify()
{
    if (const Handle<GamePlayHandler>& root = GamePlayHandler::Instance)
        root->providerContainer().eventMachine().FireSuccessNotify(pickupTitle);
}

void MissionPickup::OnRemoved(InventorySlotPtr slot)
{
    // Goes by the item alone: the slot's amount plays no part in bringing the pickup back.
    if (&slot->item() == missionItem)
        object().SetActive(true);
}

void MissionPickup::OnLoaded(InventorySlotPtr slot)
{
    if (&slot->item() == missionItem && slot->amount() > 0)
        object().SetActive(false);
}

REFLECT(InteractiveWeaponTempPickup, Component)
{
    FIELDS(InteractiveWeaponTempPickup, playerInventory, weapon, ammo, promoIcon, progress, progressImage, advertNote)
}
REFLECT(InteractiveGiftPickup, Component)
{
    FIELDS(InteractiveGiftPickup, playerInventory, pickupItem)
    type.Field("openAnimation", &InteractiveGiftPickup::openAnimation).Optional();
}
REFLECT(MissionPickup, Component)
{
    FIELDS(MissionPickup, playerInventory, pickupTitle, needNotification, missionItem, inventoryItemAmount,
           inventoryShowOnPickup)
    type.Field("inventoryItem", &MissionPickup::inventoryItem).Optional();
    type.Operation("Notify", &MissionPickup::Notify);
}

} // namespace game
