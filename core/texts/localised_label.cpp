/*
 * When enabled, looks up the word and puts its phrase on the object's label; without a label
 * nothing happens.
 */
#include "core/texts/localised_label.h"

#include "core/texts/ln.h"
#include "platform/game.h"
#include "platform/interface/ui.h"

namespace game
{

void LocalisedLabel::WhenEnabled()
{
    if (const Handle<Label> label = object().Find<Label>())
        label->SetText(Ln::Get(game(), _word));
}

REFLECT(LocalisedLabel, Component) { type.Field("word", &LocalisedLabel::_word); }

} // namespace game
