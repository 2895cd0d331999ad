/*
 * Lists the one field of the shared number for reflection.
 */
#include "core/helpers/float_value.h"

namespace game
{

REFLECT(FloatValue, Asset) { FIELDS(FloatValue, value) }

} // namespace game
