/*
 * Keeps the particles of tyres and boost playing and only switches their emission, by wheel slip
 * and motor, while the body is awake.
 */
#include "vehicles/views/vehicle_smoke.h"

namespace game
{

void VehicleSmoke::WhenCreated()
{
    _vehicle = object().Find<RaycastVehicle>();
    _motor = object().FindDown<Motor>(Inactive::Included);
}

void VehicleSmoke::WhenEnabled()
{
    for (const auto* const group : {&skidSmoke, &boostFlames})
    {
        for (const Handle<ParticleSystem>& particles : *group)
        {
            // Set before Play so that nothing shows until EachFrame finds a reason.
            particles->emits = false;
            particles->Play();
        }
    }
}

void VehicleSmoke::EachFrame()
{
    // Nothing slides on a parked one.
    if (_vehicle->body().sleeping())
        return;
    for (const Handle<ParticleSystem>& smoke : skidSmoke)
    {
        const Suspension& wheel = *smoke->object().FindUp<Suspension>();
        // Both slips count together: 2 sideways and 2.5 forward make about 3.2, above a limit of
        // 3.
        smoke->emits = wheel.ground && std::hypot(wheel.sidewaysSlip, wheel.forwardSlip) > skidSpeed;
    }
    for (const Handle<ParticleSystem>& flame : boostFlames)
        flame->emits = _motor->boosting();
}

REFLECT(VehicleSmoke, Component) { FIELDS(VehicleSmoke, skidSmoke, boostFlames, skidSpeed) }

} // namespace game
