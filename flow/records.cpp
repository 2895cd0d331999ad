/*
 * Tells reflection which fields of the saved records exist by name.
 */
#include "flow/records.h"

namespace game
{

REFLECT_FIELDS(InventoryData, defaultItemId, inventory)
REFLECT_FIELDS(GarageData, garage)
REFLECT_FIELDS(CinematicData, sawIntro, sawOutro)

} // namespace game
