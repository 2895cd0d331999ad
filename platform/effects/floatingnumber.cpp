#include "platform/effects/floatingnumber.h"

#include "platform/effects/effects.h"
#include "platform/game.h"
#include "platform/interface/interface.h"
#include "platform/physics/physics.h"
#include "platform/picture/camera.h"
#include "platform/picture/render.h"
#include "platform/scene/layers.h"

#include <array>
#include <charconv>

namespace platform
{

FloatingNumber::Number& FloatingNumber::Spawn(Vector3 position, int value)
{
    // To the other side than the last one, which it would cover.
    const float side = !_numbers.empty() && _numbers.back().drift > 0 ? -1.0f : 1.0f;
    const float drift = side * game().rendering().effects().random().Float(0.1f, 0.7f);
    return _numbers.emplace_back(value, position, game().clock().exactTime(), drift, Color());
}

void FloatingNumber::Show(Vector3 position, int value, Color color, bool hasSecondText)
{
    Number& number = Spawn(position, value);
    number.color = color;
    number.hasSecondText = hasSecondText;
}

void FloatingNumber::WhenEnabled()
{
    Element::WhenEnabled();
    _hidingMask = game().layers().Mask(hiddenBy);
}

void FloatingNumber::WhenDisabled()
{
    _numbers.clear();
    Element::WhenDisabled();
}

void FloatingNumber::AfterFrame()
{
    if (_numbers.empty())
        return;
    const double time = game().clock().exactTime();
    std::erase_if(_numbers, [&](const Number& number) { return time - number.birth >= double(life); });
    if (const Camera* const camera = game().screen().mainCamera(); camera && _hidingMask != 0)
    {
        const Vector3 eye = camera->object().position();
        for (Number& number : _numbers)
        {
            const Vector3 way = number.position - eye;
            number.isHidden = bool(game().physics().Ray(eye, Normalized(way), Length(way), _hidingMask));
        }
    }
    Repaint();
}

void FloatingNumber::Draw(UiPen& pen, const Placement& at) const
{
    const Camera* const camera = game().screen().mainCamera();
    if (!camera)
        return;
    for (const Number& number : _numbers)
    {
        const float share = Clamp01(float(game().clock().exactTime() - number.birth) / life);
        // Fast at first, as if thrown.
        const float way = 1 - (1 - share) * (1 - share);
        const Vector3 aside = camera->object().right() * number.drift;
        const Vector3 point = camera->WorldToScreen(number.position + (Vector3::Up + aside) * (rise * way));
        if (point.z <= 0 || number.isHidden)
            continue;
        // It springs up and settles; far ones are smaller, but can be read.
        const float spring = 1 + 0.5f * Clamp01(1 - share * 8);
        const float size = fontSize * spring * Clamp(10 / point.z, 0.5f, 1);
        Color color = number.color;
        color.a *= Clamp01((1 - share) * 2.5f);
        const Color shade{0, 0, 0, color.a * 0.6f};

        // Whoever stands close has his head above the screen's edge.
        Vector2 top = at.ToLocal({point.x, point.y});
        top.y = std::min(top.y, at.rect().max().y - size);
        const auto write = [&](std::string_view text, float height, float below) {
            const Vector2 middle = top - Vector2{0, below};
            const Rect place{middle.x - 300, middle.y - height, 600, height * 2};
            // Dark edges on both sides, or a white one would be lost before a speech bubble.
            for (const float edge : {height * 0.06f, height * -0.04f})
                pen.Text(at, {place.x + edge, place.y - edge, place.width, place.height}, text,
                         {.size = height, .bold = true, .color = shade});
            pen.Text(at, place, text, {.size = height, .bold = true, .color = color});
        };
        std::array<char, 12> digits;
        const char* const end = std::to_chars(digits.begin(), digits.end(), number.value).ptr;
        write({digits.data(), end}, size, 0);
        if (number.hasSecondText && !secondText.empty())
            write(secondText, size * 0.5f, size * 0.8f);
    }
}

REFLECT(FloatingNumber, Element)
{
    FIELDS(FloatingNumber, fontSize, secondText, life, rise, hiddenBy)
    type.Operation("Show", &FloatingNumber::Show);
}

} // namespace platform
