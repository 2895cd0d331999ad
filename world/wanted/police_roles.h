#pragma once

#include "world/units/human_bot_unit.h"
#include "world/units/roles.h"
#include "world/units/street_rider.h"

namespace game
{

/// What a unit of the police is about.
ENUMERATION(PoliceTargetMode,
            /// Just arrived, on its way to where the player was last seen.
            Starting,
            /// Goes there because nobody sees him.
            LastPlayerPosition,
            /// Sees him, or hears from others who do.
            Chasing,
            /// Has been there and looks around.
            Wander,
            /// Hunts nobody.
            Neutral)

/// What policemen on foot and police cars have in common.
class PoliceRole : public IRoleMortal,
                   public IRoleTemplated,
                   public IRolePositioned,
                   public IRoleActivated,
                   public IRoleDirty,
                   public IMapEntity,
                   public IUnitProvider
{
public:
    ITimeMark& GetDeadMark() override { return _deadMark; }
    ITimeMark& GetDirtyMark() override { return _dirtyMark; }
    PoliceTargetMode targetMode() const { return _targetMode; }
    void SetTargetMode(PoliceTargetMode mode) { _targetMode = mode; }

private:
    TimeMark _deadMark;
    TimeMark _dirtyMark;
    PoliceTargetMode _targetMode = PoliceTargetMode::Starting;
};

/// A policeman on foot.
class PolicePedestrian : public PoliceRole
{
public:
    explicit PolicePedestrian(HumanBotUnit& unit) : _humanBotUnit(unit) {}

    HumanBotUnit& humanBotUnit() const { return _humanBotUnit; }
    bool IsDead() const override { return _humanBotUnit.IsDead(); }
    UnitSettings* GetTemplate() const override { return _humanBotUnit.Template(); }
    Vector3 GetPosition() const override { return _humanBotUnit.position(); }
    bool CanMove() const override { return _humanBotUnit.CanMove(); }
    bool IsActive() const override { return _humanBotUnit.IsActive(); }
    void ShowOnMap() override { _humanBotUnit.ShowOnMap(); }
    void HideOnMap() override { _humanBotUnit.HideOnMap(); }
    int GetUnitID() const override { return _humanBotUnit.id(); }
    IUnit* GetUnit() const override { return &_humanBotUnit; }

    /// Whether it has slowed down near the player since it was last sent.
    bool IsSlowDownSpeed() const { return _isSlowDownSpeed; }
    void SetSlowDownSpeedState(bool isSlow) { _isSlowDownSpeed = isSlow; }
    /// As fast as it runs behind whom it sees (m/s).
    float runSpeed() const { return _runSpeed; }
    void SetRunSpeed(float speed)
    {
        _runSpeed = speed;
        _humanBotUnit.brain()->SetRunSpeed(speed);
    }
    /// When a wall has last hidden the player from it, in game time.
    float lostSightAt() const { return _lostSightAt; }
    void SetLostSightAt(float time) { _lostSightAt = time; }

private:
    HumanBotUnit& _humanBotUnit;
    bool _isSlowDownSpeed = false;
    float _runSpeed = 0;
    float _lostSightAt = -INFINITY;
};

/// A police car.
class PoliceRider : public PoliceRole
{
public:
    PoliceRider(std::unique_ptr<StreetRider> rider, UnitSettings& driverNpc, bool canLeft)
        : _rider(std::move(rider)), _driverNpc(driverNpc), _canLeft(canLeft)
    {
    }

    /// The car and who drives it, as everybody drives in the streets.
    StreetRider& rider() { return *_rider; }
    CarUnit& carUnit() const { return _rider->carUnit(); }
    CarDriverBrain& brain() const { return _rider->brain(); }
    /// As whom the driver gets out.
    UnitSettings& driverNpc() const { return _driverNpc; }
    /// Whether this crew may go on on foot.
    bool CanLeft() const { return _canLeft; }
    bool HasBrainControl() const { return brain().HasVehicle(); }

    /// Also when its crew has got out.
    bool IsDead() const override { return !HasBrainControl() || carUnit().IsDead(); }
    UnitSettings* GetTemplate() const override { return carUnit().Template(); }
    Vector3 GetPosition() const override { return carUnit().position(); }
    bool CanMove() const override { return IsActive(); }
    bool IsActive() const override { return !IsDead() && carUnit().isSpawned(); }
    void ShowOnMap() override { carUnit().ShowOnMap(); }
    void HideOnMap() override { carUnit().HideOnMap(); }
    int GetUnitID() const override { return carUnit().id(); }
    IUnit* GetUnit() const override { return &carUnit(); }

private:
    std::unique_ptr<StreetRider> _rider;
    UnitSettings& _driverNpc;
    const bool _canLeft;
};

} // namespace game
