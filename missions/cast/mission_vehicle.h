#pragma once

#include "flow/damage/pool_handler.h"
#include "player/figures/follower.h"
#include "world/units/car_unit.h"
#include "world/units/roles.h"

namespace game
{

ENUMERATION(MissionVehicleState, Active,
            /// The player has sat in it.
            Used, Unused)

/// A vehicle of the city's pool that the player has to take or to wreck.
class MissionVehicle : public IReleasable, public IRoleDirty, public IRolePositioned
{
public:
    explicit MissionVehicle(CarUnit& unit) : _unit(unit) {}

    void AddListeners();
    /// Nobody hears of it any more, and nothing floats above it.
    void RemoveListeners();

    CarUnit& GetConcreteUnit() const { return _unit; }
    MissionVehicleState GetState() const { return _state; }
    void SetState(MissionVehicleState state) { _state = state; }
    /// Out of sight while the player sits in it.
    void SetIcon(const PoolHandler<Follower>::Item& icon, float offset);
    void UnsetIcon();
    void LockDoors() { _unit.enterableVehicle()->Lock(); }

    /// A wreck stays for as long as its mission counts it.
    bool CanRelease() const override { return _state == MissionVehicleState::Unused; }
    float GetLifeTime() const override { return _unit.lifetime(); }
    ITimeMark& GetDirtyMark() override { return _dirtyMark; }
    Vector3 GetPosition() const override { return _unit.position(); }
    bool CanMove() const override { return _unit.isSpawned() && !_unit.IsDead(); }

    Event<MissionVehicle&> OnDeadEvent;
    Event<MissionVehicle&> OnDamagedEvent;
    Event<MissionVehicle&> OnEnterVehicleEvent;
    Event<MissionVehicle&> OnExitVehicleEvent;

private:
    void OnEnter();
    void OnExit();

    CarUnit& _unit;
    MissionVehicleState _state = MissionVehicleState::Active;
    TimeMark _dirtyMark;
    /// Null for none.
    PoolHandler<Follower>::Item _icon;
    Subscriptions _listeners;
};

} // namespace game
