#pragma once

#include "core/saving/world_id.h"
#include "world/atmosphere/day_night_settings.h"
#include "world/units/unit_behaviours.h"
#include "world/units/unit_data.h"

#include <memory>
#include <optional>
#include <vector>

namespace game
{

/// How a group fills its places.
struct DynamicGroupSettings
{
    /// Of each place that could be filled, 0 to 1.
    float spawnChance = 1;
    int maxCount = 0;
    /// Variants in place of the places' own templates.
    bool randomize = false;
    /// One variant for each start of the game, in turn.
    bool spawnNextUnused = false;
    /// No variants that the player owns.
    bool skipExists = false;
    bool useDayPeriod = false;
    DayPeriod dayPeriod = DayPeriod::Day;
    /// Groups with the same settings share one list, which each of them shuffles.
    std::shared_ptr<std::vector<UnitSettings*>> variants = std::make_shared<std::vector<UnitSettings*>>();
};

class SpawnGroupSettings : public Asset
{
    REFLECTED(SpawnGroupSettings)
public:
    DynamicGroupSettings settings();

private:
    int _maxCount = 0;
    bool _randomize = false;
    bool _spawnNextUnused = false;
    bool _skipExists = false;
    std::vector<UnitSettings*> _variants;
    float _spawnChance = 1;
    bool _useDayPeriod = false;
    DayPeriod _dayPeriod = DayPeriod::Night;
};

/// Places below its object, each a UnitData, where units stand while the player is near. Its object's name is the key of
/// what is saved and configured of it.
class UniversalSpawnGroup : public Component
{
    REFLECTED(UniversalSpawnGroup)
public:
    /// Keeps who was there before the game had begun.
    bool retainStartingUnits = false;
    SpawnGroupSettings* settings = nullptr;
    /// Places whose vehicle is lost get another one.
    bool replacesLost = false;
    /// Lead the player to the first of its places, or to where he has left its vehicle.
    std::vector<Handle<Object>> marks;

    virtual std::optional<DynamicGroupSettings> GetSettings() const;
    /// Along the ground.
    void MoveMarks(Vector3 place) const;
    // Those that are on, in the order of the hierarchy.
    std::vector<Handle<UnitData>> GetUnits() const { return object().FindAllDown<UnitData>(); }
    std::vector<Handle<UnitBehaviour>> GetBehaviours() const { return object().FindAllDown<UnitBehaviour>(); }
};

/// Shows the vehicle that the player has left in a garage.
class GarageSpawnGroup : public UniversalSpawnGroup
{
    REFLECTED(GarageSpawnGroup)
public:
    WorldId* garageId = nullptr;

    std::optional<DynamicGroupSettings> GetSettings() const override;
    /// In place of the group's own.
    void SetDynamicGroupSettings(const DynamicGroupSettings& dynamicSettings) { _dynamicSettings = dynamicSettings; }

private:
    std::optional<DynamicGroupSettings> _dynamicSettings;
};

} // namespace game
