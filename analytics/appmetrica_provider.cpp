/*
 * Passes the revenue of each paid advert to the platform's analytics, along with facts about the
 * player's standing in the run. Initialize has to come before AddListeners, which dereferences the
 * adverts provider; the other two pointers are read when an advert is paid. All three are borrowed
 * and must live as long as the subscription does.
 */
#include "analytics/appmetrica_provider.h"

#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/configuration/segmentation_provider.h"
#include "core/start/registration_provider.h"
#include "platform/game.h"
#include "platform/services/analytics.h"

namespace game
{
namespace
{

// A format without a case of its own counts as a banner.
AdvertRevenueType ToType(AdFormatType format)
{
    switch (format)
    {
    case AdFormatType::Rewarded: return AdvertRevenueType::Rewarded;
    case AdFormatType::Interstitial: return AdvertRevenueType::Interstitial;
    default: return AdvertRevenueType::Banner;
    }
}

} // namespace

void AppmetricaProvider::Initialize(AdvertsProvider& advertProvider, const RegistrationProvider& registrationProvider,
                                    const SegmentationProvider& segmentationProvider)
{
    _advertProvider = &advertProvider;
    _registrationProvider = &registrationProvider;
    _segmentationProvider = &segmentationProvider;
}

void AppmetricaProvider::AddListeners()
{
    _reports.Add(_advertProvider->OnAdPaidEvent, [this](const AdEvent& advert) { OnAdPaid(advert); });
}

void AppmetricaProvider::OnAdPaid(const AdEvent& advert)
{
    // Revenue that comes before activation is dropped; there is no queue here as there is for
    // events in AppMetricaAnalyticsProvider.
    if (!_game.analytics().isActivated())
        return;
    // The payload is built when the advert is paid, so day and segment are those of that moment.
    // Its values are texts, hence the conversion: day 3 goes out as "3".
    _game.analytics().ReportAdRevenue(
        {.amount = advert.Revenue,
         .currency = AdvertsProvider::AdCurrency,
         .precision = advert.RevenuePrecision,
         .network = advert.NetworkName,
         .type = ToType(advert.AdFormatType),
         .unit = advert.AdUnitIdentifier,
         .placement = advert.Placement,
         .payload = {{"ab_variant", ConfigProvider::config()->AbVariant},
                     {"days_since_reg", std::to_string(_registrationProvider->GetDay())},
                     {"days_since_reg_calendar", std::to_string(_registrationProvider->GetDayCalendar())},
                     {"segment", _segmentationProvider->GetCurrentSegment()},
                     {"dsp_name", advert.DspName},
                     {"creative_id", advert.CreativeIdentifier},
                     {"network_placement", advert.NetworkPlacement}}});
}

} // namespace game
