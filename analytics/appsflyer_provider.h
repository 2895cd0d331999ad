#pragma once

#include "analytics/watching.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"
#include "platform/services/attribution.h"

#include <optional>

namespace game
{

class AdvertsProvider;
class RegistrationProvider;
struct AdEvent;

/// The game's keys to the attribution service.
class AppsFlyerServiceData : public Asset
{
    REFLECTED(AppsFlyerServiceData)
public:
    std::string devKey;
    std::string appId;
    /// On another platform.
    std::string appIdIos;
    bool isDebug = false;
};

/// The game's end of the attribution service.
class AppsFlyerServiceComponent : public Component
{
    REFLECTED(AppsFlyerServiceComponent)
public:
    void WhenCreated() override { _sdk.emplace(game()); }
    /// What fails is reported, and the game begins all the same.
    void Initialize(const AppsFlyerServiceData& data, const RegistrationProvider& registration);
    Attribution& sdk() { return *_sdk; }

private:
    /// The service knows where the player comes from.
    void OnConversionDataSuccess(const std::string& conversionData);

    std::optional<Attribution> _sdk;
};

/// Tells the attribution service what each advert has earned.
class AppsFlyerProvider
{
public:
    AppsFlyerProvider(AppsFlyerServiceComponent& component, const AppsFlyerServiceData& data,
                      const RegistrationProvider& registrationProvider)
        : _component(component), _data(data), _registrationProvider(registrationProvider), _reports(component.game())
    {
    }
    void Initialize(AdvertsProvider& advertProvider);
    void AddListeners();
    void RemoveListeners() { _reports.Clear(); }

private:
    void OnAdPaid(const AdEvent& advert);

    AppsFlyerServiceComponent& _component;
    const AppsFlyerServiceData& _data;
    const RegistrationProvider& _registrationProvider;
    AdvertsProvider* _advertProvider = nullptr;
    Watching _reports;
};

} // namespace game
