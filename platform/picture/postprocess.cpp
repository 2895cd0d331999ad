#include "platform/picture/postprocess.h"

#include "platform/game.h"
#include "platform/picture/render.h"

namespace platform
{

void Volume::WhenEnabled() { game().rendering()._volumes.push_back(this); }

void Volume::WhenDisabled() { std::erase(game().rendering()._volumes, this); }

ColorAdjustments Volume::applied() const
{
    return {overridesExposure ? colorAdjustments.postExposure : 0, overridesContrast ? colorAdjustments.contrast : 0};
}

REFLECT_FIELDS(ColorAdjustments, postExposure, contrast)

REFLECT(Volume, Component) { FIELDS(Volume, colorAdjustments, overridesExposure, overridesContrast) }

} // namespace platform
