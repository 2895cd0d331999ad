#include "shop/rent/rent_provider.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/texts/strings.h"
#include "flow/damage/effects_handler.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/machines/player_machine.h"
#include "flow/ui_game_handler.h"
#include "platform/game.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/rent/rent_service_data.h"
#include "shop/screen/unite_shop_provider.h"
#include "vehicles/vehicle.h"
#include "world/units/unit_data.h"
#include "world/units/unit_settings.h"

#include <algorithm>

namespace game
{

namespace
{

/// Shots that count as one magazine of a weapon that holds a single one.
constexpr int RentAmmoForSingleMagazineWeapon = 10;

int GetRentAmmo(const WeaponObject& weapon, int ammo)
{
    const int magazines = int(ConfigProvider::config()->AmmoMultiplier);
    if (magazines == 0)
        return ammo;
    return magazines * (weapon.maxMagazineSize == 1 ? RentAmmoForSingleMagazineWeapon : weapon.maxMagazineSize);
}

bool IsRentProduct(const ItemObject& item)
{
    return std::ranges::count(ConfigProvider::config()->PremiumConfig->rentItems, item.id) > 0;
}

} // namespace

RentProvider::RentProvider(GamePlayHandler& root, const RentServiceData& data, Storage<RentStorage>& storage,
                           ConfigProvider& configProvider)
    : _root(root), _data(data), _storage(storage), _worker(root, *data.worker),
      _configuration(configProvider.OnConfigUpdatedEvent.Subscribe([this] { OnRentConfigUpdated.Raise(); }))
{
}

void RentProvider::Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler, InventoryMachine& inventoryMachine,
                        AdvertsProvider& advertsProvider, EffectsHandler& effectsHandler, EventMachine& eventMachine,
                        InventoryMapperProvider& mapper, UniteShopProvider& shopProvider, UIGameHandler& uiGameHandler)
{
    _playerMachine = &playerMachine;
    _playerHandler = &playerHandler;
    _inventoryMachine = &inventoryMachine;
    _advertsProvider = &advertsProvider;
    _effects = &effectsHandler;
    _events = &eventMachine;
    _mapper = &mapper;
    _shopProvider = &shopProvider;
    _uiGameHandler = &uiGameHandler;
    _worker.SetProcessCallback([this] {
        if (_playerMachine->explorationState().isActive() && !_playerHandler->IsPaused() && !_uiGameHandler->IsFaded())
            TryFinishRentedItems();
        return Routine();
    });
}

// ---- For an advert or a free try

bool RentProvider::IsVehicleRentProduct(const ItemObject& item) const
{
    return !ConfigProvider::config()->RentVehiclesPremiumActive || IsRentProduct(item);
}

bool RentProvider::IsWeaponRentProduct(const ItemObject& item) const
{
    return !ConfigProvider::config()->RentWeaponsPremiumActive || IsRentProduct(item);
}

bool RentProvider::HasVehiclesPremiumTries() const
{
    return _storage.GetData()->vehiclesPremiumTries < ConfigProvider::config()->RentVehiclesPremiumTries;
}

bool RentProvider::HasWeaponsPremiumTries() const
{
    return _storage.GetData()->weaponsPremiumTries < ConfigProvider::config()->RentWeaponsPremiumTries;
}

Sprite* RentProvider::GetPromoIcon(bool isForAdvert, bool hasTries) const
{
    if (isForAdvert)
        return _data.adsIconTexture;
    return hasTries ? _data.shopIconInactiveTexture : _data.shopIconTexture;
}

Sprite* RentProvider::GetVehiclePromoIcon(const ItemObject& item) const
{
    return GetPromoIcon(IsVehicleRentProduct(item), HasVehiclesPremiumTries());
}

Sprite* RentProvider::GetWeaponPromoIcon(const ItemObject& item) const
{
    return GetPromoIcon(IsWeaponRentProduct(item), HasWeaponsPremiumTries());
}

bool RentProvider::TryRent(const Terms& terms, const std::string& name, std::function<void()> onReward,
                           std::function<void()> rent)
{
    const std::string placement = AdvertsPlacements::RentPlacement(name);
    if (terms.isForAdvert)
    {
        return _advertsProvider->IsRewardedAvailable() &&
               _advertsProvider->ShowRewarded(_root.life(), placement,
                                              [onReward = std::move(onReward), rent = std::move(rent)] {
                                                  onReward();
                                                  rent();
                                              });
    }
    int& tries = (*_storage.GetData()).*terms.tries;
    if (tries >= terms.mostTries)
    {
        _shopProvider->Show("item_in_world");
        return false;
    }
    const int used = ++tries;
    _storage.Save();
    rent();
    terms.onPremium.Raise({placement, used, terms.mostTries});
    return true;
}

