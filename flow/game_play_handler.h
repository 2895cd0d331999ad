#pragma once

#include "core/names.h"
#include "flow/game_play_listeners.h"
#include "flow/updatable.h"
#include "platform/base/tasks.h"
#include "platform/scene/scene.h"

#include <functional>
#include <memory>
#include <vector>

namespace platform
{
class Camera;
class CameraBrain;
} // namespace platform

namespace game
{

class AdvertsGameplayController;
class CameraManualUpdater;
class CityModule;
class CityScannerScenario;
class CountersHandler;
class CullingEntity;
class DamageHandler;
class DayNightCycleHandler;
class DialogueController;
class DynamicWorldUIHandler;
class EffectsHandler;
class EventActionHandler;
class GameMachine;
class GameManagerData;
class GamePlayBindings;
class GamePlayModule;
class GamePlayScenarioHandler;
class GarageHandler;
class GarageLoader;
class IntroStoryScenario;
class JobsModule;
class ManualSpawnerController;
class MiniMapModule;
class MissionArrowModule;
class MissionsModule;
class NavigationModule;
class OutroStoryScenario;
class PathHandler;
class PaycheckHandler;
class PhysicsHandler;
class PlayerHandler;
class PlayerLoader;
class PlayerMachine;
class PlayerModule;
class PlayerRespawnPoint;
class PlayerVehicleStuntsObserver;
class ProgressionModule;
class ProviderContainer;
class RigAnimator;
class SaveMachine;
class ShopModule;
class SkinCustomizationHandler;
class SpawnLoader;
struct SpawnManager;
class StandingTime;
class StartupNotificationsHandler;
class StaticSpawners;
class ThirdPersonHandler;
class TimelineHandler;
class TimerController;
class UIGameHandler;
class UIManager;
class VehiclesModule;
class VictimsHandler;
class WantedHandler;
class WeaponSavingHandler;

/// The root of the gameplay scene: builds all its handlers, starts them over several frames, runs them once a frame and
/// ends them with the scene.
class GamePlayHandler : public Component
{
    REFLECTED(GamePlayHandler)
public:
    /// After the input sources, before the player's mechanics.
    static constexpr int Order = 0;

    GamePlayHandler();
    ~GamePlayHandler() override;

    static inline Handle<GamePlayHandler> Instance;

    // ---- From the scene

    GameManagerData* data = nullptr;
    Handle<CameraBrain> mainCamera;
    Handle<GamePlayBindings> bindings;

    // ---- What others reach through it

    ProviderContainer& providerContainer() const { return *_container; }
    SaveMachine& saveMachine() const;
    GamePlayListeners& listeners() { return _listeners; }

    GameMachine& machine() { return *_machine; }
    PlayerMachine& playerMachine() { return *_playerMachine; }
    PlayerHandler& playerHandler() const { return *_playerHandler; }
    PaycheckHandler& paycheckHandler() const { return *_paycheckHandler; }
    EffectsHandler& effectsHandler() const { return *_effectsHandler; }
    PhysicsHandler& physicsHandler() const { return *_physicsHandler; }
    DamageHandler& damageHandler() const { return *_damageHandler; }
    UIGameHandler& uiGameHandler() const { return *_uiGameHandler; }
    DynamicWorldUIHandler& dynamicWorldUIHandler() const { return *_dynamicWorldUIHandler; }
    ThirdPersonHandler& thirdPersonHandler() const { return *_thirdPersonHandler; }
    TimelineHandler& timelineHandler() { return *_timelineHandler; }
    DialogueController& dialogueController() const { return *_dialogueController; }
    EventActionHandler& eventActionHandler() const { return *_eventActionHandler; }

    // The subsystems, with handlers of their own.

    PlayerModule& player() const { return *_player; }
    CityModule& city() const { return *_city; }
    VehiclesModule& vehicles() const { return *_vehicles; }
    NavigationModule& navigation() const { return *_navigation; }
    JobsModule& jobs() const { return *_jobs; }
    MissionsModule& missions() const { return *_missions; }
    ShopModule& shop() const { return *_shop; }
    ProgressionModule& progression() const { return *_progression; }

    // What many ask of them.

    UIManager& uiManager() const;
    RigAnimator& rigAnimator() const;
    SpawnManager& spawnManager() const;
    ManualSpawnerController& manualSpawnerController() const;
    /// Null in a scene without places for people and cars.
    StaticSpawners* staticSpawners() const;
    PathHandler& pathHandler() const;
    VictimsHandler& victimsHandler() const;
    WantedHandler& wantedHandler() const;
    DayNightCycleHandler& dayNightCycleHandler() const;
    PlayerVehicleStuntsObserver& playerVehicleStuntsObserver() const;
    MiniMapModule& miniMapModule() const;
    MissionArrowModule& missionArrowModule() const;

