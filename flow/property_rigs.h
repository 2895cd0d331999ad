#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

/// One point of view onto a property.
class OverviewCameraRig : public Component
{
    REFLECTED(OverviewCameraRig)
};

/// A property that the player may look at from several sides.
class PropertyOverviewRig : public Component
{
    REFLECTED(PropertyOverviewRig)
public:
    std::vector<Handle<OverviewCameraRig>> cameras;
};

/// A property that presents itself.
class PropertyPresentRig : public Component
{
    REFLECTED(PropertyPresentRig)
};

} // namespace game
