/*
 * Fills its labels from the interaction on the same object and passes clicks on to it. The texts
 * are read only on enabling, so a later change shows after the next one. Each click looks the
 * interaction up anew.
 */
#include "ui/widgets/static_interaction_widget.h"

#include "world/interactions/interaction_contracts.h"

namespace game
{

void StaticInteractionWidget::WhenEnabled()
{
    _clicks.Add(_button->onClick, this, &StaticInteractionWidget::DoAction);
    const Handle<IStaticInteraction> interaction = object().Find<IStaticInteraction>();
    _title->SetText(interaction->GetTitle());
    _text->SetText(interaction->GetText());
}

void StaticInteractionWidget::DoAction()
{
    if (const Handle<IStaticInteraction> interaction = object().Find<IStaticInteraction>())
        interaction->Interact();
}

REFLECT(StaticInteractionWidget, Component)
{
    type.Field("button", &StaticInteractionWidget::_button);
    type.Field("title", &StaticInteractionWidget::_title);
    type.Field("text", &StaticInteractionWidget::_text);
}

} // namespace game
