#pragma once

#include "vehicles/vehicles_catalog.h"
#include "world/groups/static_spawner.h"
#include "world/units/spawn_manager.h"

namespace game
{

/// Where the scene's groups lie.
class StaticSpawnersBindings : public Component
{
    REFLECTED(StaticSpawnersBindings)
public:
    VehiclesCatalog* vehiclesCatalog = nullptr;
    CharactersCatalog* charactersCatalog = nullptr;
    StaticSpawnerBindings vehicles;
    StaticSpawnerBindings garageVehicles;
    StaticSpawnerBindings sellers;
    StaticSpawnerBindings pedestrians;
    StaticSpawnerBindings gangsters;
};

/// What has a place in the city: parked cars, those in garages, sellers at their doors, people on corners, gangs.
class StaticSpawners
{
public:
    using Vehicles = StaticSpawner<CarUnit, StaticVehicle>;
    using Pedestrians = StaticSpawner<HumanBotUnit, StaticPedestrian>;
    using Gangsters = StaticSpawner<HumanBotUnit, StaticGangster>;

    StaticSpawners(const StaticSpawnersBindings& bindings, SpawnManager& pools, SpawnerServices services);
    void AddListeners();
    void RemoveListeners();
    void Starting();

    Vehicles& vehicles() { return _vehicles; }
    Vehicles& garageVehicles() { return _garageVehicles; }
    Gangsters& gangsters() { return _gangsters; }

private:
    void ForEach(auto action);

    const SpawnerServices _services;
    Vehicles _vehicles;
    Vehicles _garageVehicles;
    Pedestrians _sellers;
    Pedestrians _pedestrians;
    Gangsters _gangsters;
};

} // namespace game
