#pragma once

#include "core/saving/records.h"
#include "core/saving/storage.h"

namespace game
{

class SkinConfiguration;
class SkinProvider;

/// The player's profile: what is kept of him beside his belongings.
class PlayerProvider
{
public:
    PlayerProvider(SkinProvider& skinProvider, Storage<PlayerData>& playerStorage, Storage<SkinStorage>& skinStorage)
        : _skinProvider(skinProvider), _playerStorage(playerStorage), _skinStorage(skinStorage)
    {
    }

    /// After the saved state was loaded: gives a new player his first outfit.
    void Initialize();

    int GetHealth() const { return _playerStorage.GetData()->GetHealth(); }
    /// Written with the next save.
    void SetHealth(int health) { _playerStorage.GetData()->SetHealth(health); }
    void AddKills(int count) { _playerStorage.GetData()->AddKills(count); }
    void AddStunts(int count) { _playerStorage.GetData()->AddStunts(count); }

    /// In a job. Written with the next save.
    PlayerStats& GetStats(const std::string& job) const { return _playerStorage.GetData()->GetStats(job); }

    // ---- What he wears, by the ids of the elements. Written with the next save.

    std::vector<std::string> GetSkin() const { return _playerStorage.GetData()->GetSkin(); }
    void SetSkin(std::vector<std::string> skin) { _playerStorage.GetData()->SetSkin(std::move(skin)); }
    bool IsEquipped(const std::string& id) const;
    /// Unlocks the element and puts it on.
    void AddSkinItem(const std::string& id);
    /// Dresses a figure as the player is.
    void SyncToConfiguration(SkinConfiguration& configuration) const;
    /// Dresses the player as the figure is.
    void SyncFromConfiguration(const SkinConfiguration& configuration);

    OwnedEvent<PlayerProvider> OnSkinUpdatedEvent;

private:
    SkinProvider& _skinProvider;
    Storage<PlayerData>& _playerStorage;
    Storage<SkinStorage>& _skinStorage;
};

} // namespace game
