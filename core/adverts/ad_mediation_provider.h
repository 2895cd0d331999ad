#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"
#include "platform/services/adverts.h"

namespace game
{

class RegistrationProvider;

/// The game's end of the advertising service: passes its callbacks on as events of the game.
class AdMediationServiceComponent : public Component
{
    REFLECTED(AdMediationServiceComponent)
public:
    void Initialize(const RegistrationProvider& registrationProvider);
    void WhenDestroyed() override { _callbacks.Clear(); }
    /// The player's answer; yes as long as there is none.
    bool IsUserConsent() const;
    /// Shows a player who has answered the question again.
    void ChangeChoice();

    /// At most once in a run, on success.
    Event<> OnInitializedEvent;

    // The texts are unit ids.

    Event<std::string, AdvertInfo> OnIntAdLoadedEvent;
    Event<std::string, AdvertError> OnIntAdLoadFailedEvent;
    Event<std::string, AdvertInfo> OnIntAdDisplayedEvent;
    Event<std::string, AdvertInfo> OnIntAdClickedEvent;
    Event<std::string, AdvertInfo> OnIntAdHiddenEvent;
    Event<std::string, AdvertError, AdvertInfo> OnIntAdDisplayFailedEvent;
    Event<std::string, AdvertInfo> OnIntAdRevenuePaidEvent;

    Event<std::string, AdvertInfo> OnRvAdLoadedEvent;
    Event<std::string, AdvertError> OnRvAdLoadFailedEvent;
    Event<std::string, AdvertInfo> OnRvAdDisplayedEvent;
    Event<std::string, AdvertInfo> OnRvAdClickedEvent;
    Event<std::string, AdvertInfo> OnRvAdHiddenEvent;
    Event<std::string, AdvertError, AdvertInfo> OnRvAdDisplayFailedEvent;
    Event<std::string, AdvertInfo> OnRvAdRevenuePaidEvent;
    Event<std::string, AdvertReward, AdvertInfo> OnRvAdReceivedRewardEvent;

    Event<std::string, AdvertInfo> OnBannerAdCollapsedEvent;
    Event<std::string, AdvertInfo> OnBannerAdExpandedEvent;
    Event<std::string, AdvertInfo> OnBannerAdRevenuePaidEvent;
    Event<std::string, AdvertInfo> OnBannerAdClickedEvent;
    Event<std::string, AdvertInfo> OnBannerAdLoadedEvent;

private:
    void OnInitialized(bool success);
    template <class... Args>
    void Forward(Event<Args...>& callback, Event<Args...>& event)
    {
        _callbacks.Add(callback.Subscribe([&event](Args... args) { event.Raise(args...); }));
    }

    Subscriptions _callbacks;
};

class AdMediationProvider
{
public:
    AdMediationProvider(AdMediationServiceComponent& component, const RegistrationProvider& registrationProvider)
        : _component(component), _registrationProvider(registrationProvider)
    {
    }
    AdMediationServiceComponent& sdk() const { return _component; }
    /// Once in a run, when the first scene is shown.
    void Initialize() { _component.Initialize(_registrationProvider); }
    /// The service's own debugging screen; this build has none.
    void ShowDebugger() {}

private:
    AdMediationServiceComponent& _component;
    const RegistrationProvider& _registrationProvider;
};

} // namespace game
