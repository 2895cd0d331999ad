#pragma once

#include "platform/interface/ui.h"

namespace platform
{

/// Room between a rectangle's edges and what it holds, in units.
struct Padding
{
    REFLECTED(Padding)
    float left = 0;
    float right = 0;
    float top = 0;
    float bottom = 0;
};

ENUMERATION(StackDirection, Right, Down)

/// Lines up the elements right below its own, in their order. They keep their sizes; their places follow from
/// here.
class Stack : public Component, public Fitting
{
    REFLECTED(Stack)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    void SetSpacing(float spacing);
    const Padding& padding() const { return _padding; }

    void Fit() override;
    /// After a change of what it holds; elements tell of theirs by themselves.
    void Refresh();

private:
    /// What the elements take, with spacing and padding.
    Vector2 contentSize() const;

    StackDirection _direction = StackDirection::Down;
    float _spacing = 0;
    Padding _padding;
    /// Where the elements lie within the rectangle, together and each across the row: (0, 1) is the upper
    /// left.
    Vector2 _alignment{0, 1};
    /// Makes every element as wide as a column, or as high as a row.
    bool _stretches = false;
    /// Gives the own element the size of its contents.
    bool _fitsWidth = false;
    bool _fitsHeight = false;
};

} // namespace platform
