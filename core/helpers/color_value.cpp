/*
 * Lists the one field of the shared colour for reflection.
 */
#include "core/helpers/color_value.h"

namespace game
{

REFLECT(ColorValue, Asset) { FIELDS(ColorValue, value) }

} // namespace game
