#pragma once

#include "platform/gl/switches.h"
#include "platform/painter/hiding.h"

namespace platform
{

/// Until its end nothing is drawn outside of the area.
class Limit
{
public:
    explicit Limit(const Hiding::Area& area);

private:
    GlSwitch _scissor{GL_SCISSOR_TEST};
};

} // namespace platform
