/*
 * Lends vehicles and weapons, watches their time and takes them back. A request goes through
 * TryRent, which chooses between an advert, a free try and the shop; a granted one becomes a rent
 * in _allItems. While that list has entries, the worker calls TryFinishRentedItems, which offers a
 * prolongation, ends what is due and tells listeners about the count, the time left and the item
 * to warn about. Init has to run before anything is lent, as it supplies the machines used here
 * and the worker's callback.
 */
#include "shop/rent/rent_provider.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/texts/strings.h"
#include "flow/damage/effects_handler.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_attention.h"
#include "flow/player_handler.h"
#include "flow/ui_game_handler.h"
#include "platform/game.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/records.h"
#include "shop/rent/rent_service_data.h"
#include "shop/screen/unite_shop_provider.h"
#include "world/units/spawn_manager.h"
#include "world/units/unit_data.h"
#include "world/units/unit_settings.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game
{

namespace
{

/// Shots that count as one magazine of a weapon that holds a single one.
constexpr int RentAmmoForSingleMagazineWeapon = 10;

// The multiplier is cut to a whole number: 2.9 gives 2 magazines, 0.5 gives 0 and leaves `ammo` as
// it was. With 3 magazines, a weapon that holds 30 gets 90 shots, and one that holds a single shot
// gets 3 * 10 = 30.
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

// The subscription captures `this`. It is kept in the last member, which is the first to be
// destroyed.
RentProvider::RentProvider(GamePlayHandler& root, const RentServiceData& data, Storage<RentStorage>& storage,
                           ConfigProvider& configProvider)
    : _root(root), _data(data), _storage(storage), _worker(root, *data.worker),
      _configuration(configProvider.OnConfigUpdatedEvent.Subscribe([this] { OnRentConfigUpdated.Raise(); }))
{
}

void RentProvider::Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler, InventoryMachine& inventoryMachine,
                        AdvertsProvider& advertsProvider, EffectsHandler& effectsHandler, EventMachine& eventMachine,
                        InventoryMapperProvider& mapper, UniteShopProvider& shopProvider, UIGameHandler& uiGameHandler,
                        PlayerAttention& playerAttention)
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
    _attention = &playerAttention;
    // Outside exploration, in a pause or behind a fade no step is taken, so nothing ends and no
    // question comes up there. What falls due meanwhile is dealt with by the first step
    // afterwards.
    _worker.SetProcessCallback([this] {
        if (_playerMachine->explorationState().isActive() && !_playerHandler->IsPaused() && !_uiGameHandler->IsFaded())
            TryFinishRentedItems();
    });
}

// ---- For an advert or a free try

bool RentProvider::IsVehicleRentProduct(const ItemObject& item) const
{
    // With the premium mode off everything goes for an advert. With it on only the listed items
    // do, and the others cost a free try.
    return !ConfigProvider::config()->RentVehiclesPremiumActive || IsRentProduct(item);
}

bool RentProvider::IsWeaponRentProduct(const ItemObject& item) const
{
    return !ConfigProvider::config()->RentWeaponsPremiumActive || IsRentProduct(item);
}

bool RentProvider::HasVehiclesPremiumTries() const
{
    // Counts used tries against the limit, as TryRent does: with a limit of 3, two used leave one,
    // and three used leave none.
    return _storage.GetData()->vehiclesPremiumTries < ConfigProvider::config()->RentVehiclesPremiumTries;
}

bool RentProvider::HasWeaponsPremiumTries() const
{
    return _storage.GetData()->weaponsPremiumTries < ConfigProvider::config()->RentWeaponsPremiumTries;
}

// Shows beforehand which way TryRent would go: advert, free try or shop.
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

