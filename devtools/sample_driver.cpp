/*
 * Sets a vehicle's controls and its first velocity once, at the start, and does not touch them
 * afterwards.
 */
#include "devtools/sample_driver.h"

namespace game
{

void SampleDriver::WhenStarted()
{
    RaycastVehicle& vehicle = *object().Find<RaycastVehicle>();
    object().FindDown<Motor>()->ignition = true;
    vehicle.holdsHandBrakeWhenParked = false;
    vehicle.accelerator = accelerator;
    // An accelerator of -0.5 also brakes with 0.5; one of 0.5 leaves the brake at 0.
    vehicle.brake = accelerator < 0 ? -accelerator : 0;
    vehicle.steering = steering;
    vehicle.handBrake = handBrake;
    vehicle.body().SetVelocity(object().ToWorldDirection(startVelocity));
}

REFLECT(SampleDriver, Component) { FIELDS(SampleDriver, accelerator, steering, handBrake, startVelocity) }

} // namespace game
