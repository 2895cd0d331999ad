/*
 * Gathers the wheels of a body in one group on that body, which wakes it when a motor pulls and
 * steps all its wheels together. A wheel joins when enabled and leaves when disabled. The group
 * holds plain pointers, so a wheel must leave it before it is destroyed.
 */
#include "platform/cars/wheels.h"

#include "platform/game.h"
#include "platform/scene/layers.h"

#include <algorithm>

namespace platform
{

void WheelCollider::WhenEnabled()
{
    const Handle<Body> body = object().FindUp<Body>();
    if (!body)
        return;
    mount = body->object().ToLocalPoint(object().position());
    Handle<WheelGroup> group = body->object().Find<WheelGroup>();
    if (!group)
        group = Handle<WheelGroup>(body->object().Add<WheelGroup>());
    group->_body = body;
    // Limited to layers that both the wheel's own layer and rays may hit; the last wheel to join
    // sets it for all.
    group->_groundMask = game().layers().CollisionMask(object().layer()) & game().layers().rayMask();
    group->_wheels.push_back(this);
}

void WheelCollider::WhenDisabled()
{
    if (const Handle<WheelGroup> group = object().FindUp<WheelGroup>())
        std::erase(group->_wheels, this);
    ground = {};
}

void WheelGroup::EachStep()
{
    Body* const body = _body.get();
    if (!body || _wheels.empty() || body->kinematic())
        return;
    const auto turns = [](const SprungWheel* wheel) { return wheel->motorTorque != 0; };
    if (std::ranges::any_of(_wheels, turns))
        body->Wake();
    if (!body->sleeping())
        StepWheels(*body, _wheels, _groundMask, game().clock().frameTime());
}

REFLECT(WheelCollider, Component)
{
    FIELDS(WheelCollider, travel, rest, spring, damper, radius, mass, forwardFriction, sidewaysFriction)
}
REFLECT(WheelGroup, Component) {}

} // namespace platform
