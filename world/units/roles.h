#pragma once

#include "platform/base/events.h"
#include "world/units/time_mark.h"
#include "world/units/unit.h"

namespace game
{

/// A role owns one pooled unit and gives it a purpose. These are the sides of it that others see.

class IReleasable
{
public:
    virtual ~IReleasable() = default;
    /// Whether the role lets its unit go.
    virtual bool CanRelease() const = 0;
    /// Seconds since the unit was spawned.
    virtual float GetLifeTime() const = 0;
};

class IRoleDirty
{
public:
    virtual ~IRoleDirty() = default;
    /// Since when the unit is out of view.
    virtual ITimeMark& GetDirtyMark() = 0;
};

class IRolePositioned
{
public:
    virtual ~IRolePositioned() = default;
    virtual Vector3 GetPosition() const = 0;
    virtual bool CanMove() const = 0;
};

class IUnitProvider
{
public:
    virtual ~IUnitProvider() = default;
    virtual int GetUnitID() const = 0;
    virtual IUnit* GetUnit() const = 0;
};

class IRoleActivated
{
public:
    virtual ~IRoleActivated() = default;
    virtual bool IsActive() const = 0;
};

class IRoleMortal
{
public:
    virtual ~IRoleMortal() = default;
    virtual bool IsDead() const = 0;
    virtual ITimeMark& GetDeadMark() = 0;
};

class IRoleTemplated
{
public:
    virtual ~IRoleTemplated() = default;
    virtual UnitSettings* GetTemplate() const = 0;
};

class IMapEntity
{
public:
    virtual ~IMapEntity() = default;
    virtual void ShowOnMap() = 0;
    virtual void HideOnMap() = 0;
};

/// Whoever can become a victim.
class IRoleVictim : public IUnitProvider
{
public:
    virtual EventView<IRoleVictim&>& OnDead() = 0;
    virtual UnitType GetUnitType() const = 0;
    virtual UnitCategory GetUnitCategory() const = 0;
    /// Who has last hit it.
    virtual Handle<Object> GetLastAttacker() const = 0;
    /// A mission or a job has set it against the player.
    virtual bool IsOpponent() const = 0;
    virtual void Release() = 0;
};

} // namespace game
