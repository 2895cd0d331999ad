/*
 * Switches the selection of a list item and plays the given state on a change.
 */
#include "shop/screen/list_item.h"

#include "ui/tween/players.h"

namespace game
{

void ListItem::SetSelected(bool isSelected, const Handle<AbstractRunnable>& state)
{
    // The exchange stands first, so the flag is stored even without a state.
    if (isSelected != std::exchange(_isSelected, isSelected) && state)
        AniShorts::RunOrForce(*state);
}

REFLECT(ListItem, Component) { FIELDS(ListItem, button, selectedState, deselectedState) }

} // namespace game
