#include "shop/rent/rent_spawn_provider.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/rent/rent_provider.h"
#include "shop/rent/rent_remote_config.h"
#include "world/streets/manual_spawner_controller.h"
#include "world/units/spawn_manager.h"
#include "world/units/unit_settings.h"

namespace game
{

RentSpawnProvider::RentSpawnProvider(GamePlayHandler& root, RentProvider& rentProvider, const RentServiceData& data)
    : _root(root), _rentProvider(rentProvider), _data(data), _worker(root, *data.worker)
{
}

void RentSpawnProvider::Init(GameMachine& gameMachine, InventoryMachine& inventoryMachine,
                             ManualSpawnerController& spawner, const InventoryMapperProvider& mapper,
                             const PlayerHandler& playerHandler, const SpawnManager& spawnManager,
                             AdvertsProvider& advertsProvider)
{
    _gameMachine = &gameMachine;
    _inventoryMachine = &inventoryMachine;
    _spawner = &spawner;
    _mapper = &mapper;
    _playerHandler = &playerHandler;
    _spawnManager = &spawnManager;
    _advertsProvider = &advertsProvider;
    _worker.SetProcessCallback([this] { Check(); });
}

void RentSpawnProvider::AddListeners()
{
    WantedState& wanted = _gameMachine->wantedState();
    _listeners.Add(wanted.OnLevelUpdated, this, &RentSpawnProvider::OnWantedLevelUpdated);
    _listeners.Add(wanted.OnExitStateEvent, this, &RentSpawnProvider::EndOffers);
    // In the arena nothing is of use to him. He may come back as hunted as he went.
    CollectorState& run = _root.jobs().miniGameMachine().collectorState();
    _listeners.Add(run.OnEnterStateEvent, this, &RentSpawnProvider::EndOffers);
    _listeners.Add(run.OnExitStateEvent.Subscribe([this, &wanted] { OnWantedLevelUpdated(wanted.level()); }));
    for (Event<InventorySlotPtr>* const event :
         {&_inventoryMachine->state().OnCreatedEvent, &_inventoryMachine->state().OnLoadedEvent})
        _listeners.Add(event->Subscribe([this](const InventorySlotPtr& slot) { OnItemAdded(slot->item()); }));
}

// ---- When

void RentSpawnProvider::OnWantedLevelUpdated(int level)
{
    if (level <= 0)
        return;
    _levelsQueue.push_back(level);
    _worker.Start();
}

void RentSpawnProvider::EndOffers()
{
    _worker.Stop();
    _levelsQueue.clear();
    StopOffer();
    OnOffersClearEvent.Raise();
}

void RentSpawnProvider::OnItemAdded(const ItemObject& item)
{
    if (_shownOffer && _shownOffer->item == &item)
        StopOffer();
    OnItemAddedEvent.Raise(item);
}

void RentSpawnProvider::Check()
{
    const RentRemoteConfig& times = *ConfigProvider::config()->RentConfig;
    const float now = _root.game().clock().time();
    if (_shownOffer)
    {
        const float left = std::max(0.0f, times.spawnOfferDuration - (now - _startTime));
        OnTimerChangedEvent.Raise(left);
        if (left > 0)
            return;
        OnOfferStackEvent.Raise(*_shownOffer);
        return StopOffer();
    }
    if (_levelsQueue.empty())
        return _worker.Stop();
    const std::optional<RentSpawnCollectionItem> offer = GetOfferItem(_levelsQueue.front());
    if (!offer)
        return StopOffer();
    if (!_receivedTime)
        _receivedTime = now;
    else if (now > *_receivedTime + times.spawnOfferDelay)
        StartOffer(*offer);
}

void RentSpawnProvider::StartOffer(const RentSpawnCollectionItem& offer)
{
    _shownOffer = offer;
    _startTime = _root.game().clock().time();
    OnTimerChangedEvent.Raise(ConfigProvider::config()->RentConfig->spawnOfferDuration);
    OnOfferStartEvent.Raise(offer);
}

void RentSpawnProvider::StopOffer()
{
    if (!_levelsQueue.empty())
        _levelsQueue.pop_front();
    _shownOffer.reset();
    _receivedTime.reset();
    OnOfferStopEvent.Raise();
}

// ---- What

std::vector<RentSpawnCollection> RentSpawnProvider::GetCollections() const
{
    std::vector<RentSpawnCollection> collections;
    for (const RentSpawnRemoteCollection& remote : ConfigProvider::config()->RentConfig->spawnCollections)
    {
        RentSpawnCollection& collection = collections.emplace_back();
        collection.level = remote.level;
        for (const RentSpawnRemoteCollectionItem& entry : remote.items)
        {
            ItemObject* const item = _inventoryMachine->settings().GetById(entry.id);
            if (!item)
                return _data.spawnCollections;
            collection.items.push_back({item, entry.count});
        }
    }
    return collections.empty() ? _data.spawnCollections : collections;
}

std::optional<RentSpawnCollectionItem> RentSpawnProvider::GetOfferItem(int level) const
{
    const std::vector<RentSpawnCollection> collections = GetCollections();
    const auto collection = std::ranges::find(collections, level, &RentSpawnCollection::level);
    if (collection == collections.end())
        return std::nullopt;
    const auto offer = std::ranges::find_if(
        collection->items, [this](const RentSpawnCollectionItem& entry) { return CanUse(*entry.item); });
    return offer == collection->items.end() ? std::nullopt : std::optional(*offer);
}

bool RentSpawnProvider::CanUse(const ItemObject& item) const
{
    if (_inventoryMachine->HasAnyItem(item))
        return false;
    if (dynamic_cast<const WeaponObject*>(&item))
        return true;
    const UnitSettings* const unit = GetVehicleUnitSettings(item);
    return unit && !HasVehicleInRadius(*unit) && _spawner->CanSpawnVehicle();
}

UnitSettings* RentSpawnProvider::GetVehicleUnitSettings(const ItemObject& item) const
{
    return _mapper->GetUnitSettingsByItemObject(item);
}

bool RentSpawnProvider::HasVehicleInRadius(const UnitSettings& unit) const
{
    const Vector3 place = _playerHandler->GetPosition();
    return std::ranges::any_of(_spawnManager->Car.All(), [&](const std::unique_ptr<CarUnit>& car) {
        return car->isSpawned() && car->Template() == &unit &&
               Distance(car->position(), place) <= _data.spawnSearchRadius;
    });
}

// ---- Taking it

std::string RentSpawnProvider::GetOfferName(const RentSpawnCollectionItem& offer) const
{
    const UnitSettings* const unit = GetVehicleUnitSettings(*offer.item);
    return unit ? unit->assetName() : offer.item->assetName();
}

void RentSpawnProvider::AcceptOfferWidget()
{
    if (_shownOffer)
        AcceptOffer(AdvertsPlacements::SpawnWidgetPlacement(GetOfferName(*_shownOffer)), *_shownOffer);
}

void RentSpawnProvider::AcceptOfferList(const RentSpawnCollectionItem& offer)
{
    AcceptOffer(AdvertsPlacements::SpawnListPlacement(GetOfferName(offer)), offer);
}

void RentSpawnProvider::AcceptOffer(const std::string& placement, const RentSpawnCollectionItem& offer)
{
    if (GetVehicleUnitSettings(*offer.item) && !_spawner->CanSpawnVehicle())
        return _spawner->TellNoRoom();
    _advertsProvider->ShowRewarded(_root.life(), placement, [this, offer] { GiveOffer(offer); });
}

void RentSpawnProvider::GiveOffer(const RentSpawnCollectionItem& offer)
{
    UnitSettings* const unit = GetVehicleUnitSettings(*offer.item);
    CarUnit* const car = unit ? _spawner->TrySpawnVehicle(*unit) : nullptr;
    if (unit && !car)
        return;
    StopOffer();
    if (car)
    {
        _rentProvider.RentVehicleWithoutEnter(car->enterableVehicle());
        // A vehicle does not come into the inventory.
        OnItemAdded(*offer.item);
    }
    else if (auto* const weapon = dynamic_cast<WeaponObject*>(offer.item))
        _rentProvider.RentWeapon(*weapon, offer.count, false);
}

} // namespace game
