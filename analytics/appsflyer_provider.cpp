/*
 * Starts the attribution service and tells it what paid adverts have earned; what it finds out
 * about the player's origin goes on to the platform's analytics. AppsFlyerProvider::Initialize
 * stores the adverts provider that AddListeners dereferences, so it must run first. An exception
 * while the service starts is caught and logged, and the caller goes on.
 */
#include "analytics/appsflyer_provider.h"

#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/start/registration_provider.h"
#include "platform/game.h"
#include "platform/services/analytics.h"

namespace game
{

void AppsFlyerServiceComponent::Initialize(const AppsFlyerServiceData& data, const RegistrationProvider& registration)
{
    try
    {
        _sdk->SetDebug(data.isDebug);
        // The callback holds this component, which must therefore live as long as the service may
        // call it.
        _sdk->Initialize(data.devKey, data.appId,
                         [this](const std::string& conversionData) { OnConversionDataSuccess(conversionData); });
        // The variant and the player's id are set before Start, so that they are in place when the
        // service begins its work.
        _sdk->SetAdditionalData({{"ab_variant", ConfigProvider::config()->AbVariant}});
        _sdk->SetCustomerUserId(registration.GetId());
        _sdk->Start();
    }
    catch (...)
    {
        CrashLogger::LogException(game(), std::current_exception());
    }
}

void AppsFlyerServiceComponent::OnConversionDataSuccess(const std::string& conversionData)
{
    // Handed on as the text it came as, without being parsed here.
    game().analytics().ReportExternalAttribution(conversionData);
}

void AppsFlyerProvider::Initialize(AdvertsProvider& advertProvider)
{
    _advertProvider = &advertProvider;
    _component.Initialize(_data, _registrationProvider);
}

void AppsFlyerProvider::AddListeners()
{
    _reports.Add(_advertProvider->OnAdPaidEvent, [this](const AdEvent& advert) { OnAdPaid(advert); });
}

void AppsFlyerProvider::OnAdPaid(const AdEvent& advert)
{
    // Unlike AppmetricaProvider, this does not ask whether the service has started: each paid
    // advert goes straight to it. The format is sent as the advert's own text, not mapped to a
    // type.
    _component.sdk().LogAdRevenue({.network = advert.NetworkName,
                                   .mediation = AdvertsProvider::AdPlatform,
                                   .currency = AdvertsProvider::AdCurrency,
                                   .amount = advert.Revenue},
                                  {{"country", _component.game().adverts().countryCode},
                                   {"ad_unit", advert.AdUnitIdentifier},
                                   {"ad_type", advert.AdFormat},
                                   {"placement", advert.Placement},
                                   {"networkPlacement", advert.NetworkPlacement}});
}

REFLECT(AppsFlyerServiceData, Asset) { FIELDS(AppsFlyerServiceData, devKey, appId, appIdIos, isDebug) }
REFLECT(AppsFlyerServiceComponent, Component) {}

} // namespace game
