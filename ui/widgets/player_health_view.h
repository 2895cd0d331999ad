/*
 * Holds a slider and a health manager, both by handle. Starting runs OnHealthChanged once without
 * waiting for an event, and RemoveListeners drops whatever has been subscribed through _listeners.
 */
#pragma once

#include "ui/widgets/animated_slider.h"

namespace game
{

class HealthManager;
class PlayerHandler;

/// The player's health as a bar.
class PlayerHealthView : public Component
{
    REFLECTED(PlayerHealthView)
public:
    void Init(const PlayerHandler& playerHandler);
    void Starting() { OnHealthChanged(); }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnHealthChanged();

    Handle<AnimatedSlider> _slider;
    Handle<HealthManager> _healthManager;
    Subscriptions _listeners;
};

} // namespace game