    /// Also during a walk, and then for the same frame.
    void RegisterUpdater(IUpdatable& updater) { _updaters.push_back(&updater); }
    void UnregisterUpdater(IUpdatable& updater);

    void Save();
    void AutoSave();
    void SilentSave();
    /// The player will begin at that place.
    void Save(int spawnId);
    void SaveVehicle(int garageId, int vehicleId);
    void Clear();
    void Load();
    void UpdateAfterLoad();
    /// The end of the scene saves nothing: what was cleared stays so.
    void LeaveUnsaved() { _leaving.Clear(); }
    void ExecuteDelayed(std::function<void()> action, Wait delay);

    // Of the loaded scenes, looked up anew.

    std::vector<Handle<PlayerRespawnPoint>> GetRespawnPoints() const;
    std::vector<Handle<CullingEntity>> GetAutoCullingItems() const;
    std::vector<Handle<Camera>> GetCameras() const;

    /// Everything runs, and the player may begin.
    bool isReady() const { return _gamePlayReady && _isStarted; }

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void AfterFrame() override;
    void WhenDestroyed() override;
    /// The player looks elsewhere, and may switch the machine off there.
    void WhenFocusChanged(bool focused) override { KeepProgress(!focused); }
    void WhenPauseChanged(bool paused) override { KeepProgress(paused); }

private:
    /// Makes the handlers. The order counts: each gets only those that exist.
    void Create();
    /// Tells them with whom they work.
    void Init();
    Routine StartSequence();
    Task<> Starting();
    void FillUpdateLists();
    void OnIntroFinished();
    void OnGamePlayReady();
    void OnLeaving();
    /// What was earned since the last save outlasts a crash and an empty battery.
    void KeepProgress(bool isDue);

    ProviderContainer* _container = nullptr;
    std::vector<IUpdatable*> _updaters;
    std::vector<ILateUpdatable*> _lateUpdaters;
    /// All modules, in the order in which they take their steps.
    std::vector<Handle<GamePlayModule>> _modules;
    Handle<PlayerModule> _player;
    Handle<CityModule> _city;
    Handle<VehiclesModule> _vehicles;
    Handle<NavigationModule> _navigation;
    Handle<JobsModule> _jobs;
    Handle<MissionsModule> _missions;
    Handle<ShopModule> _shop;
    Handle<ProgressionModule> _progression;
    bool _gamePlayReady = false;
    bool _isStarted = false;
    Subscriptions _leaving;
    GamePlayListeners _listeners;

    // In order of creation; they end in the opposite order.
    std::unique_ptr<GameMachine> _machine;
    std::unique_ptr<PlayerMachine> _playerMachine;
    std::unique_ptr<PlayerHandler> _playerHandler;
    std::unique_ptr<PaycheckHandler> _paycheckHandler;
    std::unique_ptr<SkinCustomizationHandler> _skinCustomizationHandler;
    std::unique_ptr<EffectsHandler> _effectsHandler;
    std::unique_ptr<PhysicsHandler> _physicsHandler;
    std::unique_ptr<CameraManualUpdater> _cameraManualUpdater;
    std::unique_ptr<UIGameHandler> _uiGameHandler;
    std::unique_ptr<DynamicWorldUIHandler> _dynamicWorldUIHandler;
    std::unique_ptr<StandingTime> _standingTime;
    std::unique_ptr<TimelineHandler> _timelineHandler;
    std::unique_ptr<DialogueController> _dialogueController;
    std::unique_ptr<GamePlayScenarioHandler> _gamePlayScenarioHandler;
    std::unique_ptr<CityScannerScenario> _cityScannerScenario;
    std::unique_ptr<IntroStoryScenario> _introStoryScenario;
    std::unique_ptr<OutroStoryScenario> _outroStoryScenario;
    std::unique_ptr<GarageLoader> _garageLoader;
    std::unique_ptr<SpawnLoader> _spawnLoader;
    std::unique_ptr<PlayerLoader> _playerLoader;
    std::unique_ptr<CountersHandler> _countersHandler;
    std::unique_ptr<TimerController> _timerController;
    std::unique_ptr<EventActionHandler> _eventActionHandler;
    std::unique_ptr<StartupNotificationsHandler> _startupNotificationsHandler;
    std::unique_ptr<DamageHandler> _damageHandler;
    std::unique_ptr<ThirdPersonHandler> _thirdPersonHandler;
    std::unique_ptr<WeaponSavingHandler> _weaponSavingHandler;
    std::unique_ptr<AdvertsGameplayController> _advertsGameplayController;
    std::unique_ptr<GarageHandler> _garageHandler;
};

} // namespace game
