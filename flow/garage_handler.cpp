#include "flow/garage_handler.h"

#include "core/saving/storage.h"
#include "flow/records.h"

#include <algorithm>

namespace game
{

GarageHandler::GarageHandler(Component& root, StaticSpawners::Vehicles& spawner, const GarageManagerData& data,
                             Storage<GarageData>& storage)
    : _root(root), _spawner(spawner), _data(data), _storage(storage),
      _garageGroups(spawner.container().FindAllDown<GarageSpawnGroup>(Inactive::Included))
{
    // What the garages show later stays out of the settings that they share.
    for (const Handle<GarageSpawnGroup>& group : _garageGroups)
        group->SetDynamicGroupSettings(group->GetSettings().value_or(DynamicGroupSettings{}));
}

void GarageHandler::OnSaved(const GarageData&)
{
    _delayedSave.Stop();
    _delayedSave = _root.StartRoutine(UpdateDelayed());
}

Routine GarageHandler::UpdateDelayed()
{
    co_await Seconds(_data.saveUpdateDelay);
    UpdateGarages(*_storage.GetData());
}

void GarageHandler::OnUpdateAfterLoading(const GarageData& data)
{
    UpdateGarages(data);
    // The player stands at his place already, perhaps beside a garage, and nothing near him is filled from now on.
    _spawner.FillAroundPlayer();
}

void GarageHandler::UpdateGarages(const GarageData& data)
{
    if (data.GetGarages().empty())
        return;
    for (const auto& [garageId, vehicleId] : data.GetGarages())
    {
        const Handle<GarageSpawnGroup> group = GetGarageGroup(garageId);
        UnitSettings* const vehicle = _data.vehiclesDatabase->GetById(vehicleId);
        if (!group || !vehicle)
            continue;
        DynamicGroupSettings settings = *group->GetSettings();
        settings.maxCount = 1;
        settings.variants = std::make_shared<std::vector<UnitSettings*>>(1, vehicle);
        group->SetDynamicGroupSettings(settings);
    }
    _spawner.RefreshSettings();
}

Handle<GarageSpawnGroup> GarageHandler::GetGarageGroup(int id) const
{
    const auto found = std::ranges::find_if(
        _garageGroups, [id](const Handle<GarageSpawnGroup>& group) { return group && group->garageId->id == id; });
    return found == _garageGroups.end() ? Handle<GarageSpawnGroup>() : *found;
}

REFLECT(GarageManagerData, Asset) { FIELDS(GarageManagerData, vehiclesDatabase, saveUpdateDelay) }

} // namespace game
