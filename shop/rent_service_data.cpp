/*
 * Lists the fields of the rent settings and their spawn collections for reflection, which reaches
 * them by these names.
 */
#include "shop/rent_service_data.h"

#include "flow/inventory/items.h"

namespace game
{

REFLECT_FIELDS(RentSpawnCollectionItem, item, count)
REFLECT_FIELDS(RentSpawnCollection, level, items)
REFLECT(RentServiceData, Asset)
{
    FIELDS(RentServiceData, weaponDuration, alertPercent, adsIconTexture, shopIconTexture, shopIconInactiveTexture,
           spawnOfferDuration, spawnOfferDelay, spawnCollections)
}

} // namespace game
