#pragma once

#include "core/saving/records.h"
#include "core/saving/storage.h"

namespace game
{

/// The player's profile: what is kept of him beside his belongings.
class PlayerProvider
{
public:
    explicit PlayerProvider(Storage<PlayerData>& storage) : _storage(storage) {}

    int GetHealth() const { return _storage.GetData()->GetHealth(); }
    /// Written with the next save.
    void SetHealth(int health) { _storage.GetData()->SetHealth(health); }

private:
    Storage<PlayerData>& _storage;
};

} // namespace game
