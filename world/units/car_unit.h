#pragma once

#include "flow/damage/damage.h"
#include "vehicles/vehicle.h"
#include "world/units/unit.h"
#include "world/units/unit_map_icon.h"

namespace game
{

class VehiclePassengersRigsView;

/// A vehicle of the city, whoever drives it.
class CarUnit : public IUnit
{
public:
    int id() const override { return _id; }
    bool isSpawned() const override { return _isSpawned; }
    Vector3 position() const override { return _transform->position(); }
    Quaternion rotation() const override { return _transform->rotation(); }
    UnitSettings* Template() const override { return _template; }
    void Init(Object& car) override;
    void SetTemplate(UnitSettings& settings) override { _template = &settings; }
    bool IsReleaseLocked() const override { return _isReleaseLocked; }
    void Respawn(Vector3 position, Quaternion rotation) override;
    /// Whoever sits in it is out, even where nobody could open a door.
    void Release() override;
    bool Exists() const override { return bool(_transform); }

    const Handle<Object>& transform() const { return _transform; }
    /// Seconds since the last spawn.
    float lifetime() const;
    const Handle<IEnterableVehicle>& enterableVehicle() const { return _enterableVehicle; }
    const Handle<IVehicle>& vehicle() const { return _vehicle; }
    const Handle<IDamage>& damage() const { return _damage; }
    /// The driver's seat.
    const Handle<RigUniversal>& driverRig() const { return _driverRig; }
    /// The other seats; none for a vehicle without them.
    const Handle<VehiclePassengersRigsView>& passengersRigs() const { return _passengersRigs; }
    bool IsDead() const { return _damage->IsDead(); }

    void LockRelease() { _isReleaseLocked = true; }
    void UnlockRelease() { _isReleaseLocked = false; }
    void ShowOnMap() { _mapIcon.Show(); }
    void HideOnMap() { _mapIcon.Hide(); }
    /// Metres from its origin to the top of its hit box, 0 without one.
    float GetRoofOffset() const;

private:
    Routine Place(Vector3 position, Quaternion rotation);

    Handle<IEnterableVehicle> _enterableVehicle;
    Handle<IVehicle> _vehicle;
    Handle<IDamage> _damage;
    Handle<BoxCollider> _hitTargetCollider;
    UnitMapIcon _mapIcon;
    Handle<RigUniversal> _driverRig;
    Handle<VehiclePassengersRigsView> _passengersRigs;
    UnitSettings* _template = nullptr;
    Handle<Object> _transform;
    Handle<Body> _rigidbody;
    bool _isSpawned = false;
    float _spawnTime = 0;
    bool _isReleaseLocked = false;
    int _id = 0;
};

} // namespace game
