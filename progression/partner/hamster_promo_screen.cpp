/*
 * Draws the promo screen from the provider's state and asks for a code when the screen opens and
 * again when it closes. Create subscribes before it sends its request, so an accepted answer leads
 * back to UpdateScreen. That picks one of two panels by HasCode and, without a code, draws the
 * day's progress.
 */
#include "progression/partner/hamster_promo_screen.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "platform/effects/feedback.h"
#include "platform/game.h"
#include "platform/services/device.h"
#include "progression/partner/hamster_provider.h"
#include "progression/partner/hamster_service_data.h"
#include "ui/widgets/animated_slider.h"

#include <algorithm>

namespace game
{

HamsterScreen& HamsterPromoPresenter::Create()
{
    _isCodeScreen = false;
    _isProgressScreen = false;
    _screen = game().world().Instantiate(data().promoViewTemplate);
    const auto update = [this](const HamsterEventData&) { UpdateScreen(); };
    clicks().Add(_provider.OnCodeActivatedEvent.Subscribe(update));
    clicks().Add(_provider.OnCodeCreatedEvent.Subscribe(update));
    clicks().Add(_provider.OnSameCodeCreatedEvent, this, &HamsterPromoPresenter::UpdateScreen);
    clicks().Add(_provider.OnCodeEmptyEvent, this, &HamsterPromoPresenter::UpdateScreen);
    clicks().Add(_screen->copyButton->onClick, this, &HamsterPromoPresenter::OnCopy);
    UpdateScreen();
    // A code may be ready, or redeemed.
    _provider.CreateCode();
    return *_screen;
}

void HamsterPromoPresenter::Release()
{
    // The subscriptions go first, so the answer to this last request still changes the provider
    // but no longer draws on a closing screen.
    clicks().Clear();
    _provider.CreateCode();
}

void HamsterPromoPresenter::UpdateScreen()
{
    // The provider's events can still arrive between the removal of the scene and the Hide that
    // the base class posts for it.
    if (!_screen)
        return;
    const bool hasCode = _provider.HasCode();
    SetActive(_screen->promoCodeContainer, hasCode);
    SetActive(_screen->informationContainer, !hasCode);
    _screen->promoCodeField->SetText(_provider.GetLastCode());
    // Both flags still hold the panel of the previous call here, so a redraw of the same panel
    // reports nothing. Create resets them, and a newly opened screen reports its first panel
    // again.
    if (!hasCode && !_isProgressScreen)
        events().FireSimpleEvent("promoProgressWindow_Opened");
    if (hasCode && !_isCodeScreen)
        events().FireSimpleEvent("promoKeyWindow_Opened");
    _isProgressScreen = !hasCode;
    _isCodeScreen = hasCode;
    if (!hasCode)
        UpdateProgress();
}

void HamsterPromoPresenter::UpdateProgress()
{
    // A daily total lowered by a new configuration can fall below the codes already made: 3 - 4
    // counts as 0.
    const int available = std::max(_provider.GetTotalPromosPerDay() - _provider.GetCreatedPromosStrike(), 0);
    _screen->codesAvailableCounterText->SetText(Strings::GetAvailableHamsterCodes(game(), available));
    const int progress = available > 0 ? std::max(_provider.GetRegisteredUsefulActions(), 0) : 0;
    if (const int required = _provider.GetRequiredUsefulActions(); required > 0)
    {
        const int done = std::min(progress, required);
        // Multiplied in 64 bits and rounded down: 5 of 7 actions give 500 / 7 = 71 percent.
        _screen->progressPercentsText->SetText(Strings::GetPercents(int(std::int64_t(done) * 100 / required)));
        _screen->progressSlider->SetValue(float(done) / float(required));
        _screen->progressCounterText->SetText(Strings::GetCounter(done, required));
        return;
    }
    // Reached when nothing is required, as with an empty actionsPerKey. The total is then 0 too,
    // so the counter reads 0 of the first default.
    _screen->progressSlider->InitValue(0);
    _screen->progressPercentsText->SetText(Strings::GetPercents(0));
    if (!data().defaultActionsCount.empty())
    {
        const int usual = data().defaultActionsCount.front();
        _screen->progressCounterText->SetText(Strings::GetCounter(std::min(progress, usual), usual));
    }
}

void HamsterPromoPresenter::OnCopy()
{
    _screen->clickFeedbacks->Play();
    const std::string code = _provider.GetLastCode();
    game().device().CopyText(code);
    _provider.OnCodeCopied(code);
    _screen->copyText->SetText(Ln::Get(game(), WordIDs::button_copied));
    game().dispatcher().PostDelayedUnscaled(
        [text = _screen->copyText] {
            // The handle of the label is captured instead of the presenter, because the screen may
            // close during the delay and take the label with it.
            if (text)
                text->SetText(Ln::Get(text->game(), WordIDs::button_copy));
        },
        1);
}

REFLECT(HamsterPromoScreen, HamsterScreen)
{
    FIELDS(HamsterPromoScreen, informationContainer, promoCodeContainer, promoCodeField, copyButton, copyText,
           codesAvailableCounterText, progressCounterText, progressPercentsText, progressSlider)
}

} // namespace game
