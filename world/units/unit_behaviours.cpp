#include "world/units/unit_behaviours.h"

#include "platform/ways/navmesh.h"
#include "world/units/human_bot_unit.h"

namespace game
{

namespace
{

/// The mind of somebody who walks by himself and is ready for orders, or none.
Npc* MindOf(IUnit& unit)
{
    const HumanBotUnit* const human = dynamic_cast<HumanBotUnit*>(&unit);
    return human && human->IsInitialized() ? human->brain().get() : nullptr;
}

} // namespace

void EmotionLoopBehaviour::ApplyBehaviour(IUnit& unit)
{
    if (Npc* const mind = MindOf(unit))
        mind->PlayEmoteLoop(emotionId);
}

void WanderTypeBehaviour::ApplyBehaviour(IUnit& unit)
{
    Npc* const mind = MindOf(unit);
    if (!mind)
        return;
    mind->ClearWaypoints();
    mind->SetDestination(mind->object().position());
    mind->SetWanderType(wanderType);
    if (wanderType != WanderType::Waypoints)
        return;
    if (const Handle<NavAgent> agent = mind->agent())
        agent->SetStoppingDistance(stoppingDistance);
    std::vector<Vector3> places;
    for (const Handle<Object>& waypoint : waypoints)
    {
        if (waypoint)
            places.push_back(waypoint->position());
    }
    mind->SetWaypoints(std::move(places), waypointsType);
}

REFLECT(UnitBehaviour, Component) { FIELDS(UnitBehaviour, unitData) }
REFLECT(EmotionLoopBehaviour, UnitBehaviour) { FIELDS(EmotionLoopBehaviour, emotionId) }
REFLECT(WanderTypeBehaviour, UnitBehaviour)
{
    FIELDS(WanderTypeBehaviour, wanderType, waypoints, waypointsType, stoppingDistance)
}

} // namespace game
