/*
 * Shows a bubble over a target and counts its time down after each frame, hiding it when the time
 * is up or the target is gone or inactive.
 */
#include "ui/widgets/message_bubble.h"

#include "platform/game.h"

namespace game
{

void MessageBubble::Show(const Handle<Object>& target, float duration)
{
    _activated = true;
    _duration = duration;
    _target = target;
    sticker->SetTarget(target);
    show->Run();
}

void MessageBubble::Hide()
{
    // Ends the countdown; otherwise AfterFrame would run the hide animation again on every frame.
    _activated = false;
    hide->Run();
}

void MessageBubble::AfterFrame()
{
    if (!_activated)
        return;
    const bool isThere = _target && _target->active();
    _duration -= game().clock().frameTime();
    if (!isThere || _duration <= 0)
        Hide();
}

REFLECT(MessageBubble, Component) { FIELDS(MessageBubble, sticker, show, hide) }

} // namespace game
