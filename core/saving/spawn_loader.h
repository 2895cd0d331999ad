#pragma once

#include "core/saving/world_id.h"
#include "platform/base/tasks.h"

#include <vector>

namespace game
{

class PlayerHandler;
class PlayerRespawnPoint;
struct SpawnData;
template <class T>
class Storage;
class WorldModule;

class SaveSettings : public Asset
{
    REFLECTED(SaveSettings)
public:
    /// Where a new player begins.
    WorldId* defaultSpawnId = nullptr;

    void WhenLoaded(Game& game) override;
};

/// Puts the player where he saved.
class SpawnLoader
{
public:
    SpawnLoader(Storage<SpawnData>& storage, const SaveSettings& settings) : _storage(storage), _settings(settings) {}
    void Init(PlayerHandler& playerHandler, WorldModule& worldModule,
              std::vector<Handle<PlayerRespawnPoint>> respawnPoints);
    /// Ends when the place has been read and the city stands around it.
    Task<> Starting();
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    Handle<PlayerRespawnPoint> GetPlayerRespawnPoint() const;

private:
    void OnUpdateAfterLoading();

    Storage<SpawnData>& _storage;
    const SaveSettings& _settings;
    PlayerHandler* _playerHandler = nullptr;
    WorldModule* _worldModule = nullptr;
    std::vector<Handle<PlayerRespawnPoint>> _respawnPoints;
    Subscriptions _listeners;
};

} // namespace game
