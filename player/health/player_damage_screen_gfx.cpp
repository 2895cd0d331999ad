/*
 * Flashes an image over the screen when the health store reports damage: its colour fades from
 * full opacity to clear, then the image is switched off. Init must come before Subscribe, since it
 * fetches the health store that Subscribe listens to.
 */
#include "player/health/player_damage_screen_gfx.h"

#include "flow/player_handler.h"
#include "platform/game.h"
#include "player/health/health_manager.h"

namespace game
{

void PlayerDamageScreenGFX::Init(const PlayerHandler& playerHandler)
{
    _image = object().Find<Image>();
    _startColor = _endColor = _image->color();
    _startColor.a = 1;
    _endColor.a = 0;
    _healthManager = playerHandler.GetHealthManager();
    Hide();
}

void PlayerDamageScreenGFX::Subscribe()
{
    _listeners.Add(_healthManager->OnDamage, this, &PlayerDamageScreenGFX::PlayScreenDamageAnimation);
}

void PlayerDamageScreenGFX::PlayScreenDamageAnimation()
{
    if (!activeAndEnabled())
        return;
    // Two tweens at once would both set the colour, and the end of the older one would hide the
    // image halfway through the newer flash.
    _flash.Stop();
    _image->SetEnabled(true);
    _flash = game().tweens().Value(
        _startColor, _endColor,
        {.duration = animationDuration, .ease = Ease::Out, .owner = life(), .onComplete = [this] { Hide(); }},
        [this](Color color) { _image->SetColor(color); });
}

void PlayerDamageScreenGFX::Hide()
{
    _image->SetColor(_endColor);
    _image->SetEnabled(false);
}

void PlayerDamageScreenGFX::WhenDisabled()
{
    _flash.Stop();
    // Disabling may come before Init has found the image.
    if (_image)
        Hide();
}

REFLECT(PlayerDamageScreenGFX, Component) { FIELDS(PlayerDamageScreenGFX, animationDuration) }

} // namespace game
