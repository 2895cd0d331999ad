#include "tests/vehicles/plain_vehicle.h"

namespace game
{

REFLECT(PlainVehicle, Component) {}

} // namespace game
