#pragma once

#include "world/units/roles.h"

namespace game
{

/// Somebody or some car that has just come to its end.
struct PlainVictim : IRoleVictim
{
    PlainVictim(UnitCategory category, UnitType type, const Handle<Object>& killer)
        : category(category), type(type), killer(killer)
    {
    }
    EventView<IRoleVictim&>& OnDead() override { return dead; }
    UnitType GetUnitType() const override { return type; }
    UnitCategory GetUnitCategory() const override { return category; }
    Handle<Object> GetLastAttacker() const override { return killer; }
    bool IsOpponent() const override { return false; }
    void Release() override {}
    int GetUnitID() const override { return 0; }
    IUnit* GetUnit() const override { return nullptr; }

    UnitCategory category;
    UnitType type;
    Handle<Object> killer;
    Event<IRoleVictim&> dead;
};

} // namespace game
