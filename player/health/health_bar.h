#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/interface/widgets.h"

namespace game
{

class HealthManager;
class PlayerHandler;

/// Stands beside a slider and shows the player's health in it. It swells for a moment when that changes.
class HealthBar : public Component
{
    REFLECTED(HealthBar)
public:
    bool animated = true;
    /// Seconds.
    float duration = 0.4f;
    /// Share of its own size to which it swells.
    float size = 1.2f;

    void Init(const PlayerHandler& playerHandler);
    void Starting();
    void Subscribe();
    void Unsubscribe() { _listeners.Clear(); }
    float GetCurrentHealth() const;

private:
    void OnHealthChanged();

    Handle<HealthManager> _healthManager;
    Handle<Slider> _healthBarSlider;
    Tween _valueAnimation;
    Tween _sizeAnimation;
    Subscriptions _listeners;
};

} // namespace game
