#pragma once

#include "core/names.h"
#include "core/saving/storage.h"
#include "player/records.h"

namespace game
{

struct InventoryData;
class InventoryMachine;
class InventoryMapperProvider;
class SkinConfiguration;
class SkinObject;
class SkinProvider;
struct SkinStorage;

/// How a count has changed.
struct PlayerCounterEvent
{
    int Previous = 0;
    int Current = 0;
};

/// The player's profile: what is kept of him beside his belongings.
class PlayerProvider
{
public:
    PlayerProvider(InventoryMachine& inventoryMachine, const InventoryMapperProvider& mapperProvider,
                   SkinProvider& skinProvider, Storage<PlayerData>& playerStorage, Storage<SkinStorage>& skinStorage,
                   Storage<InventoryData>& inventoryStorage)
        : _inventoryMachine(inventoryMachine), _mapperProvider(mapperProvider), _skinProvider(skinProvider),
          _playerStorage(playerStorage), _skinStorage(skinStorage), _inventoryStorage(inventoryStorage)
    {
    }

    /// After the saved state was loaded: gives a new player his first outfit, and everybody the items of his clothes.
    void Initialize();
    /// Outfit, clothes and belongings.
    void Save();

    SkinProvider& GetSkinService() const { return _skinProvider; }

    int GetHealth() const { return _playerStorage.GetData()->GetHealth(); }
    /// Written with the next save.
    void SetHealth(int health) { _playerStorage.GetData()->SetHealth(health); }

    /// In a job. Written with the next save.
    PlayerStats& GetStats(const std::string& job) const { return _playerStorage.GetData()->GetStats(job); }

    // ---- What he has done. Written at once.

    int GetKillsCount() const { return _playerStorage.GetData()->GetKillsCount(); }
    void AddKills(int count);
    void AddStunts(int count);

    OwnedEvent<PlayerProvider, PlayerCounterEvent> OnKillsCountChangedEvent;
    OwnedEvent<PlayerProvider, PlayerCounterEvent> OnStuntsCountChangedEvent;
    /// The most in one run.
    OwnedEvent<PlayerProvider, PlayerCounterEvent> OnKillsSessionRecordChangedEvent;
    OwnedEvent<PlayerProvider, PlayerCounterEvent> OnStuntsSessionRecordChangedEvent;

    // ---- What he wears, by the ids of the elements. Written with the next save.

    std::vector<std::string> GetSkin() const { return _playerStorage.GetData()->GetSkin(); }
    void SetSkin(std::vector<std::string> skin) { _playerStorage.GetData()->SetSkin(std::move(skin)); }
    bool IsEquipped(const std::string& id) const;
    /// Makes the element his, with its item, without putting it on.
    void UnlockSkinItem(const std::string& id);
    /// The same, and he wears it. Nothing for an unknown one.
    void AddSkinItem(const std::string& id);
    /// Dresses a figure as the player is.
    void SyncToConfiguration(SkinConfiguration& configuration) const;
    /// Dresses the player as the figure is.
    void SyncFromConfiguration(const SkinConfiguration& configuration);

    OwnedEvent<PlayerProvider> OnSkinUpdatedEvent;

private:
    using CounterEvent = OwnedEvent<PlayerProvider, PlayerCounterEvent>;
    void Count(int count, int& sessionCount, int PlayerData::* total, int PlayerData::* record, CounterEvent& onTotal,
               CounterEvent& onRecord);
    /// What stands for the element in the inventory, or null.
    SkinObject* GetItem(const std::string& id) const;

    InventoryMachine& _inventoryMachine;
    const InventoryMapperProvider& _mapperProvider;
    SkinProvider& _skinProvider;
    Storage<PlayerData>& _playerStorage;
    Storage<SkinStorage>& _skinStorage;
    Storage<InventoryData>& _inventoryStorage;
    // Of this run.
    int _killsSessionCount = 0;
    int _stuntsSessionCount = 0;
};

} // namespace game
