/*
 * Joins a panel that follows a target to a slider for its health; Init shows the first value at
 * once, later ones may run there.
 */
#include "ui/widgets/health_slider.h"

namespace game
{

void HealthSlider::Init(const Handle<Object>& target, float health)
{
    sticker->SetTarget(target);
    slider->InitValue(health);
}

REFLECT(HealthSlider, Component) { FIELDS(HealthSlider, slider, sticker) }

} // namespace game
