#pragma once

#include "core/names.h"
#include "platform/physics/physics.h"

namespace game
{

/// On a vehicle: a copy of its front that touches nobody but people, and throws them down. The vehicle itself passes
/// them.
class VehicleNpcDamageCollider : public Component
{
    REFLECTED(VehicleNpcDamageCollider)
public:
    Handle<Object> target;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;
    void EachStep() override;

private:
    Handle<Object> _copy;
    Handle<Body> _rigidbody;
    Handle<Body> _vehicle;
    bool _teleported = false;
};

} // namespace game
