/*
 * Registers the number of a world place as a reflected field of its asset.
 */
#include "core/saving/world_id.h"

namespace game
{

REFLECT(WorldId, Asset) { FIELDS(WorldId, id) }

} // namespace game
