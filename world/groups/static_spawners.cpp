/*
 * Builds the five spawners of the city and passes listener and start calls to them through
 * ForEach. The cars share one pool and catalog, the three kinds of people another.
 */
#include "world/groups/static_spawners.h"

namespace game
{

// _services is declared first and so is filled first. The spawners keep a reference to it, which
// is why they get the member and not the parameter, already moved from.
StaticSpawners::StaticSpawners(const StaticSpawnersBindings& bindings, SpawnManager& pools, SpawnerServices services)
    : _services(std::move(services)), _vehicles(pools.Car, bindings.vehicles, *bindings.vehiclesCatalog, _services),
      _garageVehicles(pools.Car, bindings.garageVehicles, *bindings.vehiclesCatalog, _services),
      _sellers(pools.Npc, bindings.sellers, *bindings.charactersCatalog, _services),
      _pedestrians(pools.Npc, bindings.pedestrians, *bindings.charactersCatalog, _services),
      _gangsters(pools.Npc, bindings.gangsters, *bindings.charactersCatalog, _services)
{
}

// The spawners are of three different types, so the action has to be a generic one.
void StaticSpawners::ForEach(auto action)
{
    action(_vehicles);
    action(_garageVehicles);
    action(_sellers);
    action(_pedestrians);
    action(_gangsters);
}

void StaticSpawners::AddListeners()
{
    ForEach([](auto& spawner) { spawner.AddListeners(); });
}

void StaticSpawners::RemoveListeners()
{
    ForEach([](auto& spawner) { spawner.RemoveListeners(); });
}

void StaticSpawners::Starting()
{
    ForEach([](auto& spawner) { spawner.Starting(); });
}

REFLECT(StaticSpawnersBindings, Component)
{
    FIELDS(StaticSpawnersBindings, vehiclesCatalog, charactersCatalog, vehicles, garageVehicles, sellers, pedestrians,
           gangsters)
}

} // namespace game
