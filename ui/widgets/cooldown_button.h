#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/interface/widgets.h"

namespace game
{

/// Lets its button answer again only some time after a click.
class CooldownButton : public Component
{
    REFLECTED(CooldownButton)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void OnClick();

    Handle<Button> _button;
    /// Fills while it waits.
    Handle<Image> _progress;
    /// Seconds.
    float _cooldown = 1;
    Tween _animation;
    Subscriptions _clicks;
};

} // namespace game
