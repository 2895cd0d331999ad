/*
 * Gets its feature and its objects from outside and reacts to three events: start and finish
 * choose which object shows, while an update only moves the slider, whichever object is active.
 */
#pragma once

#include "ui/widgets/animated_slider.h"

namespace game
{

class PlayerImmortalFeature;

/// Shows what is left of the player's immortality in place of his health.
class PlayerImmortalController
{
public:
    PlayerImmortalController(PlayerImmortalFeature& feature, const Handle<Object>& health,
                             const Handle<Object>& immortal, const Handle<AnimatedSlider>& immortalSlider)
        : _feature(feature), _health(health), _immortal(immortal), _immortalSlider(immortalSlider)
    {
    }
    void Refresh();
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnStarted() { Show(true); }
    void OnFinished() { Show(false); }
    void OnUpdated(float percent) { _immortalSlider->SetValue(percent); }
    void Show(bool isImmortal);

    // Held by reference, so the feature must outlive this controller.
    PlayerImmortalFeature& _feature;
    Handle<Object> _health;
    Handle<Object> _immortal;
    Handle<AnimatedSlider> _immortalSlider;
    Subscriptions _listeners;
};

} // namespace game
