#pragma once

#include "world/units/car_unit.h"
#include "world/units/human_bot_unit.h"
#include "world/units/roles.h"

namespace game
{

/// The role of a place in a spawn group: made with the place, it takes a unit each time the place is filled.
template <class T>
class IRoleStatic : public IReleasable, public IUnitProvider
{
public:
    virtual void Init(T& unit) = 0;
    virtual void Dispose() = 0;
    /// Readies the unit, a frame after it was spawned. It is no mark on the map, whatever it was for others.
    virtual void Prepare() = 0;
    /// Null while the place is free.
    virtual T* GetConcreteUnit() const = 0;
    /// The player is near, or far away again.
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
};

class StaticHuman : public IRoleStatic<HumanBotUnit>
{
public:
    void Init(HumanBotUnit& unit) override { _unit = &unit; }
    void Dispose() override { _unit = nullptr; }
    void Prepare() override;
    HumanBotUnit* GetConcreteUnit() const override { return _unit; }
    void Activate() override {}
    void Deactivate() override {}

    bool CanRelease() const override { return true; }
    float GetLifeTime() const override { return _unit ? _unit->lifetime() : 0; }
    /// Only of a place that is filled.
    int GetUnitID() const override { return _unit->id(); }
    IUnit* GetUnit() const override { return _unit; }

private:
    HumanBotUnit* _unit = nullptr;
};

/// Stands at his place in one of his idle poses, with what belongs to it in his hands.
class StaticPedestrian : public StaticHuman
{
public:
    void Prepare() override;
};

/// Holds his ground against who comes on foot. Who drives is let alone until he hurts somebody.
class StaticGangster : public StaticHuman
{
public:
    void MeetPlayer(bool isDriver);
};

/// A parked vehicle, whose physics rest while the player is far away.
class StaticVehicle : public IRoleStatic<CarUnit>
{
public:
    void Init(CarUnit& unit) override;
    void Dispose() override;
    void Prepare() override;
    CarUnit* GetConcreteUnit() const override { return _unit; }
    void Activate() override;
    void Deactivate() override;

    bool CanRelease() const override { return true; }
    float GetLifeTime() const override { return _unit ? _unit->lifetime() : 0; }
    /// -1 while the place is free.
    int GetUnitID() const override { return _unit ? _unit->id() : -1; }
    IUnit* GetUnit() const override { return _unit; }

private:
    CarUnit* _unit = nullptr;
    bool _active = false;
    /// None for a vehicle without one.
    Handle<IVehicleActivator> _activator;
};

} // namespace game
