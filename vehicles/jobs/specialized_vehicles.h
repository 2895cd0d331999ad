#pragma once

#include "core/helpers/easing.h"
#include "core/saving/result_records.h"
#include "vehicles/vehicle.h"

#include <functional>
#include <string>

namespace game
{

class Hint;

/// A vehicle that offers a job to whoever looks at it. A hint stands over it while it is whole and nobody drives it.
class AbstractSpecializedVehicle : public Component
{
    REFLECTED(AbstractSpecializedVehicle)
public:
    Handle<Hint> hint;

    /// As reports name its menu.
    virtual std::string GetMenuEventId() const = 0;
    virtual MiniGameType GetMenuMiniGameType() const = 0;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

private:
    void OnEnter() { ShowHint(false); }
    void OnExit();
    void OnDead() { ShowHint(false); }
    /// It shows when the driver gets out.
    void OnReset();
    void ShowHint(bool isShown);

    Handle<IEnterableVehicle> _enterable;
    Handle<IDamage> _damageSystem;
    Subscriptions _listeners;
};

class TaxiVehicle : public AbstractSpecializedVehicle
{
    REFLECTED(TaxiVehicle)
public:
    std::string GetMenuEventId() const override { return "mini_taxi"; }
    MiniGameType GetMenuMiniGameType() const override { return MiniGameType::Taxi; }
};

class PoliceVehicle : public AbstractSpecializedVehicle
{
    REFLECTED(PoliceVehicle)
public:
    std::string GetMenuEventId() const override { return "mini_police"; }
    MiniGameType GetMenuMiniGameType() const override { return MiniGameType::Hunter; }
};

/// Carries a patient, who comes and goes through the rear doors.
class AmbulanceVehicle : public AbstractSpecializedVehicle
{
    REFLECTED(AmbulanceVehicle)
public:
    using Action = std::function<void()>;

    bool hasAreRearDoors = false;
    // They turn about their own up axes.
    Handle<Object> rearDoorLeft;
    Handle<Object> rearDoorRight;
    float rearDoorDeltaAngle = 110;
    // Seconds.
    float rearDoorsOpenDuration = 0.6f;
    float rearDoorsCloseDuration = 0.5f;
    EasingName rearDoorsOpenEasing = EasingName::EaseOut;
    EasingName rearDoorsCloseEasing = EasingName::EaseIn;
    Handle<Object> rearExitPosition;
    Handle<RigUniversal> patientRig;

    std::string GetMenuEventId() const override { return "mini_ambulance"; }
    MiniGameType GetMenuMiniGameType() const override { return MiniGameType::Ambulance; }

    void PrepareBoarding(Action onComplete);
    void PrepareUnboarding(Action onComplete);
    /// False while another patient is in.
    bool EnterPatient(IVehiclePassenger& patient);
    void ExitPatient(IVehiclePassenger& patient);
    bool CanExit() const { return true; }
    Vector3 GetExitPosition() const { return rearExitPosition->position(); }

    void WhenCreated() override;

private:
    void TurnDoors(float angle, float duration, EasingName easing, Action onComplete);

    // Of the closed doors.
    Vector3 _leftAngles;
    Vector3 _rightAngles;
    Handle<IVehiclePassenger> _patient;
};

} // namespace game
