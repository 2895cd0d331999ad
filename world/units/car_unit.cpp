/*
 * Looks up a car's parts once in Init, then takes the car out of the world with Release and back
 * in with Respawn. Respawn only starts the placing; Place ends it after a physics step, and until
 * then the car collides with nothing.
 */
#include "world/units/car_unit.h"

#include "platform/game.h"
#include "vehicles/views/vehicle_passengers_rigs_view.h"

namespace game
{

void CarUnit::Init(Object& car)
{
    _id = car.id();
    _transform = car;
    _rigidbody = car.FindDown<Body>(Inactive::Included);
    _enterableVehicle = car.FindDown<IEnterableVehicle>(Inactive::Included);
    _damage = car.FindDown<IDamage>(Inactive::Included);
    _vehicle = car.Find<IVehicle>();
    _hitTargetCollider = car.Find<BoxCollider>();
    _mapIcon.Init(car);
    _driverRig = car.Find<RigUniversal>();
    _passengersRigs = car.Find<VehiclePassengersRigsView>();
    _isSpawned = true;
    _spawnTime = car.game().clock().time();
}

float CarUnit::lifetime() const { return _transform->game().clock().time() - _spawnTime; }

float CarUnit::GetRoofOffset() const
{
    // The box is measured from its centre, so half its height is added: a centre at 0.8 and a size
    // of 1.5 give 1.55.
    return _hitTargetCollider ? _hitTargetCollider->center.y + _hitTargetCollider->size.y / 2 : 0;
}

void CarUnit::Release()
{
    // First: who hears of the driver's exit sees a car that has left the world already.
    _isSpawned = false;
    if (_passengersRigs)
    {
        for (const Handle<IVehiclePassenger>& passenger : _passengersRigs->GetPassengers())
        {
            // Entries may be empty.
            if (!passenger)
                continue;
            _passengersRigs->RemovePassenger(*passenger);
            passenger->OnExitVehicle();
        }
    }
    // The driver goes after the passengers, while the object is still active.
    if (_enterableVehicle->HasDriver())
        _enterableVehicle->Exit();
    _rigidbody->SetVelocity({});
    _rigidbody->SetAngularVelocity({});
    _transform->SetRotation({});
    _transform->SetActive(false);
}

void CarUnit::Respawn(Vector3 position, Quaternion rotation)
{
    _isSpawned = true;
    _spawnTime = _transform->game().clock().time();
    _transform->SetActive(true);
    _rigidbody->StartRoutine(Place(position, rotation));
}

Routine CarUnit::Place(Vector3 position, Quaternion rotation)
{
    // For one step it touches nothing, wherever it comes from, and forgets its speed.
    _rigidbody->SetDetectsCollisions(false);
    _transform->SetPose(position, rotation);
    co_await PhysicsStep();
    // The step may have moved the body, so the pose is set once more and speeds are cleared before
    // collisions return.
    _transform->SetPose(position, rotation);
    _rigidbody->SetVelocity({});
    _rigidbody->SetAngularVelocity({});
    _rigidbody->SetDetectsCollisions(true);
}

} // namespace game
