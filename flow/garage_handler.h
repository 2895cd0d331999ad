#pragma once

#include "core/saving/garage_loader.h"
#include "platform/scene/scene.h"
#include "world/groups/static_spawners.h"

namespace game
{

class GarageManagerData : public Asset
{
    REFLECTED(GarageManagerData)
public:
    /// What a garage may hold.
    VehiclesCatalog* vehiclesDatabase = nullptr;
    /// Seconds from a save until the garages show it.
    float saveUpdateDelay = 40;
};

/// Shows in each garage the vehicle that the player has left there.
class GarageHandler : public IGarageHandler
{
public:
    GarageHandler(Component& root, StaticSpawners::Vehicles& spawner, const GarageManagerData& data,
                  Storage<GarageData>& storage);

    void OnSaved(const GarageData& data) override;
    void OnUpdateAfterLoading(const GarageData& data) override;

private:
    void UpdateGarages(const GarageData& data);
    Routine UpdateDelayed();
    Handle<GarageSpawnGroup> GetGarageGroup(int id) const;

    Component& _root;
    StaticSpawners::Vehicles& _spawner;
    const GarageManagerData& _data;
    Storage<GarageData>& _storage;
    std::vector<Handle<GarageSpawnGroup>> _garageGroups;
    RoutineHandle _delayedSave;
};

} // namespace game
