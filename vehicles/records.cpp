#include "vehicles/records.h"

namespace game
{

REFLECT_FIELDS(VehicleMusicPlayerStorage, isOn)

} // namespace game
