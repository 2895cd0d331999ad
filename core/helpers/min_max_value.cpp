/*
 * Makes both ends of the range known to reflection by name.
 */
#include "core/helpers/min_max_value.h"

namespace game
{

REFLECT_FIELDS(MinMaxValue, min, max)

} // namespace game
