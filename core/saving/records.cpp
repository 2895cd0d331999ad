/*
 * Registers with reflection the fields of the service records, through which a storage turns them
 * into JSON and back. Renaming a field here cuts it off from progress stored under the old name.
 */
#include "core/saving/records.h"

namespace game
{

REFLECT_FIELDS(SegmentationData, currentSegment, dateInterstitialActivation, dateBannerActivation)
REFLECT_FIELDS(ConsentData, accepted, allowPersonalization, allowDataCollection)
REFLECT_FIELDS(SettingsStorage, quality, fps, sensitivity, shadows, postprocess, languageCode)
REFLECT_FIELDS(NotificationCounter, id, count)
REFLECT_FIELDS(NotificationsCountersStorage, counters)
REFLECT_FIELDS(TimerRecord, id, startTimestamp, finishTimestamp)
REFLECT_FIELDS(CounterRecord, id, count, max, date)
REFLECT_FIELDS(TimerStorage, timers, counters)
REFLECT_FIELDS(AdvertsStorage, bannerCooldown, rewardedComplete, rewardedPaid, interstitialComplete, rewardedRevenue,
               interstitialRevenue)

} // namespace game
