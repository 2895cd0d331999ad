/*
 * Turns pointer calls into down, delta and up events for whoever moves the model, and passes on
 * presses of the close button while the screen is enabled.
 */
#include "shop/screen/unite_shop_screen.h"

namespace game
{

void UniteSwipeController::OnPointerDown(const Pointer&)
{
    _isPointerDown = true;
    OnPointerDownEvent.Raise();
    OnPointerDeltaEvent.Raise({});
}

void UniteSwipeController::OnPointerDrag(const Pointer& pointer)
{
    // A movement of 30 at a scale factor of 2 goes out as 15.
    if (_isPointerDown)
        OnPointerDeltaEvent.Raise(pointer.movement / object().Find<Element>()->canvas()->scaleFactor());
}

void UniteSwipeController::Finish()
{
    // Lifting the pointer and disabling the component both end here; the exchange lets one press
    // raise the up event only once.
    if (!std::exchange(_isPointerDown, false))
        return;
    OnPointerDeltaEvent.Raise({});
    OnPointerUpEvent.Raise();
}

void UniteShopScreen::WhenEnabled()
{
    _clicks.Add(closeButton->onClick.Subscribe([this] { OnCloseEvent.Raise(); }));
}

REFLECT(UniteSwipeController, Component) {}

REFLECT(UniteShopScreen, Component)
{
    FIELDS(UniteShopScreen, categories, offers, catalog, skins, specials, purchases, lowBalanceWidget, closeButton,
           showRunnable, hideRunnable, contentPanel, swipeController, amountObservers, clickFeedback, purchaseFeedback,
           deficitFeedback, confirmFeedback)
}

} // namespace game
