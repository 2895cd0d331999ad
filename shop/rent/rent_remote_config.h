#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <vector>

namespace game
{

struct RentSpawnRemoteCollectionItem
{
    REFLECTED(RentSpawnRemoteCollectionItem)
    /// Of the item.
    int id = 0;
    /// Ammunition that comes with a weapon.
    int count = 0;
};

/// What is offered for rent at one wanted level, the best first.
struct RentSpawnRemoteCollection
{
    REFLECTED(RentSpawnRemoteCollection)
    int level = 0;
    std::vector<RentSpawnRemoteCollectionItem> items;
};

struct RentRemoteConfig
{
    REFLECTED(RentRemoteConfig)
    /// Seconds.
    float spawnOfferDuration = 0;
    float spawnOfferDelay = 0;
    std::vector<RentSpawnRemoteCollection> spawnCollections;
};

} // namespace game
