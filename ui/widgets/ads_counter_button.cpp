/*
 * Keeps a button blocked while no rewarded advert is available. Enabling subscribes to the clicks
 * and checks at once, and EachFrame repeats the check about once a second. The results go through
 * SetBlocked, whose flag also decides whether OnClick passes a click on.
 */
#include "ui/widgets/ads_counter_button.h"

#include "core/adverts/adverts_provider.h"
#include "core/start/provider_container.h"
#include "core/texts/strings.h"
#include "platform/game.h"
#include "platform/interface/widgets.h"

namespace game
{

void AdsCounterButton::WhenEnabled()
{
    _clicks.Add(_button->onClick, this, &AdsCounterButton::OnClick);
    CheckRewardState();
}

void AdsCounterButton::WhenDisabled()
{
    _clicks.Clear();
    // Takes the blocker away and stops its animation, so the next enabling starts from a known
    // state.
    SetBlocked(false);
}

void AdsCounterButton::EachFrame()
{
    if (_timer > CheckDuration)
    {
        _timer = 0;
        CheckRewardState();
    }
    else
    {
        // Unscaled time keeps the checks going while game time is slowed or halted.
        _timer += game().clock().unscaledFrameTime();
    }
}

void AdsCounterButton::CheckRewardState()
{
    // A missing provider container counts as no advert, so the button is blocked then too.
    SetBlocked(!ProviderContainer::Instance || !ProviderContainer::Instance->advertsProvider().IsRewardedAvailable());
}

void AdsCounterButton::SetBlocked(bool blocked)
{
    // The exchange stores the new state and compares the old one. Without this return, each check
    // would start the blocker's animation anew.
    if (blocked == std::exchange(_isBlockerVisible, blocked))
        return;
    // The animation stops before the blocker is switched off, and below it runs only once the
    // blocker is on.
    if (!blocked && _blockerRunnable)
        _blockerRunnable->Stop();
    SetActive(_blocker, blocked);
    if (blocked && _blockerRunnable)
        _blockerRunnable->Run();
}

void AdsCounterButton::OnClick()
{
    if (!_isBlockerVisible)
        OnClickedEvent.Raise();
}

void AdsCounterButton::SetCounter(int current, int total)
{
    if (total > 0)
        _counter->SetText(Strings::GetCounter(current, total));
}

REFLECT(AdsCounterButton, Component)
{
    type.Field("counter", &AdsCounterButton::_counter).Optional();
    type.Field("button", &AdsCounterButton::_button);
    type.Field("blocker", &AdsCounterButton::_blocker);
    type.Field("blockerRunnable", &AdsCounterButton::_blockerRunnable).Optional();
}

} // namespace game
