/*
 * Registers the filter's shape and element as fields; the test itself stands in the header.
 */
#include "ui/widgets/collider_raycast_filter.h"

namespace game
{

REFLECT(Collider2DRaycastFilter, Component) { FIELDS(Collider2DRaycastFilter, receiverCollider, rectTransform) }

} // namespace game
