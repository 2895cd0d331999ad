/*
 * Raises press and release events from the pointer, before the two flags change, so listeners
 * still read the old flags.
 */
#include "player/controls/ui_button.h"

namespace game
{

void UIButton::OnPointerDown(const Pointer&)
{
    OnButtonDown.Raise();
    PointerDown = true;
    PointerUp = false;
}

void UIButton::OnPointerUp(const Pointer&)
{
    OnButtonUp.Raise();
    PointerDown = false;
    PointerUp = true;
}

REFLECT(UIButton, Component) { FIELDS(UIButton, OnButtonDown, OnButtonUp) }

} // namespace game
