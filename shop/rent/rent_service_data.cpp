#include "shop/rent/rent_service_data.h"

#include "core/time/worker.h"
#include "flow/inventory/items.h"
#include "shop/rent/rent_spawn_list.h"

namespace game
{

REFLECT_FIELDS(RentSpawnCollectionItem, item, count)
REFLECT_FIELDS(RentSpawnCollection, level, items)
REFLECT(RentServiceData, Asset)
{
    FIELDS(RentServiceData, vehicleDuration, weaponDuration, alertPercent, worker, adsIconTexture, shopIconTexture,
           shopIconInactiveTexture, spawnOfferDuration, spawnOfferDelay, spawnSearchRadius, spawnCollections,
           spawnItemViewTemplate, spawnItemEmptyViewTemplate)
}

} // namespace game
