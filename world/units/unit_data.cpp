/*
 * Registers the settings field of UnitData, a component, for reflection.
 */
#include "world/units/unit_data.h"

namespace game
{

REFLECT(UnitData, Component) { FIELDS(UnitData, settings) }

} // namespace game
