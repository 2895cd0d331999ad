#pragma once

#include "platform/base/events.h"
#include "platform/data/phrase.h"
#include "platform/picture/sprite.h"
#include "platform/scene/scene.h"

#include <concepts>
#include <optional>
#include <string>
#include <vector>

namespace platform
{

class CameraTexture;
class Canvas;
class Interface;
class Stack;
class UiEffect;
class UiPen;

/// How the plane of a canvas in the world appears on the screen.
struct Projection
{
    /// Screen x, screen y and depth, each of (x, y, 1) on the plane; x and y are still to be divided by
    /// depth.
    Vector3 rows[3];

    float DepthOf(Vector2 onPlane) const { return Dot(rows[2], {onPlane.x, onPlane.y, 1}); }
    Vector2 ToScreen(Vector2 onPlane) const;
    /// None where the plane is seen from its edge or lies behind the camera.
    std::optional<Vector2> ToPlane(Vector2 screen) const;
};

/// Where an element lies on its canvas: its pivot in pixels, its axes in pixels for each unit, its size in
/// units.
struct Placement
{
    Vector2 origin;
    Vector2 xAxis{1, 0};
    Vector2 yAxis{0, 1};
    Vector2 size;
    Vector2 pivot;
    /// Only of a canvas in the world, whose plane is not the screen's.
    const Projection* projection = nullptr;

    /// Units from the pivot.
    Rect rect() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }
    Vector2 ToPlane(Vector2 local) const { return origin + xAxis * local.x + yAxis * local.y; }
    Vector2 ToScreen(Vector2 local) const { return projection ? projection->ToScreen(ToPlane(local)) : ToPlane(local); }
    Vector2 center() const { return ToScreen(rect().center()); }
    /// None when the element has shrunk to nothing or its plane cannot be seen there.
    std::optional<Vector2> Find(Vector2 screen) const;
    /// The pivot where there is none.
    Vector2 ToLocal(Vector2 screen) const { return Find(screen).value_or(Vector2::Zero); }
    bool Contains(Vector2 screen) const;
    /// Pixels around all four corners.
    Rect ScreenBox() const;
};

/// A rectangle of the interface. Its object adds order, switching, rotation about z and scale; its place
/// comes from here. Anchors are shares of the parent's size; everything else counts the canvas's units.
/// Whatever is read is up to date, also right after a change above it.
class Element : public Component
{
    REFLECTED(Element)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    Vector2 anchorMin() const { return Arranged()._anchorMin; }
    Vector2 anchorMax() const { return Arranged()._anchorMax; }
    Vector2 pivot() const { return _pivot; }
    /// Of the pivot, from where it would lie by the anchors alone.
    Vector2 anchoredPosition() const { return Arranged()._position; }
    /// Added to the size between the anchors.
    Vector2 sizeDelta() const { return Arranged()._size; }
    /// Of the lower left corner from the lower left anchor, and of the upper right corner from the upper
    /// right one.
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
    Vector2 screenPosition() const { return placement().ToScreen({}); }
    void SetScreenPosition(Vector2 position);
    virtual Placement placement() const;
    /// The nearest canvas above; null outside any.
    Canvas* canvas() const;

    /// Of the element and all below it.
    float opacity() const { return _opacity; }
    void SetOpacity(float opacity);
    /// Off, pointers go through the element and all below it.
    bool touchable() const { return _touchable; }
    void SetTouchable(bool touchable);

    /// Whether a pointer stops here instead of reaching what lies below.
    virtual bool catchesPointer() const { return false; }
    virtual void Draw(UiPen& /*pen*/, const Placement& /*at*/) const {}

protected:
    /// Has the interface place the elements anew before they are drawn or touched.
    void Changed();
    /// Has the interface only draw them anew.
    void Repaint();

private:
    friend Interface;
    friend Stack;
    friend UiEffect;
    /// Of the element above, or of nothing.
    Placement outerPlacement() const;
    Placement Within(const Placement& parent) const;
    /// This, after everything that decides on its size and place has done so.
    const Element& Arranged() const;
    /// Has the stack around this element, if there is one, line up its elements anew.
    void Resized();
    void LineUp(Vector2 anchorMin, Vector2 anchorMax, Vector2 position, Vector2 size);

