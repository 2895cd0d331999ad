/*
 * Registers a component without fields, so its presence is all it can tell.
 */
#include "core/helpers/obstruction_ignored.h"

namespace game
{

REFLECT(ObstructionIgnored, Component) {}

} // namespace game
