/*
 * Gives a finger to the interface when it is over it, unless the selected object carries
 * UIPropagateOverTouch.
 */
#include "core/helpers/ui_view.h"

#include "flow/ui_propagate_over_touch.h"
#include "platform/game.h"

namespace game
{

bool UIView::IsOverUI(Game& game, int finger)
{
    const Interface& interface = game.interface();
    // With nothing selected, the finger's position alone decides.
    const Object* const selected = interface.selected();
    return interface.IsOverUI(finger) && !(selected && selected->Has<UIPropagateOverTouch>());
}

} // namespace game
