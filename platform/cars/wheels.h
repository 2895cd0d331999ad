#pragma once

#include "platform/cars/tyres.h"

#include <vector>

namespace platform
{

/// A wheel that carries the next body above it. It stands where its object does when the spring is pressed together.
/// Settings may change in every step; what nobody sets keeps its value.
class WheelCollider : public Component, public SprungWheel
{
    REFLECTED(WheelCollider)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    /// Turns a minute, negative backwards.
    float rpm() const { return spin * 60 / (2 * Pi); }
    bool grounded() const { return bool(ground); }
};

/// Moves a body on its wheel colliders, which add this to it.
class WheelGroup : public Component
{
    REFLECTED(WheelGroup)
public:
    /// After the hooks that steer.
    static constexpr int Order = 200;
    void EachStep() override;

private:
    friend WheelCollider;
    std::vector<SprungWheel*> _wheels;
    Handle<Body> _body;
    int _groundMask = 0;
};

} // namespace platform
