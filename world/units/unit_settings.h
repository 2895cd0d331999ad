#pragma once

#include "core/names.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

namespace game
{

class Wardrobe;

ENUMERATION(UnitType, Civilian, Police, Prisoner, Zombie)

ENUMERATION(UnitCategory, Human, Car, Creature)

/// One kind of inhabitant or vehicle of the city: what a pool makes its units of.
class UnitSettings : public Asset
{
    REFLECTED(UnitSettings)
public:
    int id = 0;
    UnitType unitType = UnitType::Civilian;
    UnitCategory unitCategory = UnitCategory::Human;
    /// Of people who look otherwise each time.
    Wardrobe* wardrobe = nullptr;

    const Handle<Object>& Template() const { return _template; }
    void SetTemplate(const Handle<Object>& newTemplate) { _template = newTemplate; }
    /// Whether it may be made cheaper far from the player.
    bool NeedOptimization() const { return unitType == UnitType::Civilian || unitType == UnitType::Zombie; }

private:
    Handle<Object> _template;
};

} // namespace game
