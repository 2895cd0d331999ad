#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

namespace game
{

/// Tells the scene whenever its object is switched on.
class EnableEvent : public Component
{
    REFLECTED(EnableEvent)
public:
    BoundEvent<> onEnable;
    void WhenEnabled() override { onEnable.Raise(); }
};

/// Tells of clicks on its object.
class MouseDownEvent : public Component, public PointerListener
{
    REFLECTED(MouseDownEvent)
public:
    Event<> OnMouseDownEvent;
    void OnPointerClick(const Pointer&) override { OnMouseDownEvent.Raise(); }
};

} // namespace game
