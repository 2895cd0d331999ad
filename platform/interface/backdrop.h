#pragma once

#include "platform/interface/ui.h"

namespace platform
{

/// A picture that fills its element, whatever the shape of that: its longer side sticks out at both ends.
class Backdrop : public Image
{
    REFLECTED(Backdrop)
public:
    void Draw(UiPen& pen, const Placement& at) const override;
};

} // namespace platform
