#pragma once

#include "platform/people/npc.h"
#include "world/units/unit.h"
#include "world/units/unit_data.h"

namespace game
{

/// Beside a place of a spawn group: an extra order for whoever is spawned there.
class UnitBehaviour : public Component
{
    REFLECTED(UnitBehaviour)
public:
    Handle<UnitData> unitData;

    /// Leaves units alone that it does not concern.
    virtual void ApplyBehaviour(IUnit& unit) = 0;
};

class EmotionLoopBehaviour : public UnitBehaviour
{
    REFLECTED(EmotionLoopBehaviour)
public:
    int emotionId = 1;

    void ApplyBehaviour(IUnit& unit) override;
};

class WanderTypeBehaviour : public UnitBehaviour
{
    REFLECTED(WanderTypeBehaviour)
public:
    WanderType wanderType = WanderType::Dynamic;
    std::vector<Handle<Object>> waypoints;
    WaypointsType waypointsType = WaypointsType::Loop;
    float stoppingDistance = 3;

    void ApplyBehaviour(IUnit& unit) override;
};

} // namespace game
