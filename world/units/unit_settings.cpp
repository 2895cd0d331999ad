#include "world/units/unit_settings.h"

namespace game
{

REFLECT(UnitSettings, Asset)
{
    FIELDS(UnitSettings, id, unitType, unitCategory)
    type.Field("template", &UnitSettings::_template).Optional();
}

} // namespace game
