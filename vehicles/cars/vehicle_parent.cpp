/*
 * Adds a switch for the wheels' hard colliders, a timed stop and crash sparks to a raycast
 * vehicle. WhenCreated subscribes OnCrashed to the crash event, and StopCar replaces any running
 * stop, so two routines never compete over the velocity.
 */
#include "vehicles/cars/vehicle_parent.h"

#include "platform/game.h"

namespace game
{

void VehicleParent::WhenCreated()
{
    RaycastVehicle::WhenCreated();
    OnCrash.Add(this, &VehicleParent::OnCrashed);
}

void VehicleParent::SetHardColliders(bool on)
{
    _isOptimized = !on;
    for (const Handle<CarWheel>& wheel : wheels())
    {
        if (wheel)
            wheel->SetHardCollider(on);
    }
}

void VehicleParent::StopCar(float seconds)
{
    _stopping.Stop();
    _stopping = StartRoutine(Stopping(seconds));
}

Routine VehicleParent::Stopping(float seconds)
{
    // Each frame scales this starting velocity, overriding other pushes: half a second into a
    // two-second stop, 75% is left. With zero seconds the loop is skipped and the car halts at
    // once.
    const Vector3 start = velocity();
    for (float elapsed = 0; elapsed < seconds;)
    {
        elapsed += game().clock().frameTime();
        body().SetVelocity(start * (1 - Clamp01(elapsed / seconds)));
        co_await NextFrame();
    }
    body().SetVelocity({});
}

void VehicleParent::PlaySparksEffects(Vector3 position, Quaternion rotation)
{
    if (effects && sparksEffectName != EffectName::None)
        effects->Raise({sparksEffectName, position, rotation});
}

void VehicleParent::OnCrashed(const Contact& contact)
{
    if (playCrashSparks)
        PlaySparksEffects(contact.point, LookRotation(Normalized(contact.relativeVelocity()), contact.normal));
}

REFLECT(VehicleParent, RaycastVehicle) { FIELDS(VehicleParent, sparksEffectName, playCrashSparks, effects) }

} // namespace game
