#pragma once

#include "platform/scene/scene.h"

namespace platform
{

struct ColorAdjustments
{
    REFLECTED(ColorAdjustments)
    /// In stops: each doubles the light.
    float postExposure = 0;
    /// Percent, -100 for plain grey.
    float contrast = 0;
};

/// What the finished picture of the whole scene goes through, while post-processing is on.
class Volume : public Component
{
    REFLECTED(Volume)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    ColorAdjustments colorAdjustments;
    // Off, that part of them leaves the picture as it is.

    bool overridesExposure = true;
    bool overridesContrast = true;

    ColorAdjustments applied() const;
};

} // namespace platform