    Vector2 _anchorMin{0.5f, 0.5f};
    Vector2 _anchorMax{0.5f, 0.5f};
    Vector2 _pivot{0.5f, 0.5f};
    Vector2 _position;
    Vector2 _size{100, 100};
    float _opacity = 1;
    bool _touchable = true;
    /// Cuts off what lies below it and sticks out.
    bool _clips = false;
    std::vector<UiEffect*> _effects;
    /// Which has lined it up last.
    Handle<Stack> _stack;
};

/// An element or a row of elements whose size follows from what it holds. Worked out when something is read.
class Fitting
{
public:
    virtual ~Fitting() = default;
    virtual void Fit() = 0;
    /// Whether it has to be worked out again when elements above have become wider.
    virtual bool followsWidth() const { return false; }

private:
    friend Interface;
    bool _isStale = false;
};

ENUMERATION(CanvasSpace,
            /// On the screen, above everything else.
            Overlay,
            /// On the screen, below the overlays, and only while a camera is on.
            Camera,
            /// Where its object stands in the world, `size` of the object's units large.
            World)

/// The root of a screen's elements. On the screen it is as large as that, and its unit is a share of the
/// height, or in a narrow window of the width.
class Canvas : public Element
{
    REFLECTED(Canvas)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;
    Placement placement() const override;

    CanvasSpace space() const { return _space; }
    /// Higher ones lie on top; at equal order the one switched on last, in the world the nearest.
    int order() const { return _order; }
    void SetOrder(int order);
    /// Pixels for each unit.
    float scaleFactor() const;
    /// Whether things between it and the camera keep pointers from it. Only a canvas in the world has any.
    bool blockedByWorld() const { return _blockedByWorld; }

private:
    friend Interface;
    bool LiesBelow(const Canvas& other) const;

    CanvasSpace _space = CanvasSpace::Overlay;
    int _order = 0;
    /// Units from the lower to the upper edge of the screen, in a narrow window more.
    float _height = 1080;
    bool _blockedByWorld = false;
    /// For the placements that point to it.
    mutable Projection _projection;
};

/// An element of one colour.
class Graphic : public Element
{
    REFLECTED(Graphic)
public:
    Color color() const { return _color; }
    void SetColor(Color color);

private:
    Color _color;
};

ENUMERATION(ImageFill, FromLeft,
            /// Clockwise from the top.
            Around)

/// A panel, or a sprite.
class Image : public Graphic
{
    REFLECTED(Image)
public:
    const Sprite* sprite() const { return _sprite; }
    void SetSprite(const Sprite* sprite);
    /// Shown instead of the sprite, or none.
    const CameraTexture* texture() const { return _texture; }
    void SetTexture(const CameraTexture* texture);
    /// Shows only so much of it.
    float fillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);
    /// Shades the colour for a while, as of a pressed button.
    void SetTint(float tint);

    bool catchesPointer() const override { return _catchesPointer; }
    void Draw(UiPen& pen, const Placement& at) const override;

private:
    const Sprite* _sprite = nullptr;
    const CameraTexture* _texture = nullptr;
    float _fillAmount = 1;
    ImageFill _fill = ImageFill::FromLeft;
    /// Round corners, in units.
    float _radius = 0;
    /// Of a light edge around a panel, which is seen by night too; in units.
    float _rim = 0;
    bool _catchesPointer = true;
    float _tint = 1;
};

ENUMERATION(TextAlignment, Left, Center, Right)

/// Lines of text, broken at the element's width and drawn smaller, down to half, where they would stick out.
/// `<color=red>` and `<color=#RRGGBB>` last until `</color>`.
class Label : public Graphic, public Fitting
{
    REFLECTED(Label)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    const std::string& text() const { return _text; }
    void SetText(std::string_view text);
    /// Writes it anew whenever the player chooses another language.
    void SetText(const std::same_as<Phrase> auto& phrase) { SetPhrase(phrase); }

    void Draw(UiPen& pen, const Placement& at) const override;
    void Fit() override;
    bool followsWidth() const override { return !_fitsWidth; }

private:
    void SetPhrase(const Phrase& phrase);
    void Translate();
    void Write(std::string_view text);

    std::string _text;
    /// What `text` was made of, if the language matters to it.
    Phrase _phrase;
    Subscription _languageChanged;
    bool _followsLanguage = false;
    float _fontSize = 32;
    bool _bold = false;
    TextAlignment _alignment = TextAlignment::Center;
    /// For texts from outside: draws tags as they stand.
    bool _literal = false;
    /// Gives the element the size of its text.
    bool _fitsWidth = false;
    bool _fitsHeight = false;
};

} // namespace platform
