#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

/// One point of view onto a property, with what is to be said about it.
class OverviewCameraRig : public Component
{
    REFLECTED(OverviewCameraRig)
public:
    WordIDs title = NoText;
    WordIDs text = NoText;
};

/// A property that the player may look at from several sides.
class PropertyOverviewRig : public Component
{
    REFLECTED(PropertyOverviewRig)
public:
    std::vector<Handle<OverviewCameraRig>> cameras;

    /// Begins the tour.
    void Overview();
};

/// A property that presents itself.
class PropertyPresentRig : public Component
{
    REFLECTED(PropertyPresentRig)
public:
    Handle<Object> cameraPosition;

    void Present();
};

} // namespace game
