/*
 * Gives a spawned unit an extra order, a looped emote or a way of wandering, and registers the
 * fields that set it up. ReadyHuman lets only initialized people through. For anyone else the
 * order is dropped, not kept for later, so it has to be applied once the unit is ready.
 */
#include "world/units/unit_behaviours.h"

#include "platform/ways/navmesh.h"
#include "world/units/human_bot_unit.h"

namespace game
{

namespace
{

/// Somebody who walks by himself and is ready for orders, or none.
HumanBotUnit* ReadyHuman(IUnit& unit)
{
    HumanBotUnit* const human = dynamic_cast<HumanBotUnit*>(&unit);
    return human && human->IsInitialized() ? human : nullptr;
}

} // namespace

void EmotionLoopBehaviour::ApplyBehaviour(IUnit& unit)
{
    if (HumanBotUnit* const human = ReadyHuman(unit))
        human->PlayEmoteLoopAnimation(emotionId);
}

void WanderTypeBehaviour::ApplyBehaviour(IUnit& unit)
{
    HumanBotUnit* const human = ReadyHuman(unit);
    if (!human)
        return;
    // Whoever has a place was told to stand there.
    if (wanderType != WanderType::Stationary)
        human->ResumeMovement();
    const Handle<Npc>& mind = human->brain();
    mind->ClearWaypoints();
    // His own position becomes the goal, so that he doesn't walk on to that of an earlier order.
    mind->SetDestination(mind->object().position());
    mind->SetWanderType(wanderType);
    if (wanderType != WanderType::Waypoints)
        return;
    if (const Handle<NavAgent> agent = mind->agent())
        agent->SetStoppingDistance(stoppingDistance);
    std::vector<Vector3> places;
    for (const Handle<Object>& waypoint : waypoints)
    {
        // Empty handles are skipped and the order is kept: of four waypoints with the second gone,
        // he gets the first, third and fourth.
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
