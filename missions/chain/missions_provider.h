#pragma once

#include "core/saving/storage.h"
#include "missions/chain/missions_service_data.h"
#include "missions/records.h"

namespace game
{

/// The story for as long as the run lasts: what it is made of, and how far the player has come.
class MissionsProvider
{
public:
    MissionsProvider(Storage<MissionsStorage>& storage, const MissionsServiceData& data)
        : _storage(storage), _data(data)
    {
    }

    const MissionsServiceData& GetData() const { return _data; }
    Storage<MissionsStorage>& GetStorage() const { return _storage; }
    /// How many are still to come, 0 or less after the last one.
    int GetActiveMissionsCount() const { return int(_data.missions.size()) - _storage.GetData()->GetMission(); }

private:
    Storage<MissionsStorage>& _storage;
    const MissionsServiceData& _data;
};

} // namespace game
