#pragma once

#include "platform/base/tweens.h"
#include "platform/interface/ui.h"

namespace platform
{

// Tweens of interface elements. `from` is the value when the tween begins, unless given.

Tween TweenAnchoredPosition(Element& element, Vector2 to, TweenSettings settings,
                            std::optional<Vector2> from = std::nullopt);
Tween TweenColor(Graphic& graphic, Color to, TweenSettings settings, std::optional<Color> from = std::nullopt);
Tween TweenOpacity(Element& element, float to, TweenSettings settings, std::optional<float> from = std::nullopt);
/// Swings the element by up to `strength` units about where it is then, and ends there.
Tween TweenShake(Element& element, Vector2 strength, TweenSettings settings);

} // namespace platform
