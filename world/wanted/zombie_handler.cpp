/*
 * Replaces a person or a car with a zombie on the same spot. The public method picks the manager
 * by unit category, and the template finds the unit there, spawns the wanderer and releases the
 * old unit.
 */
#include "world/wanted/zombie_handler.h"

#include "world/streets/pedestrians_handler.h"
#include "world/units/unit_data.h"

namespace game
{

void ZombieHandler::TryMakeZombie(const UnitData& unitData)
{
    if (unitData.settings == _data.zombie)
        return;
    switch (unitData.settings->unitCategory)
    {
    case UnitCategory::Human: return TryMakeZombie(_humansManager, unitData);
    case UnitCategory::Car: return TryMakeZombie(_carsManager, unitData);
    case UnitCategory::Creature: return;
    }
}

template <class T>
void ZombieHandler::TryMakeZombie(UnitManager<T>& manager, const UnitData& unitData)
{
    // Units this manager doesn't hold, and those locked against release, stay as they are.
    T* const unit = manager.GetInstanceById(unitData.object().id());
    if (!unit || unit->IsReleaseLocked())
        return;
    // Spawning comes before the release because it reads the old unit's position and rotation.
    _pedestriansHandler.SpawnWanderer(*_data.zombie, unit->position(), unit->rotation());
    manager.Release(*unit);
}

// The field is registered as "template", a C++ keyword that no member could be called.
REFLECT(ZombieHandlerData, Asset) { type.Field("template", &ZombieHandlerData::zombie); }

} // namespace game
