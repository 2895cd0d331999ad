#pragma once

#include "world/units/unit.h"

namespace game
{

/// For routines: waits until a unit takes orders, and answers whether it still serves whoever spawned it. Ready units
/// cost no frame.
///
///     if (co_await WhenReady(unit))
///         unit.brain()->FleeFrom(danger);
class WhenReady
{
public:
    explicit WhenReady(const IUnit& unit) : _unit(&unit), _spawnNumber(unit.spawnNumber()) {}

    bool ended() const { return !answer() || _unit->IsReady(); }
    bool answer() const { return _unit->Exists() && _unit->isSpawned() && _unit->spawnNumber() == _spawnNumber; }

private:
    const IUnit* _unit;
    int _spawnNumber;
};

} // namespace game
