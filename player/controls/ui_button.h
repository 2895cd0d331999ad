#pragma once

#include "core/names.h"
#include "platform/data/bound_event.h"
#include "platform/interface/interface.h"

namespace game
{

/// A button of the game's controls: what counts is how long it is held.
class UIButton : public Component, public PointerListener
{
    REFLECTED(UIButton)
public:
    void OnPointerDown(const Pointer&) override;
    void OnPointerUp(const Pointer&) override;

    BoundEvent<> OnButtonDown;
    BoundEvent<> OnButtonUp;
    bool PointerDown = false;
    bool PointerUp = false;
};

} // namespace game
