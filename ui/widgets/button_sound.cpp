/*
 * Plays one audio source each time the interface reports a button, as long as the component is
 * enabled.
 */
#include "ui/widgets/button_sound.h"

#include "platform/game.h"
#include "platform/interface/interface.h"

namespace game
{

void ButtonSound::WhenEnabled()
{
    _clicks = game().interface().OnButton.Subscribe([this] { source->Play(); });
}

REFLECT(ButtonSound, Component) { FIELDS(ButtonSound, source) }

} // namespace game
