#pragma once

#include "flow/updatable.h"
#include "vehicles/vehicle.h"

namespace game
{

class DamageHandler;
class EffectsHandler;
class PlayerHandler;
class PlayerMachine;

/// Arms the vehicle that the player drives, fires its weapons, helps it out where it is wedged in, and tells the driving
/// screen which controls it has.
class PlayerVehicleObserver : public IUpdatable
{
public:
    void Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler, DamageHandler& damageHandler,
              EffectsHandler& effectsHandler);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void UpdateFrame() override;

    Event<> OnWeaponPrimaryShowEvent;
    Event<> OnWeaponPrimaryHideEvent;
    Event<> OnWeaponSecondaryShowEvent;
    Event<> OnWeaponSecondaryHideEvent;
    Event<VehicleType> OnVehicleTypeChangedEvent;

private:
    void OnDriving();
    void OnWalking();
    void OnPrimaryFire() { Fire(false); }
    void Fire(bool isSecondary);
    /// The vehicle puts itself back on its wheels where it is. Where that has not helped, it comes onto the street.
    void OnReset();

    PlayerMachine* _playerMachine = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    DamageHandler* _damageHandler = nullptr;
    EffectsHandler* _effectsHandler = nullptr;
    Handle<IVehicleInput> _vehicleInput;
    Subscriptions _listeners;
    bool _isDriving = false;
    /// Where and when the vehicle was last put back on its wheels.
    Vector3 _resetPlace;
    float _resetTime = -INFINITY;
    std::vector<Handle<IVehicleWeapon>> _weapons;
    Handle<IDamage> _vehicleDamage;
    /// Where the turn of the primary weapons goes on.
    std::size_t _currentPrimaryIndex = 0;
};

} // namespace game
