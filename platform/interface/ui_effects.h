#pragma once

#include "platform/interface/ui.h"
#include "platform/interface/ui_drawing.h"

#include <functional>
#include <span>

namespace platform
{

/// Whether an effect changes the element itself or a copy of it.
enum class UiLayer
{
    Below,
    Own,
    Above,
};

/// Changes how the element on its object is drawn.
class UiEffect : public Component
{
    REFLECTED(UiEffect)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    virtual UiLayer layer() const { return UiLayer::Own; }
    virtual void Change(std::span<UiVertex> vertices, const Placement& at) const = 0;
    /// Makes the copy for another layer than the element's own.
    virtual void Copy(UiPen& /*pen*/, const Placement& at, const std::function<std::span<UiVertex>()>& draw) const
    {
        Change(draw(), at);
    }

protected:
    void Repaint();
};

/// Tints an element from one colour to another.
class Gradient : public UiEffect
{
    REFLECTED(Gradient)
public:
    Color from() const { return _from; }
    void SetFrom(Color color);
    Color to() const { return _to; }
    void SetTo(Color color);
    float angle() const { return _angle; }
    void SetAngle(float degrees);
    void SetOffset(float offset);

    void Change(std::span<UiVertex> vertices, const Placement& at) const override;

private:
    Color _from;
    Color _to;
    /// Degrees from "to the right", counter-clockwise.
    float _angle = -90;
    /// Moves the middle by this share of half the way: 1 shows the first colour alone, -1 the second.
    float _offset = 0;
};

/// A copy in one colour, a little aside.
class DropShadow : public UiEffect
{
    REFLECTED(DropShadow)
public:
    Color color() const { return _color; }
    void SetColor(Color color);

    UiLayer layer() const override { return UiLayer::Below; }
    void Change(std::span<UiVertex> vertices, const Placement& at) const override;

private:
    Color _color{0, 0, 0, 0.5f};
    /// Units.
    Vector2 _distance{3, -3};
};

/// A gloss that runs across the element again and again, also while the game's time stands still.
class Shine : public UiEffect
{
    REFLECTED(Shine)
public:
    void AfterFrame() override;
    UiLayer layer() const override { return UiLayer::Above; }
    void Change(std::span<UiVertex> vertices, const Placement& at) const override;
    void Copy(UiPen& pen, const Placement& at, const std::function<std::span<UiVertex>()>& draw) const override;

private:
    /// How far the middle of the gloss is from the element's pivot along its way, and half its width. Units.
    struct Band
    {
        Vector2 direction;
        float middle;
        float half;
    };
    Band BandOn(const Placement& at) const;

    Color _color{1, 1, 1, 0.6f};
    /// Seconds that it takes, and from its end to the next.
    float _duration = 0.7f;
    float _pause = 1.3f;
    /// Share of the way that is covered at once.
    float _width = 0.25f;
    /// Of its way; 1 when it has run through.
    float _share = 1;
};

/// Covers the screen, or whatever it lies over, by a pattern that closes from left to right.
class ScreenTransition : public Graphic
{
    REFLECTED(ScreenTransition)
public:
    /// 0 lets everything through, pointers too; 1 covers all.
    float effectFactor() const { return _effectFactor; }
    void SetEffectFactor(float factor);

    bool catchesPointer() const override { return _effectFactor > 0; }
    void Draw(UiPen& pen, const Placement& at) const override;

private:
    float _effectFactor = 0;
    /// Of a part of the pattern, in units.
    float _cell = 120;
};

/// Takes the colour out of panels, icons and texts, as of what cannot be had yet. Photographs keep theirs.
class Greying : public UiEffect
{
    REFLECTED(Greying)
public:
    void Change(std::span<UiVertex> vertices, const Placement& at) const override;
};

} // namespace platform
