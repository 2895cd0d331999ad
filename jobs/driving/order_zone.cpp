/*
 * Shows, hides, shrinks and moves the circle of an order. One tween at a time works on its scale,
 * and Show, Hide and Shrink stop the running one before they touch the circle.
 */
#include "jobs/driving/order_zone.h"

#include "jobs/driving/driving_job_settings.h"
#include "platform/game.h"

namespace game
{

void OrderZone::Show()
{
    _tween.Stop();
    if (!_circle)
        return;
    _circle->SetLocalScale(Vector3::One * _radius);
    _circle->SetActive(true);
}

void OrderZone::Show(Vector3 position)
{
    if (_circle)
        _circle->SetPosition(position);
    Show();
}

void OrderZone::Hide()
{
    _tween.Stop();
    SetActive(_circle, false);
}

void OrderZone::ShrinkAway()
{
    Shrink([circle = _circle] { SetActive(circle, false); });
}

void OrderZone::MoveTo(Vector3 position, std::function<void()> onMoved)
{
    // The callback holds copies of the handle and the size, not the zone itself, which can be
    // moved meanwhile. The circle has shrunk to zero by then, so its full size is set again at the
    // new place.
    Shrink([circle = _circle, size = Vector3::One * _radius, position, onMoved = std::move(onMoved)] {
        circle->SetPosition(position);
        circle->SetLocalScale(size);
        if (onMoved)
            onMoved();
    });
}

void OrderZone::Shrink(std::function<void()> onComplete)
{
    _tween.Stop();
    // Without a circle no tween starts, and onMoved is not called either.
    if (_circle)
        _tween = _circle->game().tweens().LocalScale(_circle, Vector3::Zero,
                                                     {.duration = _settings->zoneShrinkDuration,
                                                      .delay = _settings->zoneReleaseDelay,
                                                      .ease = Ease::Out,
                                                      .onComplete = std::move(onComplete)});
}

} // namespace game
