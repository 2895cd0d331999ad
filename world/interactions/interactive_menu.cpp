/*
 * Hands an interaction to whatever interactable the target holds at that moment, and does nothing
 * when the target or such a component is missing.
 */
#include "world/interactions/interactive_menu.h"

namespace game
{

void InteractiveProxy::Interact()
{
    const Handle<IInteractable> interactable = target ? target->Find<IInteractable>() : nullptr;
    if (interactable)
        interactable->Interact();
}

REFLECT(InteractiveMenu, Component)
{
    type.Field("menuType", &InteractiveMenu::_menuType);
    type.Field("eventId", &InteractiveMenu::_eventId);
}
REFLECT(InteractiveProxy, Component) { FIELDS(InteractiveProxy, target) }

} // namespace game
