/*
 * Switches a discount view on and off, and registers the parts of both discount views as optional,
 * so that a layout may leave them out.
 */
#include "progression/discount/discount_views.h"

namespace game
{

void DiscountInfoView::SetActive(bool active)
{
    // The whole object is switched only here; with a container the object itself keeps its state.
    if (!discountContainer)
        return object().SetActive(active);
    discountContainer->SetActive(active);
    // Handed over as a handle, not dereferenced, because it may be missing even beside a discount
    // container.
    platform::SetActive(timerContainer, active);
}

REFLECT(DiscountInfoView, Component)
{
    type.Field("discountContainer", &DiscountInfoView::discountContainer).Optional();
    type.Field("timerContainer", &DiscountInfoView::timerContainer).Optional();
    type.Field("discount", &DiscountInfoView::discount).Optional();
    type.Field("timer", &DiscountInfoView::timer).Optional();
    type.Field("icon", &DiscountInfoView::icon).Optional();
    type.Field("title", &DiscountInfoView::title).Optional();
}

REFLECT(DiscountBannerView, Component)
{
    type.Field("image", &DiscountBannerView::image).Optional();
    type.Field("title", &DiscountBannerView::title).Optional();
    type.Field("description", &DiscountBannerView::description).Optional();
    type.Field("timer", &DiscountBannerView::timer).Optional();
}

} // namespace game
