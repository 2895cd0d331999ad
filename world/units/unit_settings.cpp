/*
 * Lists the fields of the settings for reflection; template is a C++ keyword, so that field is
 * named by a string.
 */
#include "world/units/unit_settings.h"

#include "player/figures/outfit.h"

namespace game
{

REFLECT(UnitSettings, Asset)
{
    FIELDS(UnitSettings, id, unitType, unitCategory)
    OPTIONAL_FIELDS(UnitSettings, wardrobe)
    type.Field("template", &UnitSettings::_template).Optional();
}

} // namespace game
