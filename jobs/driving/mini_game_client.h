#pragma once

#include "platform/base/events.h"
#include "vehicles/vehicle.h"
#include "world/units/roles.h"

namespace game
{

class HumanActorUnit;
class HumanBotUnit;

/// On somebody for as long as he is a passenger or patient of a job.
class MiniGameClientMarker : public Component
{
    REFLECTED(MiniGameClientMarker)
};

/// Somebody whom a job carries: the person in the street, and his double who sits in the vehicle. Nobody else takes the
/// person back while he has this role.
class MiniGameClient : public IRoleDirty,
                       public IMapEntity,
                       public IRoleMortal,
                       public IRolePositioned,
                       public IRoleActivated,
                       public IVehiclePassenger,
                       public IReleasable,
                       public IUnitProvider
{
public:
    explicit MiniGameClient(HumanBotUnit& unit);
    /// Before both units go back to their pools.
    void Release();

    HumanBotUnit& humanBotUnit() const { return _unit; }
    /// Null until he gets in.
    HumanActorUnit* humanActorUnit() const { return _actor; }
    void SetHumanActorUnit(HumanActorUnit& actor) { _actor = &actor; }

    virtual bool IsBoarded() const = 0;
    /// He wants to get out, wherever he is.
    bool IsEmergencyExit() const { return _isEmergencyExit; }
    void SetEmergencyExit() { _isEmergencyExit = true; }
    /// He is let out where he wanted to go, and not just somewhere.
    bool HasArrived() const { return _hasArrived; }
    void SetArrived(bool value) { _hasArrived = value; }
    const Handle<IEnterableVehicle>& GetVehicle() const { return _vehicle; }
    void SetVehicle(const Handle<IEnterableVehicle>& vehicle) { _vehicle = vehicle; }
    /// His vehicle is still in the city.
    bool HasVehicle() const;
    const Handle<Object>& GetDestination() const { return _destination; }
    void SetDestination(const Handle<Object>& destination) { _destination = destination; }
    // Since when the vehicle stands beside him, and at his destination.
    TimeMark& boarding() { return _boarding; }
    TimeMark& unBoarding() { return _unBoarding; }
    /// Metres since the last question.
    float TakeMovedDistance();

    void AddMarker();
    void RemoveMarker();
    void SetSimpleIdle();
    /// From where he stands, wherever he once was.
    void WanderOn();
    void PlaySuccessEmotion();
    void PlayFailEmotion();

    Event<const Handle<RigUniversal>&> OnEnterCarEvent;
    Event<> OnExitCarEvent;
    Event<> OnDeadEvent;

    const Life& life() const override { return _life; }
    ITimeMark& GetDirtyMark() override { return _dirtyMark; }
    void ShowOnMap() override;
    void HideOnMap() override;
    bool IsDead() const override;
    ITimeMark& GetDeadMark() override { return _deadMark; }
    /// Of the double while he sits in the vehicle.
    Vector3 GetPosition() const override;
    bool CanMove() const override;
    bool IsActive() const override;
    void OnEnterVehicle(const Handle<RigUniversal>& seatRig) override;
    void OnExitVehicle() override { OnExitCarEvent.Raise(); }
    float GetLifeTime() const override;
    int GetUnitID() const override;
    IUnit* GetUnit() const override;

private:
    void OnDead();

    HumanBotUnit& _unit;
    HumanActorUnit* _actor = nullptr;
    Handle<IEnterableVehicle> _vehicle;
    Handle<Object> _destination;
    Subscription _death;
    TimeMark _deadMark;
    TimeMark _dirtyMark;
    TimeMark _boarding;
    TimeMark _unBoarding;
    bool _isEmergencyExit = false;
    bool _hasArrived = false;
    Vector3 _lastPosition;
    OwnLife _life;
};

} // namespace game
