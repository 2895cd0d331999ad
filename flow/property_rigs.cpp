/*
 * Registers the rig components with reflection; only the property overview has a field.
 */
#include "flow/property_rigs.h"

namespace game
{

REFLECT(OverviewCameraRig, Component) {}
REFLECT(PropertyPresentRig, Component) {}

REFLECT(PropertyOverviewRig, Component) { FIELDS(PropertyOverviewRig, cameras) }

} // namespace game
