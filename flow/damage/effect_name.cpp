/*
 * Makes EffectEvent and its channel known to reflection.
 */
#include "flow/damage/effect_name.h"

namespace game
{

REFLECT_FIELDS(EffectEvent, effectName, position, rotation)
REFLECT_CHANNEL(EffectEventEvent)

} // namespace game
