#pragma once

#include "core/word_ids.h"
#include "flow/inventory/inventory_object.h"
#include "platform/interface/ui.h"
#include "platform/physics/physics.h"
#include "player/interaction/interactable.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

class GiftPickupItem;
class PromoIcon;

/// A weapon that is lent to whoever stays with it until its ring is full.
class InteractiveWeaponTempPickup : public Component, public VolumeListener
{
    REFLECTED(InteractiveWeaponTempPickup)
public:
    InventoryObject* playerInventory = nullptr;
    ItemObject* weapon = nullptr;
    /// That comes with it.
    int ammo = 0;
    Handle<PromoIcon> promoIcon;
    /// The ring, and the picture that fills up.
    Handle<Object> progress;
    Handle<Image> progressImage;
    /// Says what comes when the ring is full, where that is an advert.
    Handle<Object> advertNote;

    const ItemObject& Weapon() const { return *weapon; }
    void Hide() { object().SetActive(false); }

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override { ResetTimer(); }
    void EachFrame() override;
    void OnVolumeEnter(const Visitor& visitor) override;
    void OnVolumeExit(const Visitor& visitor) override;

private:
    void OnInventoryGained(InventorySlotPtr slot);
    void OnInventoryLost(InventorySlotPtr slot);
    void RefreshPromoIcon();
    void ResetTimer();

    Handle<Object> _currentPlayerTransform;
    bool _isTimerStarted = false;
    // Seconds.
    float _elapsedTime = 0;
    float _timerDuration = 0;
    /// When the rent ended. Who stands on it then has to step off first.
    double _backSince = -1;
};

/// A box with a gift, which the player finds once.
class InteractiveGiftPickup : public Component, public IInteractable
{
    REFLECTED(InteractiveGiftPickup)
public:
    InventoryObject* playerInventory = nullptr;
    GiftPickupItem* pickupItem = nullptr;
    /// Plays before the gift is given; may be missing.
    Handle<AbstractRunnable> openAnimation;

    bool IsReceived() const { return _isReceived; }
    void Interact() override;
    void WhenCreated() override;
    void WhenEnabled() override;

private:
    void Claim();
    void Receive();
    void OnLoaded(InventorySlotPtr slot);

    bool _isReceived = false;
};

/// Something that a mission asks for. It lies there again when the player loses it.
class MissionPickup : public Component, public IInteractable
{
    REFLECTED(MissionPickup)
public:
    InventoryObject* playerInventory = nullptr;
    WordIDs pickupTitle = NoText;
    bool needNotification = false;
    ItemObject* missionItem = nullptr;
    /// Comes with it; may be missing.
    ItemObject* inventoryItem = nullptr;
    int inventoryItemAmount = 1;
    /// Into the hands with it.
    bool inventoryShowOnPickup = false;

    void Interact() override { PickUpItem(); }
    void PickUpItem();
    void Notify();
    void WhenCreated() override;
    void WhenEnabled() override;

private:
    void OnRemoved(InventorySlotPtr slot);
    void OnLoaded(InventorySlotPtr slot);
};

} // namespace game
