/*
 * Starts the advertising service and passes its callbacks on as events of the component.
 * Initialize subscribes to the service's answer and starts it; on success OnInitialized connects
 * the interstitial, rewarded and banner callbacks and then raises OnInitializedEvent. The
 * connections are kept in _callbacks until the component is destroyed.
 */
#include "core/adverts/ad_mediation_provider.h"

#include "core/start/registration_provider.h"
#include "platform/game.h"

namespace game
{

void AdMediationServiceComponent::Initialize(const RegistrationProvider& registrationProvider)
{
    Adverts& adverts = game().adverts();
    // Subscribed before the start, so that an answer given during Initialize is not missed.
    _callbacks.Add(adverts.OnInitialized, this, &AdMediationServiceComponent::OnInitialized);
    adverts.SetUserId(registrationProvider.GetId());
    adverts.Initialize();
    adverts.SetExtraParameter("pisw", "true");
    game().log().Info("Advertising is starting");
}

void AdMediationServiceComponent::OnInitialized(bool success)
{
    // After a failure nothing is forwarded and OnInitializedEvent stays silent, so whoever waits
    // for it never begins to load.
    if (!success)
        return game().log().Error("Advertising has not started: there will be no adverts");
    game().log().Info("Advertising has started");

    Adverts& adverts = game().adverts();
    AdvertEvents& interstitial = adverts.events(AdvertKind::Interstitial);
    Forward(interstitial.OnLoaded, OnIntAdLoadedEvent);
    Forward(interstitial.OnLoadFailed, OnIntAdLoadFailedEvent);
    Forward(interstitial.OnDisplayed, OnIntAdDisplayedEvent);
    Forward(interstitial.OnClicked, OnIntAdClickedEvent);
    Forward(interstitial.OnHidden, OnIntAdHiddenEvent);
    Forward(interstitial.OnDisplayFailed, OnIntAdDisplayFailedEvent);
    Forward(interstitial.OnRevenuePaid, OnIntAdRevenuePaidEvent);
    AdvertEvents& rewarded = adverts.events(AdvertKind::Rewarded);
    Forward(rewarded.OnLoaded, OnRvAdLoadedEvent);
    Forward(rewarded.OnLoadFailed, OnRvAdLoadFailedEvent);
    Forward(rewarded.OnDisplayed, OnRvAdDisplayedEvent);
    Forward(rewarded.OnClicked, OnRvAdClickedEvent);
    Forward(rewarded.OnRevenuePaid, OnRvAdRevenuePaidEvent);
    Forward(rewarded.OnHidden, OnRvAdHiddenEvent);
    Forward(rewarded.OnDisplayFailed, OnRvAdDisplayFailedEvent);
    Forward(rewarded.OnReceivedReward, OnRvAdReceivedRewardEvent);
    Forward(adverts.banner.OnClicked, OnBannerAdClickedEvent);
    Forward(adverts.banner.OnRevenuePaid, OnBannerAdRevenuePaidEvent);
    Forward(adverts.banner.OnExpanded, OnBannerAdExpandedEvent);
    Forward(adverts.banner.OnCollapsed, OnBannerAdCollapsedEvent);
    Forward(adverts.banner.OnLoaded, OnBannerAdLoadedEvent);

    // Comes last because listeners may load adverts in answer, as AdvertsProvider does, and the
    // callbacks of those loads must already be connected.
    OnInitializedEvent.Raise();
}

bool AdMediationServiceComponent::IsUserConsent() const { return game().adverts().consentAnswer.value_or(true); }

void AdMediationServiceComponent::ChangeChoice()
{
    // The callback holds the log and not the component, so it does not depend on the component
    // still being there when the dialogue ends. No error means there is nothing to log.
    game().adverts().ShowConsentDialogue([&log = game().log()](const std::optional<std::string>& error) {
        if (error)
            log.Error("The consent dialogue failed: " + *error);
    });
}

REFLECT(AdMediationServiceComponent, Component)
{
    // The text is the operation's name; renaming the method does not change it.
    type.Operation("ChangeChoice", &AdMediationServiceComponent::ChangeChoice);
}

} // namespace game
