/*
 * Lists the walking and running ranges, so that asset data can set them.
 */
#include "world/pedestrian_speed.h"

namespace game
{

REFLECT(PedestrianSpeed, Asset) { FIELDS(PedestrianSpeed, walkingSpeed, runningSpeed) }

} // namespace game
