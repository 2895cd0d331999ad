#pragma once

#include "flow/game_play_module.h"
#include "world/atmosphere/ambience_settings.h"
#include "world/atmosphere/day_night_settings.h"
#include "world/wanted/wanted_handler.h"

#include <memory>

namespace game
{

class AiObjectPoolController;
class AmbienceHandler;
class CullingHandler;
class DayNightCycleHandler;
class ManualSpawnerController;
class NpcOptimizationHandler;
class ParkedCars;
class PathHandler;
class PedestriansHandler;
class PerformanceHandler;
class RidersHandler;
class RoadSense;
struct SpawnManager;
class StaticSpawners;
class VictimBonusHandler;
class VictimsHandler;
class WorldModule;
class ZombieHandler;

/// The city around the player: who lives and drives there, the police, day and night, and how much of it is loaded.
class CityModule : public GamePlayModule
{
    REFLECTED(CityModule)
public:
    CityModule();
    ~CityModule() override;

    WantedBindings wantedBindings;
    DayNightCycleBindings dayNightCycleBindings;
    AmbienceBindings ambienceBindings;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;
    void Starting(GamePlayHandler& root) override;

    SpawnManager& spawnManager() const { return *_spawnManager; }
    RidersHandler& ridersHandler() const { return *_ridersHandler; }
    ZombieHandler& zombieHandler() const { return *_zombieHandler; }
    VictimsHandler& victimsHandler() const { return *_victimsHandler; }
    WantedHandler& wantedHandler() const { return *_wantedHandler; }
    CullingHandler& cullingHandler() const { return *_cullingHandler; }
    DayNightCycleHandler& dayNightCycleHandler() const { return *_dayNightCycleHandler; }
    ManualSpawnerController& manualSpawnerController() const { return *_manualSpawnerController; }
    ParkedCars& parkedCars() const { return *_parkedCars; }
    WorldModule& worldModule() const { return *_worldModule; }
    PathHandler& pathHandler() const { return *_pathHandler; }
    /// Null in a scene without places for people and cars.
    StaticSpawners* staticSpawners() const { return _staticSpawners.get(); }

private:
    void CreateStaticSpawners(GamePlayHandler& root);

    std::unique_ptr<SpawnManager> _spawnManager;
    std::unique_ptr<RidersHandler> _ridersHandler;
    std::unique_ptr<PedestriansHandler> _pedestriansHandler;
    std::unique_ptr<RoadSense> _roadSense;
    std::unique_ptr<ZombieHandler> _zombieHandler;
    std::unique_ptr<VictimsHandler> _victimsHandler;
    std::unique_ptr<WantedHandler> _wantedHandler;
    std::unique_ptr<VictimBonusHandler> _victimBonusHandler;
    std::unique_ptr<CullingHandler> _cullingHandler;
    std::unique_ptr<NpcOptimizationHandler> _npcOptimizationHandler;
    std::unique_ptr<AiObjectPoolController> _aiObjectPoolController;
    std::unique_ptr<DayNightCycleHandler> _dayNightCycleHandler;
    std::unique_ptr<AmbienceHandler> _ambienceHandler;
    std::unique_ptr<ManualSpawnerController> _manualSpawnerController;
    std::unique_ptr<ParkedCars> _parkedCars;
    std::unique_ptr<WorldModule> _worldModule;
    std::unique_ptr<PerformanceHandler> _performanceHandler;
    Handle<PathHandler> _pathHandler;
    std::unique_ptr<StaticSpawners> _staticSpawners;
};

} // namespace game
