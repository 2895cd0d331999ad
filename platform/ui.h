#pragma once

#include "platform/scene.h"
#include "platform/sprite.h"

#include <string>

namespace platform
{

class Canvas;
class UiPen;

/// Where an element lies on the screen: its pivot in pixels, its axes in pixels for each unit, its size in units.
struct Placement
{
    Vector2 origin;
    Vector2 xAxis{1, 0};
    Vector2 yAxis{0, 1};
    Vector2 size;
    Vector2 pivot;

    /// Units from the pivot.
    Rect rect() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }
    Vector2 ToScreen(Vector2 local) const { return origin + xAxis * local.x + yAxis * local.y; }
    Vector2 center() const { return ToScreen(rect().center()); }
    Vector2 ToLocal(Vector2 screen) const;
    bool Contains(Vector2 screen) const;
};

/// A rectangle of the interface. Its object adds order, switching, rotation about z and scale; its place comes from
/// here. Anchors are shares of the parent's size; everything else counts the canvas's units. Whatever is read is up
/// to date, also right after a change above it.
class Element : public Component
{
    REFLECTED(Element)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    Vector2 anchorMin() const { return _anchorMin; }
    Vector2 anchorMax() const { return _anchorMax; }
    Vector2 pivot() const { return _pivot; }
    /// Of the pivot, from where it would lie by the anchors alone.
    Vector2 anchoredPosition() const { return _position; }
    /// Added to the size between the anchors.
    Vector2 sizeDelta() const { return _size; }
    /// Of the lower left corner from the lower left anchor, and of the upper right corner from the upper right one.
    Vector2 offsetMin() const;
    Vector2 offsetMax() const;
    void SetAnchors(Vector2 min, Vector2 max);
    void SetPivot(Vector2 pivot);
    void SetAnchoredPosition(Vector2 position);
    void SetSizeDelta(Vector2 size);
    void SetOffsets(Vector2 min, Vector2 max);

    Vector2 size() const { return placement().size; }
    Rect rect() const { return placement().rect(); }
    /// Of the pivot, in pixels.
    Vector2 screenPosition() const { return placement().origin; }
    void SetScreenPosition(Vector2 position);
    virtual Placement placement() const;
    /// The nearest canvas above; null outside any.
    Canvas* canvas() const;

    /// Whether a pointer stops here instead of reaching what lies below.
    virtual bool catchesPointer() const { return false; }
    virtual void Draw(UiPen& /*pen*/, const Placement& /*at*/) const {}

protected:
    /// Has the interface look at this element again before it is drawn or touched.
    void Changed();

private:
    friend class Interface;
    Placement Within(const Placement& parent) const;

    Vector2 _anchorMin{0.5f, 0.5f};
    Vector2 _anchorMax{0.5f, 0.5f};
    Vector2 _pivot{0.5f, 0.5f};
    Vector2 _position;
    Vector2 _size{100, 100};
};

/// The root of a screen's elements, as large as the screen. Its unit is a share of the screen's height.
class Canvas : public Element
{
    REFLECTED(Canvas)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;
    Placement placement() const override;

    /// Higher ones lie on top; at equal order the one switched on last.
    int order() const { return _order; }
    void SetOrder(int order);
    /// Pixels for each unit.
    float scaleFactor() const;
    /// Off, nothing below is drawn or touched, while hooks and tweens go on.
    bool shown() const { return _shown; }
    void SetShown(bool shown);
    /// Off, pointers go through.
    bool touchable() const { return _touchable; }
    void SetTouchable(bool touchable);

private:
    int _order = 0;
    /// Units from the lower to the upper edge.
    float _height = 1080;
    bool _shown = true;
    bool _touchable = true;
};

/// A panel of one colour, or a sprite.
class Image : public Element
{
    REFLECTED(Image)
public:
    Sprite* sprite() const { return _sprite; }
    void SetSprite(Sprite* sprite);
    Color color() const { return _color; }
    void SetColor(Color color);
    /// Shows only so much of it, from the left.
    float fillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);
    /// Shades the colour for a while, as of a pressed button.
    void SetTint(float tint);

    bool catchesPointer() const override { return _catchesPointer; }
    void Draw(UiPen& pen, const Placement& at) const override;

private:
    Sprite* _sprite = nullptr;
    Color _color;
    float _fillAmount = 1;
    /// Round corners, in units.
    float _radius = 0;
    bool _catchesPointer = true;
    float _tint = 1;
};

ENUMERATION(TextAlignment, Left, Center, Right)

/// Lines of text, broken at the element's width. `<color=red>` and `<color=#RRGGBB>` last until `</color>`.
class Label : public Element
{
    REFLECTED(Label)
public:
    const std::string& text() const { return _text; }
    void SetText(std::string_view text);
    Color color() const { return _color; }
    void SetColor(Color color);
    float fontSize() const { return _fontSize; }
    void SetFontSize(float size);
    /// Units that the text takes without breaking its lines.
    Vector2 preferredSize() const;

    void Draw(UiPen& pen, const Placement& at) const override;

private:
    std::string _text;
    Color _color;
    float _fontSize = 32;
    bool _bold = false;
    TextAlignment _alignment = TextAlignment::Center;
};

} // namespace platform
