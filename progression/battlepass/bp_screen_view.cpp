#include "progression/battlepass/bp_screen_view.h"

namespace game
{

void BpScreenView::Dispose()
{
    if (std::exchange(_isDisposedByUser, true))
        return;
    object().Destroy();
}

void BpScreenView::WhenDestroyed()
{
    if (!std::exchange(_isDisposedByUser, true))
        OnDisposedEvent.Raise();
}

REFLECT(BpScreenView, Component) { FIELDS(BpScreenView, title, timer, closeButton) }

} // namespace game