// `rent` does the lending itself. On the advert path it is kept for the callback, so what it
// captures has to stay usable until then; on the free path it runs at once.
bool RentProvider::TryRent(const Terms& terms, const std::string& name, std::function<void()> onReward,
                           std::function<void()> rent)
{
    const std::string placement = AdvertsPlacements::RentPlacement(name);
    if (terms.isForAdvert)
    {
        // True here means that the advert was taken on, not that the item is lent yet. No free try
        // is spent on this path.
        return _advertsProvider->IsRewardedAvailable() &&
               _advertsProvider->ShowRewarded(_root.life(), placement,
                                              [onReward = std::move(onReward), rent = std::move(rent)] {
                                                  onReward();
                                                  rent();
                                              });
    }
    // A reference into the stored record, picked by the member pointer, so one method serves both
    // vehicles and weapons.
    int& tries = (*_storage.GetData()).*terms.tries;
    // Without tries left the result says whether the shop could show the item; nothing is lent.
    if (tries >= terms.mostTries)
        return ShowInShop(terms.item);
    // With a limit of 3 and 2 used, this makes 3 and still lends; the next request finds 3 >= 3
    // and goes to the shop. The count is saved before the item is handed out.
    const int used = ++tries;
    _storage.Save();
    rent();
    terms.onPremium.Raise({placement, used, terms.mostTries});
    return true;
}

bool RentProvider::ShowInShop(const ItemObject& item)
{
    ProductItemData* const product = _mapper->GetProductItemDataByItemObject(item);
    if (product)
        _shopProvider->Show(*product, "item_in_world");
    return product != nullptr;
}

// ---- Vehicles

bool RentProvider::IsVehicleRented(const Handle<IEnterableVehicle>& vehicle) const
{
    // Rents of inventory items fail the cast and are passed over.
    return std::ranges::any_of(_allItems, [&](const auto& rent) {
        const auto* const rented = dynamic_cast<const RentVehicle*>(rent.get());
        return rented && rented->GetVehicle() == vehicle;
    });
}

bool RentProvider::TryRentVehicle(const Handle<IEnterableVehicle>& vehicle)
{
    // What is lent already costs neither an advert nor a try.
    if (IsVehicleRented(vehicle))
    {
        _playerMachine->TryEnterVehicle(vehicle);
        return true;
    }
    const Handle<UnitData> unit = vehicle->GetVehicleGo().Find<UnitData>();
    ItemObject* const item = unit ? _mapper->GetItemObjectByUnitSettings(*unit->settings) : nullptr;
    if (!item)
        return false;
    const Terms terms{*item, IsVehicleRentProduct(*item), &RentStorage::vehiclesPremiumTries,
                      int(ConfigProvider::config()->RentVehiclesPremiumTries), OnPremiumVehicleEnterEvent};
    // The reward callback is an empty lambda rather than an empty std::function, because TryRent
    // calls it unchecked and an empty function would throw.
    return TryRent(
        terms, unit->settings->assetName(), [] {},
        [this, vehicle, unit] {
            // Checked again, because an advert may have run since the request and the vehicle may
            // be gone by now.
            if (vehicle && unit)
                LendVehicle(vehicle, *unit, true);
        });
}

void RentProvider::RentVehicleWithoutEnter(const Handle<IEnterableVehicle>& vehicle)
{
    if (const Handle<UnitData> unit = vehicle->GetVehicleGo().Find<UnitData>())
        LendVehicle(vehicle, *unit, false);
}

void RentProvider::LendVehicle(const Handle<IEnterableVehicle>& vehicle, const UnitData& unit, bool enters)
{
    // A unit that maps to no item is not lent, and the caller is not told.
    if (ItemObject* const item = _mapper->GetItemObjectByUnitSettings(*unit.settings))
        Add(std::make_shared<RentVehicle>(*item, unit.settings->assetName(), _data.vehicleDuration, vehicle,
                                          _root.spawnManager().Car.GetInstanceById(unit.object().id()), enters,
                                          *_inventoryMachine, *_playerHandler, *_playerMachine));
}

// ---- Weapons

bool RentProvider::TryRentWeapon(ItemObject& item, int ammo, std::function<void()> onSuccess)
{
    // Anything but a weapon is refused before an advert is shown or a try is spent.
    auto* const weapon = dynamic_cast<WeaponObject*>(&item);
    if (!weapon)
        return false;
    const Terms terms{item, IsWeaponRentProduct(item), &RentStorage::weaponsPremiumTries,
                      int(ConfigProvider::config()->RentWeaponsPremiumTries), OnPremiumWeaponPickedEvent};
    return TryRent(terms, NameOf(item.itemNameID), std::move(onSuccess),
                   [this, weapon, ammo] { RentWeapon(*weapon, ammo, true); });
}

