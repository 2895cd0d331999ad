#include "ui/interaction_menus/abstract_interaction_menu_ui.h"

namespace game
{

void AbstractInteractionMenuUi::Show()
{
    _isVisible = true;
    object().SetActive(true);
}

void AbstractInteractionMenuUi::Hide()
{
    _isVisible = false;
    object().SetActive(false);
}

REFLECT(AbstractInteractionMenuUi, Component) {}

} // namespace game
