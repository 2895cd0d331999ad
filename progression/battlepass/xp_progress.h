#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

#include <functional>

namespace game
{

/// Leads a bar to where the player's experience has come to, a little beyond it and back.
class XpProgress
{
public:
    ~XpProgress() { Stop(); }
    /// Nothing when it is on its way there already. `step` gets each value, `end` is called after the last.
    void Run(const Slider& bar, float target, std::function<void(float)> step, std::function<void()> end);
    void Stop() { _tween.Stop(); }

private:
    Tween _tween;
    float _target = 0;
};

} // namespace game
