/*
 * Holds the record changes that take more than one step, and the reflection tables that name each
 * record's saved fields. Both changes touch memory only; saving is up to the caller.
 */
#include "shop/records.h"

namespace game
{

void SkinStorage::AddSkin(const std::string& id)
{
    if (!HasSkin(id))
        skins.push_back(id);
}

void OfferImpressionStorage::Impression(const std::string& product, std::int64_t timestamp)
{
    // A product seen for the first time starts from the defaults, so its first impression makes
    // the count 1.
    OfferPersistentItem& item = data[product];
    ++item.impressions;
    item.timestamp = timestamp;
}

REFLECT_FIELDS(ShowcaseRotationItem)
REFLECT_FIELDS(OfferRotationData, showcases)
REFLECT_FIELDS(SkinStorage, skins)
REFLECT_FIELDS(OfferPersistentItem, impressions, timestamp)
REFLECT_FIELDS(PlayTimeTriggerData, index, timestamp)
REFLECT_FIELDS(OfferImpressionStorage, data, playTimeData)
REFLECT_FIELDS(UnlockCountersStorage, counters)
REFLECT_FIELDS(RentStorage, vehiclesPremiumTries, weaponsPremiumTries)

} // namespace game
