#pragma once

#include "core/time/worker.h"
#include "shop/rent/rent_service_data.h"

#include <deque>
#include <optional>
#include <string>

namespace game
{

class AdvertsProvider;
class GameMachine;
class GamePlayHandler;
class InventoryMachine;
class InventoryMapperProvider;
class ManualSpawnerController;
class PlayerHandler;
class RentProvider;
struct SpawnManager;
class UnitSettings;

/// Offers something for rent whenever the player is wanted more than before: a weapon, or a vehicle that comes to him.
/// What he does not take in time stays for the rest of the chase.
class RentSpawnProvider
{
public:
    RentSpawnProvider(GamePlayHandler& root, RentProvider& rentProvider, const RentServiceData& data);
    void Init(GameMachine& gameMachine, InventoryMachine& inventoryMachine, ManualSpawnerController& spawner,
              const InventoryMapperProvider& mapper, const PlayerHandler& playerHandler,
              const SpawnManager& spawnManager, AdvertsProvider& advertsProvider);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    const RentServiceData& GetData() const { return _data; }
    /// For reports.
    std::string GetOfferName(const RentSpawnCollectionItem& offer) const;

    // For an advert. Without room for a vehicle the player is told so, and keeps the offer.

    /// What is offered right now.
    void AcceptOfferWidget();
    /// What he did not take in time. It also ends what is offered right now.
    void AcceptOfferList(const RentSpawnCollectionItem& offer);

    Event<RentSpawnCollectionItem> OnOfferStartEvent;
    /// Seconds for which it stays.
    Event<float> OnTimerChangedEvent;
    /// However it ended.
    Event<> OnOfferStopEvent;
    /// He did not take it in time.
    Event<RentSpawnCollectionItem> OnOfferStackEvent;
    /// Nobody is after him any more, or he is where nobody could.
    Event<> OnOffersClearEvent;
    /// He has it now, from wherever.
    Event<const ItemObject&> OnItemAddedEvent;

private:
    void OnWantedLevelUpdated(int level);
    void EndOffers();
    void OnItemAdded(const ItemObject& item);
    /// One step of the wait for an offer and of its time.
    void Check();
    void StartOffer(const RentSpawnCollectionItem& offer);
    void StopOffer();

    std::vector<RentSpawnCollection> GetCollections() const;
    /// The first that he can use.
    std::optional<RentSpawnCollectionItem> GetOfferItem(int level) const;
    bool CanUse(const ItemObject& item) const;
    /// Null for what is no vehicle.
    UnitSettings* GetVehicleUnitSettings(const ItemObject& item) const;
    bool HasVehicleInRadius(const UnitSettings& unit) const;

    void AcceptOffer(const std::string& placement, const RentSpawnCollectionItem& offer);
    void GiveOffer(const RentSpawnCollectionItem& offer);

    GamePlayHandler& _root;
    RentProvider& _rentProvider;
    const RentServiceData& _data;
    GameMachine* _gameMachine = nullptr;
    InventoryMachine* _inventoryMachine = nullptr;
    ManualSpawnerController* _spawner = nullptr;
    const InventoryMapperProvider* _mapper = nullptr;
    const PlayerHandler* _playerHandler = nullptr;
    const SpawnManager* _spawnManager = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;

    Worker _worker;
    /// Wanted levels that have no offer yet, and first the one whose offer shows.
    std::deque<int> _levelsQueue;
    std::optional<RentSpawnCollectionItem> _shownOffer;
    /// Game time at which it was shown.
    float _startTime = 0;
    /// Game time at which the first level in the queue got there; none before anybody looked.
    std::optional<float> _receivedTime;
    Subscriptions _listeners;
};

} // namespace game
