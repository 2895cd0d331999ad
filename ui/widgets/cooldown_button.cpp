/*
 * Locks a button for a while after each click. The click starts a tween that switches the button
 * off, fills the progress image from 0 to 1 and switches the button on again at its end.
 */
#include "ui/widgets/cooldown_button.h"

#include "platform/game.h"

namespace game
{

void CooldownButton::WhenEnabled()
{
    // Disabling may cut a cooldown short, with the button locked and the image partly filled, so
    // enabling resets both to ready.
    _button->SetInteractable(true);
    _progress->SetFillAmount(1);
    _clicks.Add(_button->onClick, this, &CooldownButton::OnClick);
}

void CooldownButton::WhenDisabled()
{
    _clicks.Clear();
    _animation.Stop();
}

void CooldownButton::OnClick()
{
    // The ease is linear, so the image shows the share of time gone: with a cooldown of 4 seconds
    // it is a quarter full after 1.
    _animation = game().tweens().Value(0.0f, 1.0f,
                                       {.duration = _cooldown,
                                        .ease = Ease::Linear,
                                        .owner = life(),
                                        .onStart = [this] { _button->SetInteractable(false); },
                                        .onComplete = [this] { _button->SetInteractable(true); }},
                                       [this](float share) { _progress->SetFillAmount(share); });
}

REFLECT(CooldownButton, Component)
{
    type.Field("button", &CooldownButton::_button);
    type.Field("progress", &CooldownButton::_progress);
    type.Field("cooldown", &CooldownButton::_cooldown);
}

} // namespace game
