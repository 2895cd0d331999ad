#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/interface/ui.h"

namespace game
{

class HealthManager;
class PlayerHandler;

/// Colours the screen for a moment when the player is hurt. Stands beside an image that covers it.
class PlayerDamageScreenGFX : public Component
{
    REFLECTED(PlayerDamageScreenGFX)
public:
    /// Seconds.
    float animationDuration = 0.8f;

    void Init(const PlayerHandler& playerHandler);
    void Subscribe();
    void Unsubscribe() { _listeners.Clear(); }
    void WhenDisabled() override;

private:
    void PlayScreenDamageAnimation();
    void Hide();

    Handle<HealthManager> _healthManager;
    Handle<Image> _image;
    Color _startColor;
    Color _endColor;
    Tween _flash;
    Subscriptions _listeners;
};

} // namespace game
