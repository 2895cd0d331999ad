/*
 * Opens and closes a screen that a derived presenter builds in Create, and wires its close and
 * help buttons. Hide calls Release, raises OnHideEvent and ends in Dispose, which drops the
 * subscriptions and destroys the screen. Dispose by itself does neither of the first two.
 */
#include "progression/partner/hamster_screen.h"

#include "flow/event_machine.h"
#include "platform/effects/feedback.h"
#include "platform/game.h"
#include "platform/services/device.h"
#include "progression/partner/hamster_service_data.h"

namespace game
{

void HamsterScreenPresenter::Show()
{
    if (_isVisible)
        return;
    _screen = Create();
    _isVisible = true;
    // Without an address there is no page to open, so both buttons are hidden.
    for (const Handle<Button>& help : {_screen->helpIconButton, _screen->helpLinkButton})
        SetActive(help, !_data.instructionUrl.empty());
    _clicks.Add(_screen->closeButton->onClick, this, &HamsterScreenPresenter::Hide);
    _clicks.Add(_screen->helpIconButton->onClick, this, &HamsterScreenPresenter::OnHelpIconClicked);
    _clicks.Add(_screen->helpLinkButton->onClick, this, &HamsterScreenPresenter::OnHelpLinkClicked);
    // What follows a closing must not meet a scene that is on its way out.
    _clicks.Add(_screen->OnRemovedEvent.Subscribe([this] { _game.dispatcher().Post(_life, [this] { Hide(); }); }));
    _screen->openFeedbacks->Play();
    OnShowEvent.Raise();
}

void HamsterScreenPresenter::Hide()
{
    if (!_isVisible)
        return;
    // Set before the others are told, so that a nested Hide returns at once.
    _isVisible = false;
    Release();
    OnHideEvent.Raise();
    // Empty when the scene has already taken the screen with it.
    if (_screen)
        _screen->clickFeedbacks->PlayApart();
    Dispose();
}

void HamsterScreenPresenter::Dispose()
{
    _isVisible = false;
    // Must precede Destroy, or the removal would post another Hide.
    _clicks.Clear();
    Destroy(_screen);
}

void HamsterScreenPresenter::OnHelpIconClicked()
{
    OnShowHelp();
    _events.FireSimpleEvent("youtubeLinkClicked_infoButton");
}

void HamsterScreenPresenter::OnHelpLinkClicked()
{
    OnShowHelp();
    _events.FireSimpleEvent("youtubeLinkClicked_textLink");
}

void HamsterScreenPresenter::OnShowHelp() { _game.device().OpenPage(_data.instructionUrl); }

REFLECT(HamsterScreen, Component)
{
    FIELDS(HamsterScreen, closeButton, helpIconButton, helpLinkButton, clickFeedbacks, openFeedbacks)
}

} // namespace game
