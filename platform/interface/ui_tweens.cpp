/*
 * Starts tweens that move, fade, colour or shake interface elements. Each hands the game's tweens
 * two callbacks, one that notes the starting value and one that applies a share of the way through
 * the element's own setter. Position, opacity and colour share StartOn; the shake has no target
 * value and brings its own pair.
 */
#include "platform/interface/ui_tweens.h"

#include "platform/base/shake.h"
#include "platform/game.h"

namespace platform
{
namespace
{

// The curve may lead beyond both ends, but not a colour.

float Blend(float from, float to, float share) { return LerpUnclamped(from, to, share); }

// A share of 1.1 from 0 to 100 gives 110, so a curve can overshoot.
Vector2 Blend(Vector2 from, Vector2 to, float share) { return from + (to - from) * share; }

Color Blend(Color from, Color to, float share) { return Lerp(from, to, share); }

// Both callbacks hold the target by reference and must not outlive it, which is why its life goes
// along.
template <class T, class Value, class Get, class Set>
Tween StartOn(TweenKind kind, T& target, Value to, TweenSettings&& settings, std::optional<Value> from, Get get,
              Set set)
{
    // Shared, because the callbacks are separate copies and the second must see what the first
    // wrote.
    const auto start = std::make_shared<Value>();
    return target.game().tweens().Start(
        kind, target.life(), std::move(settings), [=, &target] { *start = from ? *from : (target.*get)(); },
        [=, &target](float share) { (target.*set)(Blend(*start, to, share)); });
}

} // namespace

Tween TweenAnchoredPosition(Element& element, Vector2 to, TweenSettings settings, std::optional<Vector2> from)
{
    return StartOn(TweenKind::AnchoredPosition, element, to, std::move(settings), from, &Element::anchoredPosition,
                   &Element::SetAnchoredPosition);
}

Tween TweenOpacity(Element& element, float to, TweenSettings settings, std::optional<float> from)
{
    return StartOn(TweenKind::Alpha, element, to, std::move(settings), from, &Element::opacity, &Element::SetOpacity);
}

Tween TweenColor(Graphic& graphic, Color to, TweenSettings settings, std::optional<Color> from)
{
    return StartOn(TweenKind::Color, graphic, to, std::move(settings), from, &Graphic::color, &Graphic::SetColor);
}

Tween TweenShake(Element& element, Vector2 strength, TweenSettings settings)
{
    const auto start = std::make_shared<Vector2>();
    return element.game().tweens().Start(
        TweenKind::Shake, element.life(), std::move(settings), [=, &element] { *start = element.anchoredPosition(); },
        [=, &element](float share) {
            const Vector3 swing = ShakeAt(share);
            // Counted from the noted start, not from the current position, so that swings do not
            // add up.
            element.SetAnchoredPosition(*start + Vector2{strength.x * swing.x, strength.y * swing.y});
        });
}

} // namespace platform
