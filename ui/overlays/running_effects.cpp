/*
 * Keeps a canvas enabled while at least one effect runs and nothing covers it; an effect's
 * destructor gives back the count its constructor took.
 */
#include "ui/overlays/running_effects.h"

#include <algorithm>

namespace game
{

void RunningEffects::Raise()
{
    ++_count;
    Show();
}

void RunningEffects::Lower()
{
    // Stops at zero, so that a surplus call cannot swallow a later Raise.
    _count = std::max(_count - 1, 0);
    Show();
}

void RunningEffects::Cover(bool covered)
{
    _isCovered = covered;
    Show();
}

void RunningEffects::Show()
{
    if (_canvas)
        _canvas->SetEnabled(_count > 0 && !_isCovered);
}

RunningEffect::~RunningEffect()
{
    for (Tween& tween : _tweens)
        tween.Stop();
    if (_end)
        _end();
    _effects->Lower();
}

} // namespace game