// ---- Vehicles

bool RentProvider::IsVehicleRented(const Handle<IEnterableVehicle>& vehicle) const
{
    return std::ranges::any_of(_allItems, [&](const auto& rent) {
        const auto* const rented = dynamic_cast<const RentVehicle*>(rent.get());
        return rented && rented->GetVehicle() == vehicle;
    });
}

bool RentProvider::TryRentVehicle(const Handle<IEnterableVehicle>& vehicle)
{
    if (IsVehicleRented(vehicle))
    {
        _playerMachine->TryEnterVehicle(vehicle);
        return true;
    }
    const Handle<UnitData> unit = vehicle->GetVehicleGo().Find<UnitData>();
    ItemObject* const item = unit ? _mapper->GetItemObjectByUnitSettings(*unit->settings) : nullptr;
    if (!item)
        return false;
    const Terms terms{IsVehicleRentProduct(*item), &RentStorage::vehiclesPremiumTries,
                      int(ConfigProvider::config()->RentVehiclesPremiumTries), OnPremiumVehicleEnterEvent};
    return TryRent(
        terms, unit->settings->assetName(), [] {},
        [this, vehicle, item] {
            if (vehicle)
                Add(std::make_unique<RentVehicle>(*item, _data.vehicleDuration, vehicle, *_playerHandler,
                                                  *_playerMachine));
        });
}

// ---- Weapons

bool RentProvider::TryRentWeapon(ItemObject& item, int ammo, std::function<void()> onSuccess)
{
    auto* const weapon = dynamic_cast<WeaponObject*>(&item);
    if (!weapon)
        return false;
    const Terms terms{IsWeaponRentProduct(item), &RentStorage::weaponsPremiumTries,
                      int(ConfigProvider::config()->RentWeaponsPremiumTries), OnPremiumWeaponPickedEvent};
    return TryRent(terms, NameOf(item.itemNameID), std::move(onSuccess),
                   [this, weapon, ammo] { RentWeapon(*weapon, ammo); });
}

void RentProvider::RentWeapon(WeaponObject& weapon, int ammo)
{
    std::vector<RentInventoryItems::RentedInventory> items{{&weapon, 1}};
    if (ammo > 0 && weapon.ammunitionType)
        items.push_back({weapon.ammunitionType, GetRentAmmo(weapon, ammo)});
    auto rent =
        std::make_unique<RentInventoryItems>(weapon, _data.weaponDuration, *_inventoryMachine, std::move(items));
    const auto same = std::ranges::find(_allItems, &weapon, [](const auto& other) { return &other->GetItemObject(); });
    if (same == _allItems.end())
        return Add(std::move(rent));
    // Two rents of one weapon would both end with the first.
    Start(*rent);
    *same = std::move(rent);
}

// ---- What is lent

void RentProvider::Start(RentBase& rent)
{
    rent.Start(_root.game().clock().time());
    PlayEffect(EffectName::SoundPowerUp);
}

void RentProvider::Add(std::unique_ptr<RentBase> rent)
{
    Start(*rent);
    if (!ConfigProvider::config()->ShowReceiveItemScreen)
        Tell(Strings::GetRentStarted(_root.game(), rent->GetItemObject().itemNameID), *rent);
    _allItems.push_back(std::move(rent));
    _worker.Start();
    OnCountChangedEvent.Raise(int(_allItems.size()));
}

void RentProvider::TryFinishRentedItems()
{
    const float now = _root.game().clock().time();
    const std::size_t before = _allItems.size();
    float lowest = 1;
    std::erase_if(_allItems, [&](const auto& rent) {
        if (!rent->IsFinishedByTime(now))
        {
            lowest = std::min(lowest, rent->GetRemainingPercent(now));
            return false;
        }
        rent->Finish();
        Tell(Strings::GetRentFinished(_root.game(), rent->GetItemObject().itemNameID), *rent);
        return true;
    });
    if (_allItems.size() != before)
    {
        PlayEffect(EffectName::SoundZap);
        OnCountChangedEvent.Raise(int(_allItems.size()));
    }
    OnRemainingTimeChangedEvent.Raise(lowest);
    if (_allItems.empty())
        _worker.Stop();
}

void RentProvider::Tell(const std::string& text, const RentBase& rent) const
{
    if (const Sprite* const icon = rent.GetItemObject().itemIcon)
        _events->FireQuickMessageWithIcon(text, icon);
    else
        _events->FireQuickMessage(text);
}

void RentProvider::PlayEffect(EffectName effect) const
{
    _effects->PlayEffect(effect, _playerHandler->GetPosition(), {});
}

float RentProvider::GetAlertPercent() const { return _data.alertPercent; }

} // namespace game
