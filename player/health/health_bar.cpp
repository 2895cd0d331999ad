#include "player/health/health_bar.h"

#include "flow/player_handler.h"
#include "platform/game.h"
#include "player/health/health_manager.h"

namespace game
{

void HealthBar::Init(const PlayerHandler& playerHandler)
{
    _healthBarSlider = object().Find<Slider>();
    _healthManager = playerHandler.GetHealthManager();
}

float HealthBar::GetCurrentHealth() const { return _healthManager->percent(); }

void HealthBar::Starting() { _healthBarSlider->SetValue(GetCurrentHealth()); }

void HealthBar::Subscribe()
{
    _listeners.Add(_healthManager->OnDamage, this, &HealthBar::OnHealthChanged);
    _listeners.Add(_healthManager->OnHeal, this, &HealthBar::OnHealthChanged);
}

void HealthBar::OnHealthChanged()
{
    _valueAnimation.Stop();
    _sizeAnimation.Stop();
    if (!animated || !object().active())
        return Starting();
    _valueAnimation =
        game().tweens().Value(_healthBarSlider->value(), GetCurrentHealth(), {.duration = duration, .owner = life()},
                              [this](float value) { _healthBarSlider->SetValue(value); });
    _sizeAnimation = game().tweens().LocalScale(object(), Vector3::One * size,
                                                {.duration = duration, .ease = Ease::Wobble}, Vector3::One);
}

REFLECT(HealthBar, Component) { FIELDS(HealthBar, animated, duration, size) }

} // namespace game
