/*
 * Lends weapons by adding them to the inventory as temporary items and takes them back when their
 * time is up. A request either shows a rewarded advert or uses up a saved try, and both ways end
 * in RentWeapon. That notes the start time in _allItems, and the first entry starts Watching,
 * which ends the rentals, reports the remaining share and stops once the list is empty.
 */
#include "shop/rent_provider.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/game.h"
#include "shop/rent_service_data.h"
#include "shop/unite_shop_provider.h"

#include <algorithm>

namespace game
{

namespace
{

/// Shots that count as one magazine of a weapon that holds a single one.
constexpr int RentAmmoForSingleMagazineWeapon = 10;

// The given ammo counts only when the multiplier is cut to 0. Otherwise magazines decide: a
// multiplier of 3 gives 90 rounds for a magazine of 30, and 30 for a magazine of 1.
int GetRentAmmo(const WeaponObject& weapon, int ammo)
{
    const int magazines = int(ConfigProvider::config()->AmmoMultiplier);
    if (magazines == 0)
        return ammo;
    return magazines * (weapon.maxMagazineSize == 1 ? RentAmmoForSingleMagazineWeapon : weapon.maxMagazineSize);
}

} // namespace

RentProvider::RentProvider(GamePlayHandler& root, const RentServiceData& data, Storage<RentStorage>& storage,
                           ConfigProvider& configProvider)
    : _root(root), _data(data), _storage(storage),
      _configuration(configProvider.OnConfigUpdatedEvent.Subscribe([this] { OnRentConfigUpdated.Raise(); }))
{
}

// Has to run before TryRentWeapon, which uses these pointers without a check.
void RentProvider::Init(InventoryMachine& inventoryMachine, AdvertsProvider& advertsProvider,
                        UniteShopProvider& shopProvider)
{
    _inventoryMachine = &inventoryMachine;
    _advertsProvider = &advertsProvider;
    _shopProvider = &shopProvider;
}

bool RentProvider::IsWeaponRentProduct(const ItemObject& item) const
{
    const auto config = ConfigProvider::config();
    // With the premium mode off everything goes for an advert, and PremiumConfig is not read at
    // all.
    return !config->RentWeaponsPremiumActive || std::ranges::count(config->PremiumConfig->rentItems, item.id) > 0;
}

bool RentProvider::HasWeaponsPremiumTries() const
{
    // With a limit of 3, used counts of 0, 1 and 2 pass, and 3 does not.
    return _storage.GetData()->weaponsPremiumTries < ConfigProvider::config()->RentWeaponsPremiumTries;
}

Sprite* RentProvider::GetWeaponPromoIcon(const ItemObject& item) const
{
    if (IsWeaponRentProduct(item))
        return _data.adsIconTexture;
    // The inactive icon goes with a try that is left, the other one with a weapon for which
    // TryRentWeapon would open the shop.
    return HasWeaponsPremiumTries() ? _data.shopIconInactiveTexture : _data.shopIconTexture;
}

bool RentProvider::TryRentWeapon(ItemObject& item, int ammo, std::function<void()> onSuccess)
{
    auto* const weapon = dynamic_cast<WeaponObject*>(&item);
    if (!weapon)
        return false;
    const std::string placement = AdvertsPlacements::RentPlacement(NameOf(item.itemNameID));
    if (IsWeaponRentProduct(item))
    {
        if (!_advertsProvider->IsRewardedAvailable())
            return false;
        // The scene may have ended behind the advert, and this with it.
        return _advertsProvider->ShowRewarded(
            placement, [this, root = Handle<GamePlayHandler>(_root), weapon, ammo, onSuccess = std::move(onSuccess)] {
                if (!root)
                    return;
                // Called unchecked, so it must not be empty. The way through the free tries does
                // not call it.
                onSuccess();
                RentWeapon(*weapon, ammo);
            });
    }
    if (!HasWeaponsPremiumTries())
    {
        _shopProvider->ShowWeapons("item_in_world");
        return false;
    }
    // Raised before it is read, so the event below counts this try too: the first one reports 1.
    const int tries = ++_storage.GetData()->weaponsPremiumTries;
    _storage.Save();
    RentWeapon(*weapon, ammo);
    OnPremiumWeaponPickedEvent.Raise({placement, tries, int(ConfigProvider::config()->RentWeaponsPremiumTries)});
    return true;
}

float RentProvider::GetAlertPercent() const { return _data.alertPercent; }

void RentProvider::RentWeapon(WeaponObject& weapon, int ammo)
{
    _inventoryMachine->AddItemTemporary(weapon, 1);
    if (weapon.isFirstPersonItem)
        _inventoryMachine->ShowItem(weapon);
    // An ammo of 0 means no rounds at all, whatever the multiplier says.
    if (ammo > 0 && weapon.ammunitionType)
        _inventoryMachine->AddItemTemporary(*weapon.ammunitionType, GetRentAmmo(weapon, ammo));

    const float now = _root.game().clock().time();
    // A weapon that is lent already, found by its address, gets a new start and no second entry.
    // With a duration of 60, lent at 0 and again at 40, it goes back at 100.
    const auto same = std::ranges::find(_allItems, &weapon, &Rent::weapon);
    if (same != _allItems.end())
    {
        same->started = now;
        return;
    }
    _allItems.push_back({&weapon, now});
    OnCountChangedEvent.Raise(int(_allItems.size()));
    // Later rentals are picked up by the routine that already runs.
    if (_allItems.size() == 1)
        _root.StartRoutine(Watching());
}

Routine RentProvider::Watching()
{
    constexpr float Rate = 0.25f;
    while (true)
    {
        float lowest = 1;
        const float now = _root.game().clock().time();
        const std::size_t before = _allItems.size();
        // The predicate runs once for each entry, so each ended rental is taken back once.
        // TakeBack must not lead to a change of _allItems while this goes on.
        std::erase_if(_allItems, [&](const Rent& rent) {
            // With a duration of 60 and 45 gone, 0.25 is left.
            const float left = 1 - (now - rent.started) / _data.weaponDuration;
            if (left <= 0)
                TakeBack(*rent.weapon);
            else
                lowest = std::min(lowest, left);
            return left <= 0;
        });
        if (_allItems.size() != before)
            OnCountChangedEvent.Raise(int(_allItems.size()));
        // Whatever is lent from here on is watched anew.
        if (_allItems.empty())
            co_return;
        OnRemainingTimeChangedEvent.Raise(lowest);
        co_await Seconds(Rate);
    }
}

void RentProvider::TakeBack(const WeaponObject& weapon)
{
    _inventoryMachine->RemoveItemTemporary(weapon);
    if (weapon.ammunitionType)
        _inventoryMachine->RemoveItemTemporary(*weapon.ammunitionType);
}

} // namespace game
