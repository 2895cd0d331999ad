#pragma once

#include "world/units/car_unit.h"
#include "world/units/human_bot_unit.h"
#include "world/units/roles.h"
#include "world/units/unit_manager.h"

#include <memory>
#include <vector>

namespace game
{

/// Anybody of the city, until he dies or leaves.
class VictimPedestrian : public IRoleVictim
{
public:
    explicit VictimPedestrian(HumanBotUnit& unit);

    EventView<IRoleVictim&>& OnDead() override { return _onDead; }
    UnitType GetUnitType() const override { return _unit.Template()->unitType; }
    UnitCategory GetUnitCategory() const override { return _unit.Template()->unitCategory; }
    Handle<Object> GetLastAttacker() const override { return _unit.brain()->lastAttacker(); }
    bool IsOpponent() const override
    {
        return _unit.IsReleaseLocked() && _unit.brain()->relationToPlayer() == NpcRelation::Enemy;
    }
    void Release() override { _death = {}; }
    int GetUnitID() const override { return _unit.id(); }
    IUnit* GetUnit() const override { return &_unit; }

private:
    HumanBotUnit& _unit;
    Event<IRoleVictim&> _onDead;
    Subscription _death;
};

/// A car of the city, until it is wrecked or leaves.
class VictimRider : public IRoleVictim
{
public:
    explicit VictimRider(CarUnit& unit);

    EventView<IRoleVictim&>& OnDead() override { return _onDead; }
    UnitType GetUnitType() const override { return _unit.Template()->unitType; }
    UnitCategory GetUnitCategory() const override { return _unit.Template()->unitCategory; }
    Handle<Object> GetLastAttacker() const override { return _unit.damage()->GetLastAttacker(); }
    bool IsOpponent() const override { return _unit.IsReleaseLocked(); }
    void Release() override { _death = {}; }
    int GetUnitID() const override { return _unit.id(); }
    IUnit* GetUnit() const override { return &_unit; }

private:
    CarUnit& _unit;
    Event<IRoleVictim&> _onDead;
    Subscription _death;
};

/// Tells of everybody who dies in the city, once for each life.
class VictimsHandler
{
public:
    void Init(UnitManager<HumanBotUnit>& npcManager, UnitManager<CarUnit>& carsManager);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    Event<IRoleVictim&> OnVictimDetected;

private:
    void OnHumanUnitSpawned(HumanBotUnit& unit);
    void OnCarUnitSpawned(CarUnit& unit);
    void Watch(std::unique_ptr<IRoleVictim> victim);
    void OnVictimDead(IRoleVictim& victim);
    void DeleteVictims(int unitId);
    /// Whoever stands by runs, but for brave ones and whom a mission or a job needs.
    void FrightenWitnesses(Vector3 place, const Handle<Object>& murderer);

    UnitManager<HumanBotUnit>* _humansManager = nullptr;
    UnitManager<CarUnit>* _carsManager = nullptr;
    std::vector<std::unique_ptr<IRoleVictim>> _victims;
    Subscriptions _listeners;
};

} // namespace game
