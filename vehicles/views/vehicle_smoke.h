#pragma once

#include "core/names.h"
#include "platform/cars/raycastcar.h"
#include "platform/effects/particles.h"

namespace game
{

/// What one sees of a raycast vehicle that drives hard: smoke from tyres that slide, and flames of the boost.
class VehicleSmoke : public Component
{
    REFLECTED(VehicleSmoke)
public:
    /// At the wheels, each below its suspension's object.
    std::vector<Handle<ParticleSystem>> skidSmoke;
    std::vector<Handle<ParticleSystem>> boostFlames;
    /// Metres a second at which tyres begin to smoke.
    float skidSpeed = 3;

    void WhenCreated() override;
    void WhenEnabled() override;
    void EachFrame() override;

private:
    Handle<RaycastVehicle> _vehicle;
    Handle<Motor> _motor;
};

} // namespace game
