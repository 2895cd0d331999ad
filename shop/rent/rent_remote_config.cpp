#include "shop/rent/rent_remote_config.h"

namespace game
{

REFLECT_FIELDS(RentSpawnRemoteCollectionItem, id, count)
REFLECT_FIELDS(RentSpawnRemoteCollection, level, items)
REFLECT_FIELDS(RentRemoteConfig, spawnOfferDuration, spawnOfferDelay, spawnCollections)

} // namespace game
