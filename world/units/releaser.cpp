/*
 * Registers the four limits for releasing units as asset fields.
 */
#include "world/units/releaser.h"

namespace game
{

REFLECT(UnitReleaseSettings, Asset)
{
    FIELDS(UnitReleaseSettings, minLifeTime, frontOutOfViewDistance, backOutOfViewDistance, minOutOfViewTime)
}

} // namespace game
