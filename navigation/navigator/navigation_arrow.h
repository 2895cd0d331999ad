#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/scene/scene.h"

namespace game
{

class PlayerHandler;
class ThirdPersonHandler;

/// An arrow in front of the player's camera that points to a target.
class NavigationArrow : public Component
{
    REFLECTED(NavigationArrow)
public:
    static constexpr float UpScaleDuration = 0.3f;
    static constexpr float DownScaleDuration = 0.2f;

    // Its place in the camera's frame, nearer than any wall can come.
    Vector3 walkingModeOffset{0, 0.069f, 0.2f};
    Vector3 thirdPersonModeOffset{0, 0.0875f, 0.25f};
    Vector3 drivingModeOffset{0, 0.1375f, 0.375f};

    void Init(PlayerHandler& playerHandler, const ThirdPersonHandler& thirdPersonHandler);
    /// Grows towards a target, or shrinks away without one.
    void Animate(const Handle<Object>& target);
    void SetTarget(const Handle<Object>& target) { Animate(target); }
    /// Who was asked for last; none when he is gone.
    const Handle<Object>& ActiveTarget() const { return _activeTarget; }
    void LateUpdateFrame();

    void WhenDestroyed() override { _animation.Stop(); }

private:
    PlayerHandler* _playerHandler = nullptr;
    const ThirdPersonHandler* _thirdPersonHandler = nullptr;
    Handle<Object> _activeTarget;
    /// Whom it follows now, also while it shrinks.
    Handle<Object> _target;
    bool _isShown = false;
    Tween _animation;
};

} // namespace game
