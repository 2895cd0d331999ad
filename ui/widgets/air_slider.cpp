/*
 * Turns the player's underwater events into an air bar: entering fills and shows it, updates drain
 * it, and leaving hides it. Init has to come before AddListeners, which takes the events from the
 * limiter.
 */
#include "ui/widgets/air_slider.h"

#include "player/health/player_map_limiter.h"

namespace game
{

void AirSlider::AddListeners()
{
    _listeners.Add(_playerMapLimiter->OnEnterUnderWaterEvent, this, &AirSlider::OnEntered);
    _listeners.Add(_playerMapLimiter->OnUpdateUnderWaterEvent, this, &AirSlider::OnUpdated);
    _listeners.Add(_playerMapLimiter->OnExitUnderWaterEvent, this, &AirSlider::OnExited);
}

void AirSlider::OnEntered()
{
    // Full at once, so the bar does not appear with what was left of the last dive.
    _slider->InitValue(1);
    _show->Run();
}

REFLECT(AirSlider, Component)
{
    type.Field("slider", &AirSlider::_slider);
    type.Field("show", &AirSlider::_show);
    type.Field("hide", &AirSlider::_hide);
}

} // namespace game
