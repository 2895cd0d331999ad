#pragma once

#include "core/names.h"
#include "platform/data/channels.h"

namespace platform
{
class CameraTexture;
}

namespace game
{

class MiniMapManagerData : public Asset
{
    REFLECTED(MiniMapManagerData)
public:
    /// After the start.
    float defaultZoom = 40;
    float miniMapIconSizeMultiplier = 1;
    float fullMapIconSizeMultiplier = 2;
    // What the map's camera draws into for the large and for the small map.
    CameraTexture* highResolutionTexture = nullptr;
    CameraTexture* lowResolutionTexture = nullptr;
    // Whoever wants the map raises them.
    VoidChannel* mapOpenEvent = nullptr;
    VoidChannel* mapCloseEvent = nullptr;
};

} // namespace game
