#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <string>
#include <vector>

/// Saved records: field names are the names in the saved text; operations change the record in memory only.

namespace game
{

struct KeyPair
{
    REFLECTED(KeyPair)
    std::string key;
    std::string value;
};

struct SpawnData
{
    REFLECTED(SpawnData)
    /// -1 for none.
    int spawnId = -1;
    std::vector<KeyPair> groupsUsage;

    int GetSpawnId() const { return spawnId; }
    void SetSpawnId(int id) { spawnId = id; }
    std::string GetGroupUsageByKey(const std::string& key) const;
    void SetGroupUsageByKey(const std::string& key, const std::string& value);
};

} // namespace game
