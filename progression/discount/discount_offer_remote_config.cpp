/*
 * Registers the discount event's fields for reflection, under the names they have here.
 */
#include "progression/discount/discount_offer_remote_config.h"

namespace game
{

REFLECT_FIELDS(DiscountOfferRemoteConfig, eventId, groupId, startDateTime, finishDateTime, discountPercent,
               showMainOffer, showPurchaseOffer)

} // namespace game
