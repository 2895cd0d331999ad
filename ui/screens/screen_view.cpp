/*
 * Switches the view's object on or off first, then raises the event; a view no longer alive does
 * neither.
 */
#include "ui/screens/screen_view.h"

namespace game
{

void BaseScreenView::Show()
{
    if (!IsValid())
        return;
    object().SetActive(true);
    OnShowEvent.Raise();
}

void BaseScreenView::Hide()
{
    if (!IsValid())
        return;
    object().SetActive(false);
    OnHideEvent.Raise(true);
}

REFLECT(BaseScreenView, Component) {}

} // namespace game
