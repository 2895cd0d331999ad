/*
 * Reads and replaces values in a spawn record's list of key and value pairs, by a linear search
 * for the key.
 */
#include "world/records.h"

#include <algorithm>

namespace game
{

std::string SpawnData::GetGroupUsageByKey(const std::string& key) const
{
    const auto pair = std::ranges::find(groupsUsage, key, &KeyPair::key);
    // A missing key reads the same as one stored with an empty value.
    return pair != groupsUsage.end() ? pair->value : "";
}

void SpawnData::SetGroupUsageByKey(const std::string& key, const std::string& value)
{
    const auto pair = std::ranges::find(groupsUsage, key, &KeyPair::key);
    if (pair != groupsUsage.end())
        pair->value = value;
    else
        groupsUsage.push_back({key, value});
}

REFLECT_FIELDS(KeyPair, key, value)
REFLECT_FIELDS(SpawnData, spawnId, groupsUsage)

} // namespace game
