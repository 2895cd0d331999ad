#pragma once

#include "platform/tweens.h"
#include "platform/ui.h"

namespace platform
{

/// Moves an element's anchored position. `from` is where it stands when the tween begins, unless given.
Tween TweenAnchoredPosition(Element& element, Vector2 to, TweenSettings settings,
                            std::optional<Vector2> from = std::nullopt);

} // namespace platform
