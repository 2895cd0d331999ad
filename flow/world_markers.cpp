/*
 * Registers the marker components with reflection, together with the fields that they carry.
 */
#include "flow/world_markers.h"

namespace game
{

REFLECT(Platform, Component) {}

REFLECT(VirtualMass, Component) { FIELDS(VirtualMass, mass) }

REFLECT(TagsBinder, Component) { FIELDS(TagsBinder, tags) }

REFLECT(VirtualParent, Component) { FIELDS(VirtualParent, parent) }

} // namespace game
