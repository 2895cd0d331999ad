#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/scene/scene.h"

#include <functional>

namespace game
{

class DrivingJobSettings;

/// The circle on the ground around a place of an order. Its object is one metre in radius and belongs to somebody else.
class OrderZone
{
public:
    OrderZone(const Handle<Object>& circle, float radius, const DrivingJobSettings& settings)
        : _circle(circle), _radius(radius), _settings(&settings)
    {
    }
    OrderZone(OrderZone&&) = default;
    OrderZone& operator=(OrderZone&&) = default;
    ~OrderZone() { _tween.Stop(); }

    const Handle<Object>& circle() const { return _circle; }
    /// In full size.
    void Show();
    void Show(Vector3 position);
    void Hide();
    // Both shrink it first.
    void ShrinkAway();
    void MoveTo(Vector3 position, std::function<void()> onMoved = {});

private:
    void Shrink(std::function<void()> onComplete);

    Handle<Object> _circle;
    float _radius;
    const DrivingJobSettings* _settings;
    Tween _tween;
};

} // namespace game
