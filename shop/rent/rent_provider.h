#pragma once

#include "core/time/worker.h"
#include "shop/rent/rents.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace game
{

class AdvertsProvider;
class ConfigProvider;
class EffectsHandler;
class EventMachine;
class GamePlayHandler;
class InventoryMapperProvider;
class PlayerAttention;
class ProductItemData;
class RentServiceData;
struct RentStorage;
template <class T>
class Storage;
class UIGameHandler;
class UnitData;
class UniteShopProvider;

/// Something taken without an advert.
struct RentPremiumEvent
{
    std::string Placement;
    /// Free tries that the player has used, this one included, and all that he has.
    int CurrentEnters = 0;
    int TotalEnters = 0;
};

/// Lends vehicles and weapons for a while, for an advert or one of a few free tries.
class RentProvider
{
public:
    RentProvider(GamePlayHandler& root, const RentServiceData& data, Storage<RentStorage>& storage,
                 ConfigProvider& configProvider);
    void Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler, InventoryMachine& inventoryMachine,
              AdvertsProvider& advertsProvider, EffectsHandler& effectsHandler, EventMachine& eventMachine,
              InventoryMapperProvider& mapper, UniteShopProvider& shopProvider, UIGameHandler& uiGameHandler,
              PlayerAttention& playerAttention);

    /// Gets him into what is lent already. False when nothing comes of it.
    bool TryRentVehicle(const Handle<IEnterableVehicle>& vehicle);
    /// The same; `onSuccess` runs after an advert, before the weapon is there.
    bool TryRentWeapon(ItemObject& item, int ammo, std::function<void()> onSuccess);
    /// For an advert. The event hub tells when it is lent anew. `isSplash`: asked by the offer that comes at the end.
    void TryProlongation(const RentPtr& item, bool isSplash);
    void ShowRentCloseInterstitial(const Life& caller, std::function<void()> onComplete);
    /// Where the shop sells it. False when it does not.
    bool ShowInShop(const ItemObject& item);

    // Without an advert.

    /// The player has to get in by himself.
    void RentVehicleWithoutEnter(const Handle<IEnterableVehicle>& vehicle);
    /// `autoReplaceAmmo`: with as many magazines as the configuration wants.
    void RentWeapon(WeaponObject& weapon, int ammo, bool autoReplaceAmmo);

    // ---- What is lent

    bool IsVehicleRented(const Handle<IEnterableVehicle>& vehicle) const;
    int GetRentedCount() const { return int(_allItems.size()); }
    bool IsAllRentFinished() const { return _allItems.empty(); }
    /// What goes back soon, or null.
    const RentPtr& GetAlertItem() const { return _lastAlertItem; }

    // Lent for an advert, not for one of the free tries.

    bool IsVehicleRentProduct(const ItemObject& item) const;
    bool IsWeaponRentProduct(const ItemObject& item) const;
    Sprite* GetVehiclePromoIcon(const ItemObject& item) const;
    Sprite* GetWeaponPromoIcon(const ItemObject& item) const;

    /// Share of the time at which the player is warned.
    float GetAlertPercent() const;

    /// With how many things are lent.
    Event<int> OnCountChangedEvent;
    /// The share that is left of what goes back next.
    Event<float> OnRemainingTimeChangedEvent;
    Event<RentPtr> OnAlertItemChangedEvent;
    /// The time is over, and the player has nothing else to do: with the next look it goes back, unless it is lent anew.
    /// With the product that sells it, or null.
    Event<RentPtr, ProductItemData*> OnOfferItemEvent;
    Event<RentPremiumEvent> OnPremiumVehicleEnterEvent;
    Event<RentPremiumEvent> OnPremiumWeaponPickedEvent;
    Event<> OnRentConfigUpdated;

private:
    /// On which things of a kind are lent.
    struct Terms
    {
        const ItemObject& item;
        bool isForAdvert;
        int RentStorage::* tries;
        int mostTries;
        Event<RentPremiumEvent>& onPremium;
    };
    /// `onReward` runs after an advert, before `rent`.
    bool TryRent(const Terms& terms, const std::string& name, std::function<void()> onReward,
                 std::function<void()> rent);
    Sprite* GetPromoIcon(bool isForAdvert, bool hasTries) const;
    bool HasVehiclesPremiumTries() const;
    bool HasWeaponsPremiumTries() const;

    void LendVehicle(const Handle<IEnterableVehicle>& vehicle, const UnitData& unit, bool enters);
    void Prolongation(const RentPtr& item);
    void Start(RentBase& rent);
    void Add(const RentPtr& rent);
    /// The rent runs from now on.
    void Watch(const RentPtr& rent);
    void SetAlertItem(const RentPtr& rent);
    /// A window would not meet him in the middle of something.
    bool CanAsk();
    /// One step of the watch over what is lent.
    void TryFinishRentedItems();
    void Tell(const Phrase& text, const RentBase& rent) const;
    void PlayEffect(EffectName effect) const;

    GamePlayHandler& _root;
    const RentServiceData& _data;
    Storage<RentStorage>& _storage;
    PlayerMachine* _playerMachine = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    InventoryMachine* _inventoryMachine = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;
    EffectsHandler* _effects = nullptr;
    EventMachine* _events = nullptr;
    InventoryMapperProvider* _mapper = nullptr;
    UniteShopProvider* _shopProvider = nullptr;
    UIGameHandler* _uiGameHandler = nullptr;
    PlayerAttention* _attention = nullptr;
    /// In the order in which they began.
    std::vector<RentPtr> _allItems;
    RentPtr _lastAlertItem;
    /// When his vehicle was last seen moving.
    float _lastDrive = 0;
    Worker _worker;
    Subscription _configuration;
};

} // namespace game
