#pragma once

#include "platform/interface/ui.h"
#include "platform/interface/ui_drawing.h"

#include <span>

namespace platform
{

/// Changes how the element on its object is drawn.
class UiEffect : public Component
{
    REFLECTED(UiEffect)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    /// Draws the element once more below itself and changes only that copy.
    virtual bool isBelow() const { return false; }
    virtual void Change(std::span<UiVertex> vertices, const Placement& at) const = 0;
};

/// Tints an element from one colour to another.
class Gradient : public UiEffect
{
    REFLECTED(Gradient)
public:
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
    bool isBelow() const override { return true; }
    void Change(std::span<UiVertex> vertices, const Placement& at) const override;

private:
    Color _color{0, 0, 0, 0.5f};
    /// Units.
    Vector2 _distance{3, -3};
};

/// Takes the colour out of panels, icons and texts, as of what cannot be had yet. Photographs keep theirs.
class Greying : public UiEffect
{
    REFLECTED(Greying)
public:
    void Change(std::span<UiVertex> vertices, const Placement& at) const override;
};

} // namespace platform
