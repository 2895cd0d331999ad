/*
 * Registers the component with reflection, with worldId as its one field.
 */
#include "flow/world_id_binder.h"

namespace game
{

REFLECT(WorldIdBinder, Component) { FIELDS(WorldIdBinder, worldId) }

} // namespace game
