#pragma once

#include "flow/damage/pool_handler.h"
#include "ui/widgets/health_slider.h"
#include "world/units/roles.h"

namespace game
{

class HumanBotUnit;

ENUMERATION(PrisonerState,
            /// Of the call that is offered or runs.
            Wander,
            /// His call is over.
            Canceled)

/// A criminal whom the police job has the player find. Nobody else takes him back while he has this role.
class Prisoner : public IReleasable, public IRolePositioned, public IRoleDirty, public IMapEntity, public IUnitProvider
{
public:
    using PooledHealthSlider = PoolHandler<HealthSlider>::Item;

    /// The number is his place among the criminals of his call.
    Prisoner(int id, HumanBotUnit& unit, PooledHealthSlider healthSlider);
    /// Before the unit goes back to its pool.
    void Release();

    int id() const { return _id; }
    HumanBotUnit& humanBotUnit() const { return _unit; }
    bool IsDead() const;
    /// 0 to 1.
    float Health() const;
    PrisonerState GetState() const { return _state; }
    /// He stays as dangerous as he is, but nothing shows him any longer.
    void Cancel();

    Event<> OnDamagedEvent;
    Event<> OnDeadEvent;

    const Life& life() const { return _life; }
    bool CanRelease() const override { return _state == PrisonerState::Canceled || IsDead(); }
    float GetLifeTime() const override;
    Vector3 GetPosition() const override;
    bool CanMove() const override;
    ITimeMark& GetDirtyMark() override { return _dirtyMark; }
    void ShowOnMap() override;
    void HideOnMap() override;
    int GetUnitID() const override;
    IUnit* GetUnit() const override;

private:
    void OnDamaged();
    void OnDead();
    /// Takes icon and health bar away.
    void RemoveListeners();

    const int _id;
    HumanBotUnit& _unit;
    PooledHealthSlider _healthSlider;
    PrisonerState _state = PrisonerState::Wander;
    TimeMark _dirtyMark;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
