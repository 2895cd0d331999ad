#pragma once

#include "world/units/car_unit.h"
#include "world/units/human_actor_unit.h"
#include "world/units/human_bot_unit.h"
#include "world/units/unit_manager.h"

namespace game
{

/// The pools of the city: everybody who spawns somebody takes him from here.
struct SpawnManager
{
    explicit SpawnManager(Game& game) : Npc(game), Actor(game), Car(game) {}

    UnitManager<HumanBotUnit> Npc;
    UnitManager<HumanActorUnit> Actor;
    UnitManager<CarUnit> Car;
};

} // namespace game
