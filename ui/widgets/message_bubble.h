#pragma once

#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/camera_faced_sticker.h"

namespace game
{

/// A speech bubble over somebody for a while. It closes when he is switched off.
class MessageBubble : public Component
{
    REFLECTED(MessageBubble)
public:
    Handle<CameraFacedSticker> sticker;
    Handle<AbstractRunnable> show;
    Handle<AbstractRunnable> hide;

    /// Seconds of game time.
    void Show(const Handle<Object>& target, float duration);
    void Hide();

    void AfterFrame() override;

private:
    Handle<Object> _target;
    bool _activated = false;
    float _duration = 0;
};

} // namespace game
