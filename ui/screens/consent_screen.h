#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

namespace game
{

class AbstractRunnable;
class ConsentProvider;

/// What the player agrees to: first the terms, then what he allows beyond them.
class ConsentScreen : public Component
{
    REFLECTED(ConsentScreen)
public:
    void Init(ConsentProvider& consent);
    /// Both steps.
    void StartFullPath();
    void StartOnlyConsent();

    void WhenEnabled() override;
    void WhenDisabled() override;

    Event<> OnEnabledEvent;
    Event<> OnDisabledEvent;

    Handle<AbstractRunnable> showTerms;
    Handle<AbstractRunnable> hideTerms;
    Handle<AbstractRunnable> showConsent;
    Handle<AbstractRunnable> hideConsent;
    Handle<Button> acceptButton;
    Handle<Button> saveButton;
    Handle<Button> privacyPolicyButton;
    Handle<Button> termsOfUseButton;
    /// Personal adverts.
    Handle<Toggle> adsToggle;
    /// Collection of data.
    Handle<Toggle> analyticsToggle;

private:
    void OnAccept();
    void OnSave();
    void OnPrivacyPolicy();
    void OnTermsOfUse();

    ConsentProvider* _consent = nullptr;
    Subscriptions _clicks;
};

} // namespace game
