#pragma once

#include "core/names.h"
#include "platform/interface/ui.h"

namespace game
{

/// The discount on one product. Each of its parts may be missing.
class DiscountInfoView : public Component
{
    REFLECTED(DiscountInfoView)
public:
    /// These two alone are shown and hidden, where there are any; else the whole view.
    Handle<Object> discountContainer;
    Handle<Object> timerContainer;
    Handle<Label> discount;
    Handle<Label> timer;
    Handle<Image> icon;
    Handle<Label> title;

    void SetActive(bool active);
};

/// Tells of the discount event on a page of the shop.
class DiscountBannerView : public Component
{
    REFLECTED(DiscountBannerView)
public:
    Handle<Image> image;
    Handle<Label> title;
    Handle<Label> description;
    Handle<Label> timer;
};

} // namespace game
