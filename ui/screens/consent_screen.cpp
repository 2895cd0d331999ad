/*
 * Leads the player through terms and consent by running animations, and hands his choices to the
 * provider when he saves. Init sets the toggles from what the provider holds, and one of the two
 * Start methods decides whether the terms come first. Accepting the terms only moves on to the
 * second step; the provider hears of it in OnSave.
 */
#include "ui/screens/consent_screen.h"

#include "core/adverts/consent_provider.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

void ConsentScreen::Init(ConsentProvider& consent)
{
    _consent = &consent;
    adsToggle->SetOn(consent.AllowAdsPersonalization());
    analyticsToggle->SetOn(consent.AllowDataCollection());
}

void ConsentScreen::StartFullPath() { showTerms->Run(); }
void ConsentScreen::StartOnlyConsent() { showConsent->Run(); }

void ConsentScreen::WhenEnabled()
{
    // Puts both panels back to their start, so the object must be enabled before a Start method
    // runs, not after it.
    showTerms->SetStartState();
    showConsent->SetStartState();
    _clicks.Add(acceptButton->onClick, this, &ConsentScreen::OnAccept);
    _clicks.Add(saveButton->onClick, this, &ConsentScreen::OnSave);
    _clicks.Add(privacyPolicyButton->onClick, this, &ConsentScreen::OnPrivacyPolicy);
    _clicks.Add(termsOfUseButton->onClick, this, &ConsentScreen::OnTermsOfUse);
    OnEnabledEvent.Raise();
}

void ConsentScreen::WhenDisabled()
{
    _clicks.Clear();
    OnDisabledEvent.Raise();
}

void ConsentScreen::OnAccept()
{
    hideTerms->Run();
    showConsent->Run();
}

void ConsentScreen::OnSave()
{
    hideConsent->Run();
    if (!_consent)
        return;
    // Done on the short path too, since OnSave does not know which path led here. Save comes last
    // so that both toggles are already set.
    _consent->AcceptTerms();
    _consent->SetAdsPersonalizationState(adsToggle->isOn());
    _consent->SetDataCollectionState(analyticsToggle->isOn());
    _consent->Save();
}

void ConsentScreen::OnPrivacyPolicy() { _consent->OpenPrivacyPolicy(); }
void ConsentScreen::OnTermsOfUse() { _consent->OpenTermsOfService(); }

REFLECT(ConsentScreen, Component)
{
    FIELDS(ConsentScreen, showTerms, hideTerms, showConsent, hideConsent, acceptButton, saveButton, privacyPolicyButton,
           termsOfUseButton, adsToggle, analyticsToggle)
}

} // namespace game
