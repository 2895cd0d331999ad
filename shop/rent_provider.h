#pragma once

#include "core/saving/records.h"
#include "core/saving/storage.h"
#include "platform/base/routines.h"

#include <functional>
#include <string>
#include <vector>

namespace platform
{
class Sprite;
}

namespace game
{

class AdvertsProvider;
class ConfigProvider;
class GamePlayHandler;
class InventoryMachine;
class ItemObject;
class RentServiceData;
class UniteShopProvider;
class WeaponObject;

/// A weapon taken without an advert.
struct RentPremiumEvent
{
    std::string Placement;
    /// Free tries that the player has used, this one included, and all that he has.
    int CurrentEnters = 0;
    int TotalEnters = 0;
};

/// Lends weapons for a while, for an advert or one of a few free tries.
class RentProvider
{
public:
    RentProvider(GamePlayHandler& root, const RentServiceData& data, Storage<RentStorage>& storage,
                 ConfigProvider& configProvider);
    void Init(InventoryMachine& inventoryMachine, AdvertsProvider& advertsProvider, UniteShopProvider& shopProvider);

    /// Lent for an advert, not for one of the free tries.
    bool IsWeaponRentProduct(const ItemObject& item) const;
    Sprite* GetWeaponPromoIcon(const ItemObject& item) const;
    /// False when nothing comes of it. `onSuccess` runs after an advert, before the weapon is there.
    bool TryRentWeapon(ItemObject& item, int ammo, std::function<void()> onSuccess);

    /// Share of the time at which the player is warned.
    float GetAlertPercent() const;

    /// With how many things are lent.
    Event<int> OnCountChangedEvent;
    /// The share that is left of what goes back next.
    Event<float> OnRemainingTimeChangedEvent;
    Event<RentPremiumEvent> OnPremiumWeaponPickedEvent;
    Event<> OnRentConfigUpdated;

private:
    struct Rent
    {
        WeaponObject* weapon;
        /// Game time.
        float started;
    };
    void RentWeapon(WeaponObject& weapon, int ammo);
    /// As long as anything is lent.
    Routine Watching();
    void TakeBack(const WeaponObject& weapon);
    bool HasWeaponsPremiumTries() const;

    GamePlayHandler& _root;
    const RentServiceData& _data;
    Storage<RentStorage>& _storage;
    InventoryMachine* _inventoryMachine = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;
    UniteShopProvider* _shopProvider = nullptr;
    std::vector<Rent> _allItems;
    Subscription _configuration;
};

} // namespace game
