#include "shop/rent/rent_service_data.h"

#include "core/time/worker.h"
#include "flow/inventory/items.h"

namespace game
{

REFLECT_FIELDS(RentSpawnCollectionItem, item, count)
REFLECT_FIELDS(RentSpawnCollection, level, items)
REFLECT(RentServiceData, Asset)
{
    FIELDS(RentServiceData, vehicleDuration, weaponDuration, alertPercent, worker, adsIconTexture, shopIconTexture,
           shopIconInactiveTexture, spawnOfferDuration, spawnOfferDelay, spawnCollections)
}

} // namespace game
