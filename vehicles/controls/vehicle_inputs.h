/*
 * Gives vehicles one interface for two kinds of driver. The shared base owns the events, the
 * player's input takes its values from the hub, and the AI's input returns what its setters last
 * stored. A vehicle subscribes to the events and polls the getters, without knowing which kind it
 * has.
 */
#pragma once

#include "vehicles/vehicle.h"

namespace game
{

/// What both kinds of input tell of.
class VehicleInputEvents : public IVehicleInput
{
public:
    // Returned by reference, so that the same accessor serves the vehicle for subscribing and the
    // input for raising.
    Event<>& ActivateHorn() override { return _activateHorn; }
    Event<>& ResetVehicle() override { return _resetVehicle; }
    Event<>& ActivateSiren() override { return _activateSiren; }
    Event<>& DeactivateSiren() override { return _deactivateSiren; }
    Event<>& ToggleSiren() override { return _toggleSiren; }
    Event<>& ToggleMusic() override { return _toggleMusic; }
    Event<>& FirePrimary() override { return _firePrimary; }
    /// The driver wants to get out.
    Event<>& ExitVehicle() { return _exitVehicle; }

private:
    Event<> _activateHorn;
    Event<> _resetVehicle;
    Event<> _activateSiren;
    Event<> _deactivateSiren;
    Event<> _toggleSiren;
    Event<> _toggleMusic;
    Event<> _firePrimary;
    Event<> _exitVehicle;
};

/// The player's controls as the vehicle that he drives reads them. Only on while he drives.
class PlayerVehicleInput : public Component, public VehicleInputEvents
{
    REFLECTED(PlayerVehicleInput)
public:
    float GetSteering() const override;
    float GetAcceleration() const override;
    float GetSteeringSecondary() const;
    float GetAccelerationSecondary() const override;
    bool GetBraking() const override;
    bool GetShifting() const override;
    bool GetSpeedShiftUp() const override;
    bool GetSpeedShiftDown() const override;
    bool GetSecondaryFire() const override;

    void WhenEnabled() override;
    // Ends the relaying, so an input that is switched off no longer passes on the player's horn,
    // siren or fire.
    void WhenDisabled() override { _relays.Clear(); }

private:
    Subscriptions _relays;
};

/// Controls that a driver without hands sets.
class AIVehicleInput : public VehicleInputEvents
{
public:
    // This class is no Component, so it carries its own life, which a Handle to it can be built
    // with.
    const Life& life() const { return _life; }

    // The setters store the value as given, without clamping, and it stays in force until the next
    // call.
    void SetSteering(float steering) { _steering = steering; }
    void SetAcceleration(float acceleration) { _acceleration = acceleration; }
    void SetBraking(bool braking) { _braking = braking; }
    void OnActivateSiren() { ActivateSiren().Raise(); }
    void OnDeactivateSiren() { DeactivateSiren().Raise(); }
    void OnActivateHorn() { ActivateHorn().Raise(); }
    void OnResetVehicle() { ResetVehicle().Raise(); }

    float GetSteering() const override { return _steering; }
    float GetAcceleration() const override { return _acceleration; }
    // Controls without a setter answer with a constant, so such a driver neither climbs, shifts
    // nor fires a second weapon.
    float GetAccelerationSecondary() const override { return 0; }
    bool GetBraking() const override { return _braking; }
    bool GetShifting() const override { return false; }
    bool GetSpeedShiftUp() const override { return false; }
    bool GetSpeedShiftDown() const override { return false; }
    bool GetSecondaryFire() const override { return false; }

private:
    OwnLife _life;
    // Until something is set, the vehicle is told to go straight, without throttle or brake.
    float _steering = 0;
    float _acceleration = 0;
    bool _braking = false;
};

} // namespace game