void RentProvider::RentWeapon(WeaponObject& weapon, int ammo, bool autoReplaceAmmo)
{
    // The weapon comes first, then its ammunition as a second entry. With no ammo asked for, or no
    // ammunition type, the weapon is lent alone.
    std::vector<RentInventoryItems::RentedInventory> items{{&weapon, 1}};
    if (ammo > 0 && weapon.ammunitionType)
        items.push_back({weapon.ammunitionType, autoReplaceAmmo ? GetRentAmmo(weapon, ammo) : ammo});
    const RentPtr rent = std::make_shared<RentInventoryItems>(weapon, NameOf(weapon.itemNameID), _data.weaponDuration,
                                                              *_inventoryMachine, std::move(items));
    // Looked up by the address of the item object, so the same weapon picked up again renews its
    // rent instead of adding another.
    const auto same =
        std::ranges::find(_allItems, &weapon, [](const RentPtr& other) { return &other->GetItemObject(); });
    if (same == _allItems.end())
        return Add(rent);
    // Two rents of one weapon would both end with the first.
    if (_lastAlertItem == *same)
        SetAlertItem({});
    *same = rent;
    // Only started, not watched: the new rent has taken the old one's place, so the count is the
    // same, and the worker already runs because the list was not empty.
    Start(*rent);
}

// ---- Longer

void RentProvider::TryProlongation(const RentPtr& item, bool isSplash)
{
    const std::string placement = AdvertsPlacements::RentProlongationPlacement(item->GetName(), isSplash);
    // The callback holds a share of the rent, so the rent outlives its removal from the list while
    // the advert runs. The event comes after the prolongation, because the offer screen then asks
    // the rent whether it is still offered.
    _advertsProvider->ShowRewarded(_root.life(), placement, [this, item] {
        Prolongation(item);
        _events->FireRentOfferExtended(item->GetName());
    });
}

void RentProvider::Prolongation(const RentPtr& item)
{
    item->Prolongation(_root.game().clock().time());
    PlayEffect(EffectName::SoundPowerUp);
    // It may have gone back while the advert ran.
    if (std::ranges::find(_allItems, item) == _allItems.end())
        Watch(item);
}

void RentProvider::ShowRentCloseInterstitial(const Life& caller, std::function<void()> onComplete)
{
    _advertsProvider->ShowInterstitial(caller, "rent_offer_close", std::move(onComplete), InterStyle::Gift);
}

// ---- What is lent

void RentProvider::Start(RentBase& rent)
{
    rent.Start(_root.game().clock().time());
    PlayEffect(EffectName::SoundPowerUp);
}

void RentProvider::Add(const RentPtr& rent)
{
    // Started first, so the rent has its start time before listeners hear of it or the worker
    // looks at it.
    Start(*rent);
    Watch(rent);
}

void RentProvider::Watch(const RentPtr& rent)
{
    // In the list before the event is raised, so the count includes it.
    _allItems.push_back(rent);
    _worker.Start();
    // The short message stands in for the receive screen when the configuration turns that off.
    if (!ConfigProvider::config()->ShowReceiveItemScreen)
        Tell(Strings::GetRentStarted(_root.game(), rent->GetTitle()), *rent);
    OnCountChangedEvent.Raise(GetRentedCount());
}

bool RentProvider::CanAsk()
{
    constexpr float Standing = 1;
    /// At the wheel he stands for so long, not just at a corner (s).
    constexpr float Stop = 3;
    const float now = _root.game().clock().time();
    if (const Handle<IEnterableVehicle>& vehicle = _playerHandler->GetCurrentVehicle())
    {
        const IVehicle& body = *vehicle->GetVehicle();
        // The absolute value makes driving backwards count as moving too: a speed of -2 is above
        // the limit of 1. A vehicle in the air counts as moving at whatever speed.
        if (!body.IsGrounded() || std::fabs(body.GetSpeed()) > Standing)
            _lastDrive = now;
        // If it last moved at 40 s, the answer is no at 42.5 s, while from 43 s on only his
        // attention decides. On foot this wait does not apply.
        if (now - _lastDrive < Stop)
            return false;
    }
    return !_attention->IsEngaged();
}

