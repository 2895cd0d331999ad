#pragma once

#include "core/names.h"

namespace platform
{
class Layers;
}

namespace game
{

/// The physics layers that the game's ray and overlap tests use, as masks with a bit for each layer.
class TagsLayers
{
public:
    static int GetInteractiveLayers(const Layers& layers);
    static int GetEyeContactObstaclesLayers(const Layers& layers);
    static int GetGroundLayers(const Layers& layers);
    static bool IsVehicleDamageContainsLayer(const Layers& layers, int layer);
    /// All but the bodies that only hurt ragdolls.
    static int GetVehicleExitObstaclesLayers(const Layers& layers);
    /// -1 when there is none.
    static int GetShowcaseLayer(const Layers& layers);
    /// Every layer that collides with this one.
    static int GetPhysicsLayerMask(const Layers& layers, int currentLayer);
};

} // namespace game
