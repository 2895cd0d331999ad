#pragma once

#include "platform/data/bound_event.h"
#include "platform/interface/interface.h"

namespace platform
{

/// Shows a part of something larger, which a finger pulls or the mouse's wheel turns. Its own element is the view and
/// should clip; the content lies right below it.
class ScrollView : public Component, public PointerListener
{
    REFLECTED(ScrollView)
public:
    void WhenEnabled() override;
    void OnPointerDown(const Pointer&) override;
    void OnPointerDrag(const Pointer& pointer) override;
    void OnPointerUp(const Pointer&) override { _isHeld = false; }
    bool Follows(Vector2 movement) const override;
    /// While there is more than it shows.
    bool OnWheel(Vector2 position, Vector2 notches) override;
    void AfterFrame() override;

    Element& viewport() const { return *object().Find<Element>(); }
    Element& content() const { return *_content; }
    /// 0 shows the left or lower end, 1 the right or upper one. A content that fits in stands at 0.
    Vector2 normalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    /// For the content, so that the pivot of something in it comes to lie on the content's pivot of now.
    Vector2 PositionShowing(const Element& item) const;

    /// With the normalised position; also for moves by code and by tweens.
    BoundEvent<Vector2> onValueChanged;

private:
    /// In the view's units.
    Rect contentRect() const;
    /// From here to the nearest place where the content fills the view.
    Vector2 WayBack() const;

    Handle<Element> _content;
    bool _horizontal = false;
    bool _vertical = true;
    /// Units for each notch of the wheel. Where half an entry would mislead it is a whole one.
    float _notch = 130;
    bool _isHeld = false;
    /// Units a second, after a finger has let go.
    Vector2 _speed;
    /// Units that the wheel still moves it.
    Vector2 _way;
    Vector2 _shown;
};

} // namespace platform
