#include "platform/ui_tweens.h"

#include "platform/game.h"

namespace platform
{

Tween TweenAnchoredPosition(Element& element, Vector2 to, TweenSettings settings, std::optional<Vector2> from)
{
    const auto start = std::make_shared<Vector2>();
    return element.game().tweens().Start(
        TweenKind::AnchoredPosition, element.life(), std::move(settings),
        [=, &element] { *start = from.value_or(element.anchoredPosition()); },
        [=, &element](float share) { element.SetAnchoredPosition(*start + (to - *start) * share); });
}

} // namespace platform
