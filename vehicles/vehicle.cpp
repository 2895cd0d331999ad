/*
 * Makes the camera's distance, height and angle known to reflection.
 */
#include "vehicles/vehicle.h"

namespace game
{

REFLECT(VehicleCameraData, Asset) { FIELDS(VehicleCameraData, distance, height, angle) }

} // namespace game
