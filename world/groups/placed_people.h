#pragma once

#include "world/groups/static_spawner.h"
#include "world/units/spawn_manager.h"

namespace game
{

/// Where the scene's groups of people lie.
class PlacedPeopleBindings : public Component
{
    REFLECTED(PlacedPeopleBindings)
public:
    CharactersCatalog* charactersCatalog = nullptr;
    Handle<Object> sellers;
    StaticSpawnerSettings* sellersSettings = nullptr;
    Handle<Object> pedestrians;
    StaticSpawnerSettings* pedestriansSettings = nullptr;
    Handle<Object> gangsters;
    StaticSpawnerSettings* gangstersSettings = nullptr;
};

/// Who has a place in the city: sellers at their doors, people on corners, gangs.
class PlacedPeople
{
public:
    PlacedPeople(const PlacedPeopleBindings& bindings, UnitManager<HumanBotUnit>& pool, SpawnerServices services);
    void AddListeners();
    void RemoveListeners();
    void Starting();

    StaticSpawner<HumanBotUnit, StaticGangster>& gangsters() { return _gangsters; }

private:
    const SpawnerServices _services;
    StaticSpawner<HumanBotUnit, StaticPedestrian> _sellers;
    StaticSpawner<HumanBotUnit, StaticPedestrian> _pedestrians;
    StaticSpawner<HumanBotUnit, StaticGangster> _gangsters;
};

} // namespace game
