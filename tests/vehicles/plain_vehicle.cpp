/*
 * Registers both plain vehicles for reflection, each under its base.
 */
#include "tests/vehicles/plain_car.h"

namespace game
{

REFLECT(PlainVehicle, Component) {}
REFLECT(PlainCar, PlainVehicle) {}

} // namespace game
