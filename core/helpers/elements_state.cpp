/*
 * Moves a screen into a visual state by switching each object of the full group.
 */
#include "core/helpers/elements_state.h"

#include <algorithm>

namespace game
{

void ElementsState::EnterState(const ElementsState& all, const ElementsState& state)
{
    // An object that is in the state but not in the full group is left alone.
    for (const Handle<Object>& object : all.group)
        SetActive(object, std::ranges::find(state.group, object) != state.group.end());
}

REFLECT_FIELDS(ElementsState, group)

} // namespace game
