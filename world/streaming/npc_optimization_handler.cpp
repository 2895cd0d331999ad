/*
 * Sorts spawned people into three levels of simulation by their distance from the player and
 * whether he faces them. Init supplies the player, the people and the ray's range, and must come
 * before Starting, since it also sets the worker's callback.
 */
#include "world/streaming/npc_optimization_handler.h"

#include "flow/player_handler.h"

namespace game
{

NpcOptimizationHandler::NpcOptimizationHandler(Component& host, const NpcOptimizationManagerData& data)
    : _data(data), _optimizeWorker(host, *data.optimizeWorker)
{
}

void NpcOptimizationHandler::Init(PlayerHandler& playerHandler, UnitManager<HumanBotUnit>& npcManager,
                                  float rayDistance)
{
    _playerHandler = &playerHandler;
    _npcManager = &npcManager;
    _rayDistance = rayDistance;
    _optimizeWorker.SetProcessCallback([this] { Optimization(); });
}

void NpcOptimizationHandler::Optimization()
{
    const Vector3 position = _playerHandler->GetPosition();
    const Vector3 direction = _playerHandler->GetDirection();
    // With the default data this is 8 m on foot and 40 m at the wheel.
    const float near = _data.optimizedDistance * (_playerHandler->IsDriver() ? _data.vehicleDistanceMultiplier : 1.0f);
    for (const auto& npc : _npcManager->All())
    {
        if (!npc->isSpawned() || !npc->Template()->NeedOptimization())
            continue;
        const Vector3 towards = npc->position() - position;
        const float distance = Length(towards);
        // The dead are watched from all sides.
        const bool isAhead = npc->IsDead() || Dot(direction, Normalized(towards)) >= _data.minFacingValue;
        // On foot with the default data and a ray range of 50 m, somebody 5 m ahead is simulated
        // wholly, 5 m behind or 20 m ahead at the medium level, and 20 m behind at the lowest. The
        // ray's range is tested first, so it wins even where near is larger.
        if (distance >= _rayDistance || (distance >= near && !isAhead))
            npc->ActivateFullOptimization();
        else if (distance < near && isAhead)
            npc->DeactivateOptimization();
        else
            npc->ActivateMediumOptimization();
    }
}

REFLECT(NpcOptimizationManagerData, Asset)
{
    FIELDS(NpcOptimizationManagerData, optimizeWorker, optimizedDistance, vehicleDistanceMultiplier, minFacingValue)
}

} // namespace game
