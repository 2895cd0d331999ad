/*
 * Gathers the storages of the game's records in one owner, which hands each out by reference and
 * runs operations over many of them. The usual path is LoadAll to fill the records, UpdateAll to
 * bring them into a scene, and one of the saves to write them back. Subsystems work with their
 * single storage and listen to its events, while the events here speak for a whole operation.
 */
#pragma once

#include "core/saving/storage.h"

namespace game
{

// Declaring the records is enough here, because a storage holds its record through a shared
// pointer. Code that reaches into a record includes that record's own header.
struct AdvertsStorage;
struct BattlePassStorage;
struct CinematicData;
struct CollectorStorage;
struct ConsentData;
struct DiscountOfferStorage;
struct GameServiceData;
struct GarageData;
struct GiftsStorage;
struct HamsterStorage;
struct InventoryData;
struct MemesData;
struct MissionsStorage;
struct NotificationsCountersStorage;
struct OfferImpressionStorage;
struct OfferRotationData;
struct PlayerData;
struct QuestsStorage;
struct RentStorage;
struct SegmentationData;
struct SettingsStorage;
struct SkinStorage;
struct SpawnData;
struct TimerStorage;
struct UnlockCountersStorage;
struct VehicleMusicPlayerStorage;
struct VoteStorage;

/// Owns the storages of all saved records and works on them as a whole. Nothing saves by itself.
class SaveMachine
{
public:
    // The game must outlive this object, since it and its storages keep references to it. Nothing
    // is read yet: until a load, each storage holds a record with default values.
    explicit SaveMachine(Game& game);
    ~SaveMachine();

    // These references stay valid as long as the save machine lives, across loads too. It is the
    // record behind them that a load replaces.
    Storage<PlayerData>& playerStorage() { return _player; }
    Storage<SegmentationData>& segmentationStorage() { return _segmentation; }
    // LoadAll and the saves pass this one by; its user calls Load and Save on it. ClearAll does
    // delete it.
    Storage<ConsentData>& consentStorage() { return _consent; }
    Storage<InventoryData>& inventoryStorage() { return _inventory; }
    Storage<SpawnData>& spawnStorage() { return _spawn; }
    Storage<GarageData>& garageStorage() { return _garage; }
    Storage<GameServiceData>& gameServiceStorage() { return _gameService; }
    // Loaded and saved through its own storage only, like consent.
    Storage<OfferRotationData>& offersRotationStorage() { return _offersRotation; }
    // Loaded and saved through its own storage only, like consent.
    Storage<MemesData>& memesStorage() { return _memes; }
    Storage<VehicleMusicPlayerStorage>& vehicleMusicStorage() { return _vehicleMusic; }
    Storage<SettingsStorage>& settingsStorage() { return _settings; }
    Storage<MissionsStorage>& missionsStorage() { return _missions; }
    // LoadAll reads it, but the saves here do not write it.
    Storage<CinematicData>& cinematicStorage() { return _cinematic; }
    Storage<SkinStorage>& skinStorage() { return _skin; }
    Storage<GiftsStorage>& giftsStorage() { return _gifts; }
    Storage<QuestsStorage>& questsStorage() { return _quests; }
    Storage<NotificationsCountersStorage>& countersStorage() { return _counters; }
    Storage<OfferImpressionStorage>& offerImpressionStorage() { return _offerImpression; }
    Storage<TimerStorage>& timerStorage() { return _timer; }
    Storage<UnlockCountersStorage>& unlockStorage() { return _unlock; }
    Storage<VoteStorage>& voteStorage() { return _vote; }
    Storage<HamsterStorage>& hamsterStorage() { return _hamster; }
    Storage<AdvertsStorage>& advertsStorage() { return _adverts; }
    Storage<RentStorage>& rentStorage() { return _rent; }
    Storage<BattlePassStorage>& battlePassStorage() { return _battlePass; }
    Storage<DiscountOfferStorage>& discountOfferStorage() { return _discountOffer; }
    Storage<CollectorStorage>& collectorStorage() { return _collector; }

    // Comes before UpdateAll, which would otherwise push default values into the scene. Unsaved
    // changes in the loaded records are lost, as each gets a new object.
    void LoadAll();
    /// Pushes the records that shape a scene into it.
    void UpdateAll();
    /// These three write all that belongs to the player's progress. The first two tell so, once it is on disk.
    void SaveAll();
    void AutoSave();
    void SilentSave();
    // Does not flush; a caller who needs the deletion on disk at once does so himself.
    void ClearAll();

    // Not raised when the flush fails, so a listener may report success to the player.
    Event<> OnSaveAll;
    Event<> OnAutoSave;
    // Raised even if a record was absent or damaged, since its storage then goes on with a new
    // one.
    Event<> OnLoadAll;
    Event<> OnClearAll;
    Event<> OnUpdateAll;

private:
    /// False when the preferences could not be written.
    bool SaveStorages();

    Game& _game;
    // Held by value: storages cannot be copied, and so neither can the save machine.
    Storage<PlayerData> _player;
    Storage<SegmentationData> _segmentation;
    Storage<ConsentData> _consent;
    Storage<InventoryData> _inventory;
    Storage<SpawnData> _spawn;
    Storage<GarageData> _garage;
    Storage<GameServiceData> _gameService;
    Storage<OfferRotationData> _offersRotation;
    Storage<MemesData> _memes;
    Storage<VehicleMusicPlayerStorage> _vehicleMusic;
    Storage<SettingsStorage> _settings;
    Storage<MissionsStorage> _missions;
    Storage<CinematicData> _cinematic;
    Storage<SkinStorage> _skin;
    Storage<GiftsStorage> _gifts;
    Storage<QuestsStorage> _quests;
    Storage<NotificationsCountersStorage> _counters;
    Storage<OfferImpressionStorage> _offerImpression;
    Storage<TimerStorage> _timer;
    Storage<UnlockCountersStorage> _unlock;
    Storage<VoteStorage> _vote;
    Storage<HamsterStorage> _hamster;
    Storage<AdvertsStorage> _adverts;
    Storage<RentStorage> _rent;
    Storage<BattlePassStorage> _battlePass;
    Storage<DiscountOfferStorage> _discountOffer;
    Storage<CollectorStorage> _collector;
};

} // namespace game
