#pragma once

#include "core/time/worker.h"
#include "world/units/human_bot_unit.h"
#include "world/units/unit_manager.h"

namespace game
{

class PlayerHandler;

class NpcOptimizationManagerData : public Asset
{
    REFLECTED(NpcOptimizationManagerData)
public:
    WorkerSettings* optimizeWorker = nullptr;
    /// Metres within which people ahead are simulated wholly.
    float optimizedDistance = 8;
    /// On it while the player drives.
    float vehicleDistanceMultiplier = 5;
    /// From here on somebody counts as ahead: 1 is straight ahead, -1 behind. Below -1 everybody does: nobody sleeps behind
    /// the player's back.
    float minFacingValue = -0.1f;
};

/// Keeps only those people wholly alive whom the player can see well or touch.
class NpcOptimizationHandler
{
public:
    NpcOptimizationHandler(Component& host, const NpcOptimizationManagerData& data);
    /// Beyond the range of his interaction ray nobody does anything.
    void Init(PlayerHandler& playerHandler, UnitManager<HumanBotUnit>& npcManager, float rayDistance);
    void Starting() { _optimizeWorker.Start(); }

private:
    void Optimization();

    const NpcOptimizationManagerData& _data;
    Worker _optimizeWorker;
    PlayerHandler* _playerHandler = nullptr;
    UnitManager<HumanBotUnit>* _npcManager = nullptr;
    float _rayDistance = 0;
};

} // namespace game