// Goes through the rents in the order of the list and asks at most one question a step. A rent
// that is due either becomes a question, waits until it can be one, or is ended through TryFinish.
// The rest of the step removes what has ended and brings the listeners up to date.
void RentProvider::TryFinishRentedItems()
{
    const float now = _root.game().clock().time();
    // The question at its end is part of what he has asked for: whatever comes unasked keeps away from it.
    _attention->Take();
    RentPtr next;
    // Stays infinite when no unfinished rent is found; the lines after the loop rely on that.
    float lowest = std::numeric_limits<float>::infinity();
    const bool canAsk = CanAsk();
    // Listeners may lend and prolong meanwhile.
    const std::vector<RentPtr> all = _allItems;
    // The copy also keeps ended rents alive, so that they can still be named after they leave the
    // list.
    for (const RentPtr& rent : all)
    {
        // What he has bought meanwhile just stays with him, and what he has left behind just goes.
        const bool isQuestion = rent->IsFinishedByTime(now) && !rent->IsOffered() && !rent->IsLost() &&
                                rent->IsWithin(_data.spawnSearchRadius) &&
                                !_inventoryMachine->HasPersistentItem(rent->GetItemObject());
        if (isQuestion && canAsk)
        {
            // Marked before the event: if nothing renews the rent, the next step no longer sees a
            // question in it and lets TryFinish end it.
            rent->SetOffered();
            // Leaves the step here. Rents that ended earlier in this loop stay in the list, and
            // the next step removes and announces them.
            return OnOfferItemEvent.Raise(rent, _mapper->GetProductItemDataByItemObject(rent->GetItemObject()));
        }
        // Until he can be asked he keeps it.
        if (!isQuestion)
            rent->TryFinish(now);
        // A rent that is held back for its question is not finished, so it still takes part in the
        // search for the lowest share.
        if (const float share = rent->GetRemainingPercent(now); !rent->IsFinished() && share < lowest)
        {
            lowest = share;
            next = rent;
        }
    }
    // Works on the live list, not on the copy: what listeners have added during the loop stays and
    // gets its first look in the next step.
    const std::size_t ended = std::erase_if(_allItems, [](const RentPtr& rent) { return rent->IsFinished(); });
    // Told only after the removal, so whoever reacts to the message and asks for the count gets
    // the new one.
    for (const RentPtr& rent : all)
    {
        if (rent->IsFinished())
            Tell(Strings::GetRentFinished(_root.game(), rent->GetTitle()), *rent);
    }
    if (ended > 0)
    {
        PlayEffect(EffectName::SoundZap);
        OnCountChangedEvent.Raise(GetRentedCount());
    }
    // With an alert share of 0.2, a rent with 0.15 left and close enough becomes the alert item,
    // and one with 0.3 left clears it. An infinite `lowest` fails the first test, which keeps the
    // null `next` from being used.
    SetAlertItem(lowest <= GetAlertPercent() && next->IsWithin(_data.spawnSearchRadius) ? next : RentPtr());
    // With nothing left the infinity is clamped to 1, so listeners see a full share.
    OnRemainingTimeChangedEvent.Raise(Clamp01(lowest));
    // Watch starts the worker again with the next rent.
    if (_allItems.empty())
        _worker.Stop();
}

void RentProvider::SetAlertItem(const RentPtr& rent)
{
    // Called with each full step, but listeners hear only of a change. The member is already
    // replaced when they are told, so GetAlertItem agrees with the event.
    if (std::exchange(_lastAlertItem, rent) != rent)
        OnAlertItemChangedEvent.Raise(rent);
}

void RentProvider::Tell(const Phrase& text, const RentBase& rent) const
{
    if (const Sprite* const icon = rent.GetIcon())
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
