/*
 * Lists the fields that data can set for culled things and for the culling handler.
 */
#include "world/streaming/culling_settings.h"

namespace game
{

REFLECT(AutoCullingSettings, Asset) { FIELDS(AutoCullingSettings, cullerType, distance, activeDayPeriods) }

REFLECT(AutoCullingManagerData, Asset)
{
    FIELDS(AutoCullingManagerData, cullingWorker, layerCullingDistances, qualityDistancesMultipliers)
}

} // namespace game
