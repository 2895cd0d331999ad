/*
 * Registers the button type with reflection, without fields of its own.
 */
#include "flow/ui_propagate_over_touch.h"

namespace game
{

REFLECT(UIPropagateOverTouch, Button) {}

} // namespace game
