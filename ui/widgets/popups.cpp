/*
 * Registers the private fields of the popup widgets with reflection. The strings are independent
 * of the members' names, so they don't follow when a member is renamed.
 */
#include "ui/widgets/popups.h"

namespace game
{

REFLECT(IconTextWidget, Component) { type.Field("textLabel", &IconTextWidget::_textLabel); }

REFLECT(PopupText, Component)
{
    type.Field("canvasGroup", &PopupText::_canvasGroup);
    type.Field("label", &PopupText::_label);
    type.Field("rectTransform", &PopupText::_rectTransform);
}

REFLECT(QuickMessageText, Component)
{
    type.Field("alphaGroup", &QuickMessageText::_alphaGroup);
    type.Field("text", &QuickMessageText::_text);
}

REFLECT(QuickMessageIcon, Component) { type.Field("icon", &QuickMessageIcon::_icon); }

} // namespace game
