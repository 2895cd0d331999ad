/*
 * Runs a slider to the player's health whenever damage or healing is reported. Init has to come
 * before AddListeners, since it fetches the health manager that raises both events.
 */
#include "ui/widgets/player_health_view.h"

#include "flow/player_handler.h"
#include "player/health/health_manager.h"

namespace game
{

void PlayerHealthView::Init(const PlayerHandler& playerHandler) { _healthManager = playerHandler.GetHealthManager(); }

void PlayerHealthView::AddListeners()
{
    // One handler serves both events, because it reads the current share anew instead of adding up
    // changes.
    _listeners.Add(_healthManager->OnDamage, this, &PlayerHealthView::OnHealthChanged);
    _listeners.Add(_healthManager->OnHeal, this, &PlayerHealthView::OnHealthChanged);
}

void PlayerHealthView::OnHealthChanged() { _slider->SetValue(_healthManager->percent()); }

REFLECT(PlayerHealthView, Component) { type.Field("slider", &PlayerHealthView::_slider); }

} // namespace game
