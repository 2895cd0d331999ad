/*
 * Registers the settings asset with its one field, the type.
 */
#include "world/unit_settings.h"

namespace game
{

REFLECT(UnitSettings, Asset) { FIELDS(UnitSettings, unitType) }

} // namespace game
