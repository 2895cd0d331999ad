#include "navigation/navigator/navigation_arrow.h"

#include "flow/player_handler.h"
#include "flow/third_person_handler.h"
#include "platform/game.h"
#include "platform/picture/camera.h"

namespace game
{

REFLECT(NavigationArrow, Component)
{
    FIELDS(NavigationArrow, walkingModeOffset, thirdPersonModeOffset, drivingModeOffset)
}

void NavigationArrow::Init(PlayerHandler& playerHandler, const ThirdPersonHandler& thirdPersonHandler)
{
    _playerHandler = &playerHandler;
    _thirdPersonHandler = &thirdPersonHandler;
}

void NavigationArrow::Animate(const Handle<Object>& target)
{
    _activeTarget = target;
    _animation.Stop();
    Tweens& tweens = game().tweens();
    const Handle<Object> own(object());
    if (target)
    {
        const auto grow = [this, target] {
            _target = target;
            _isShown = true;
            object().SetActive(true);
        };
        _animation = tweens.LocalScale(
            own, Vector3::One, {.duration = UpScaleDuration, .ease = Ease::OutBack, .owner = life(), .onStart = grow},
            Vector3::Zero);
        return;
    }
    const auto vanish = [this] {
        object().SetActive(false);
        _target = {};
        _isShown = false;
    };
    _animation = tweens.LocalScale(
        own, Vector3::Zero,
        {.duration = DownScaleDuration, .ease = Ease::InBack, .owner = life(), .onComplete = vanish}, Vector3::One);
}

void NavigationArrow::LateUpdateFrame()
{
    if (!_isShown)
        return;
    if (!_target)
    {
        // Its target was destroyed and nobody has taken it away.
        if (std::exchange(_isShown, false) && !_activeTarget)
            Animate({});
        return;
    }
    const Handle<Object> camera = _playerHandler->GetCameraTransform();
    if (!camera)
        return;
    const Vector3 offset = _playerHandler->IsDriver()                  ? drivingModeOffset
                           : _thirdPersonHandler->IsThirdPersonState() ? thirdPersonModeOffset
                                                                       : walkingModeOffset;
    const Quaternion rotation = LookRotation(_target->position() - object().position());
    object().SetPose(camera->position() + camera->rotation() * offset, rotation);
}

} // namespace game
