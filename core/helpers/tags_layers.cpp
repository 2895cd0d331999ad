/*
 * Turns layer names into bit masks by asking the given Layers at each call, so nothing is kept
 * between calls. A mask of layers 0 and 3 would be 1 + 8 = 9.
 */
#include "core/helpers/tags_layers.h"

#include "platform/scene/layers.h"

namespace game
{

int TagsLayers::GetInteractiveLayers(const Layers& layers) { return layers.Mask({"Default"}); }

int TagsLayers::GetEyeContactObstaclesLayers(const Layers& layers)
{
    return layers.Mask({"Default", "ImportanrProps", "ImportantBuildings", "SecondaryProps", "SecondaryBuildings"});
}

int TagsLayers::GetGroundLayers(const Layers& layers)
{
    return layers.Mask({"Ground", "ImportantGround", "ImportantBuildings", "SecondaryBuildings"});
}

bool TagsLayers::IsVehicleDamageContainsLayer(const Layers& layers, int layer)
{
    const int mask = layers.Mask({"Default", "Vehicles", "ImportantBuildings", "SecondaryBuildings", "ImportanrProps"});
    // A negative layer is refused before the shift, where it would be undefined; the layer must
    // also be below 32. For layer 3 the tested bit is 8.
    return layer >= 0 && (mask & int(1u << layer)) != 0;
}

// The complement turns the mask of one layer to leave out into a mask of all the others.
int TagsLayers::GetVehicleExitObstaclesLayers(const Layers& layers) { return ~layers.Mask({"VehiclesRagdollDamager"}); }

int TagsLayers::GetShowcaseLayer(const Layers& layers) { return layers.Number("Showcase"); }

int TagsLayers::GetPhysicsLayerMask(const Layers& layers, int currentLayer)
{
    return layers.CollisionMask(currentLayer);
}

} // namespace game
