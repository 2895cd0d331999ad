/*
 * Runs the gameplay scene from its creation to its end. WhenCreated claims the single Instance,
 * finds the modules and calls Create; WhenStarted then begins a routine that spreads Init,
 * listening, loading and the first machine states over several frames. Two flags guard the way:
 * _isStarted means the records have been loaded into the scene, _gamePlayReady means the intro and
 * the gifts are over. Saves on leaving, on losing focus, on a pause and on each session minute
 * wait for _isStarted. Many of the remaining methods pass a request on to a module or to the save
 * machine.
 */
#include "flow/game_play_handler.h"

#include "analytics/analytics_provider.h"
#include "core/saving/save_machine.h"
#include "core/saving/spawn_loader.h"
#include "core/start/crash_logger.h"
#include "core/start/provider_container.h"
#include "core/start/scene_provider.h"
#include "core/time/session_timer_provider.h"
#include "core/time/timer_provider.h"
#include "flow/camera_manual_updater.h"
#include "flow/game_manager_data.h"
#include "flow/game_play_bindings.h"
#include "flow/game_play_module.h"
#include "flow/machines/game_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/records.h"
#include "flow/scene_objects.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "missions/missions_module.h"
#include "navigation/navigation_module.h"
#include "platform/picture/camera.h"
#include "player/figures/player_third_person_controller.h"
#include "player/player_module.h"
#include "player/view/player_walking_camera.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/progression_module.h"
#include "shop/shop_module.h"
#include "vehicles/observers/player_vehicle_observer.h"
#include "vehicles/vehicles_module.h"
#include "world/city_module.h"
#include "world/records.h"
#include "world/streaming/culling_entity.h"
#include "world/streaming/world_module.h"
#include "world/streets/riders_handler.h"

#include <algorithm>

namespace game
{

void GamePlayHandler::WhenCreated()
{
    // A second root returns before Create, so its _machine stays null and its WhenDestroyed leaves
    // the Instance of the first one alone.
    if (Instance)
    {
        game().log().Warning("Second game manager is not allowed in one scene");
        object().Destroy();
        return;
    }
    _container = ProviderContainer::Instance.get();
    // A scene that is shown alone has nobody to play it.
    if (!_container)
        return object().SetActive(false);
    // Set before Create, so that code called during the building can already find the root.
    Instance = *this;
    // The typed handles below serve for direct access, while this list serves for the common steps
    // such as Create, Init and Ending. Modules on inactive objects are found too.
    _modules = object().FindAllDown<GamePlayModule>(Inactive::Included);
    _player = object().FindDown<PlayerModule>(Inactive::Included);
    _city = object().FindDown<CityModule>(Inactive::Included);
    _vehicles = object().FindDown<VehiclesModule>(Inactive::Included);
    _navigation = object().FindDown<NavigationModule>(Inactive::Included);
    _jobs = object().FindDown<JobsModule>(Inactive::Included);
    _missions = object().FindDown<MissionsModule>(Inactive::Included);
    _shop = object().FindDown<ShopModule>(Inactive::Included);
    _progression = object().FindDown<ProgressionModule>(Inactive::Included);
    Create();
}

void GamePlayHandler::WhenStarted() { StartRoutine(StartSequence()); }

Routine GamePlayHandler::StartSequence()
{
    // The frame after Init lets other objects of the scene take a turn before anything listens.
    Init();
    co_await NextFrame();

    // Listeners are in place before the machines start below, so they do not miss the first
    // states.
    _listeners.AddListeners();
    _leaving.Add(_container->sceneProvider().OnLeavingEvent, this, &GamePlayHandler::OnLeaving);
    _leaving.Add(game().OnClosing, this, &GamePlayHandler::OnLeaving);
    _leaving.Add(
        _container->sessionTimerProvider().OnSessionMinuteChangedEvent.Subscribe([this](int) { KeepProgress(true); }));
    // Starting is polled once a frame, so the routine goes on only when the spawn and the intro
    // steps have ended.
    const Task<> starting = Starting();
    while (!starting.ended())
        co_await NextFrame();
    co_await NextFrame();

    // The machines run before LoadAll brings in the records, and UpdateAll follows the loading.
    // Only then is _isStarted set: a save allowed earlier could write a scene without its records.
    _machine->Start();
    _playerMachine->Start();
    _jobs->miniGameMachine().Start();
    saveMachine().LoadAll();
    saveMachine().UpdateAll();
    FillUpdateLists();
    _isStarted = true;
    // The flag may already be set if the intro and the gifts ended during Starting; then this loop
    // does not wait at all.
    while (!_gamePlayReady)
        co_await NextFrame();
    OnGamePlayReady();
}

Task<> GamePlayHandler::Starting()
{
    // What fails is reported, and the rest begins all the same.
    try
    {
        co_await _spawnLoader->Starting();
    }
    catch (...)
    {
        CrashLogger::LogException(game(), std::current_exception());
    }
    // The callback, not the end of this wait, leads to _gamePlayReady, by way of OnIntroFinished.
    co_await _introStoryScenario->Starting([this] { OnIntroFinished(); });
    for (const Handle<GamePlayModule>& module : _modules)
        module->Starting(*this);
    _timerController->Starting();
}

void GamePlayHandler::OnIntroFinished()
{
    // Play becomes ready only when the gifts controller calls back, so that callback must come for
    // StartSequence to finish.
    _progression->giftsController().AutoShow([this] { _gamePlayReady = true; });
}

// Must run after Init, as it dereferences the player's body controller.
void GamePlayHandler::FillUpdateLists()
{
    PlayerThirdPersonController& body = *_playerHandler->GetPlayerThirdPersonController();
    PlayerWalkingCamera& camera = _player->walkingCamera();
    // Appended and not assigned, so updaters registered earlier keep their places in front of
    // these six.
    _updaters.push_back(&camera);
    _updaters.push_back(&body);
    _updaters.push_back(_playerHandler.get());
    _updaters.push_back(&_city->ridersHandler());
    _updaters.push_back(&_vehicles->playerVehicleObserver());
    _updaters.push_back(&_city->worldModule());
    // The manual camera update comes after the walking camera and the body, and the mini map comes
    // last. The camera and the body are in both lists and so get two calls a frame.
    _lateUpdaters = {&camera, &body, _cameraManualUpdater.get(), &miniMapModule()};
}

void GamePlayHandler::OnGamePlayReady()
{
    // The two log calls enclose the ready step of the modules and of the outro, which comes after
    // the modules.
    _container->analyticsProvider().LogGamePlayBeforeReady();
    for (const Handle<GamePlayModule>& module : _modules)
        module->WhenReady(*this);
    _outroStoryScenario->WhenReady();
    _container->analyticsProvider().LogGamePlayAfterReady();
}

void GamePlayHandler::OnLeaving()
{
    // Before the records have reached the scene, it would overwrite them with nothing.
    if (!_isStarted)
        return;
    // What fails is reported, and the rest is saved all the same.
    try
    {
        // Delayed pay is settled before the save below, so that it can still go into the records.
        _paycheckHandler->PayDelayed();
        for (const Handle<GamePlayModule>& module : _modules)
            module->Leaving(*this);
    }
    catch (...)
    {
        CrashLogger::LogException(game(), std::current_exception());
    }
    SilentSave();
}

void GamePlayHandler::KeepProgress(bool isDue)
{
    // Callers pass whether there is a reason to save: losing focus gives true, regaining it gives
    // false and does nothing.
    if (isDue && _isStarted)
        SilentSave();
}

void GamePlayHandler::EachFrame()
{
    // Updaters come and go while the list is walked.
    for (std::size_t i = 0; i < _updaters.size(); ++i)
        _updaters[i]->UpdateFrame();
}

void GamePlayHandler::AfterFrame()
{
    // An index is used here as in EachFrame, where a push_back may move the vector's storage. With
    // six updaters, one registered at index 2 lands at index 6 and is reached in the same walk.
    for (std::size_t i = 0; i < _lateUpdaters.size(); ++i)
        _lateUpdaters[i]->LateUpdateFrame();
}

void GamePlayHandler::UnregisterUpdater(IUpdatable& updater)
{
    // An unknown updater is ignored. One call removes one entry, so an updater registered twice
    // needs two calls.
    if (const auto found = std::ranges::find(_updaters, &updater); found != _updaters.end())
        _updaters.erase(found);
}

void GamePlayHandler::WhenDestroyed()
{
    // Not the root that runs the scene.
    if (!_machine)
        return;
    // Dropped first, so that nothing in the teardown can set off OnLeaving and save a scene half
    // taken apart.
    _leaving.Clear();
    game().tweens().StopAll();
    // Both lists hold plain pointers to objects they do not own, so they are emptied before the
    // modules end.
    _updaters.clear();
    _lateUpdaters.clear();
    _listeners.RemoveListeners();
    for (const Handle<GamePlayModule>& module : _modules)
        module->Ending();
    // Reset after the modules' Ending, which can therefore still reach the root. The handlers
    // themselves are deleted later, with the members.
    Instance = {};
}

// ---- What many ask of the modules

RigAnimator& GamePlayHandler::rigAnimator() const { return _player->rigAnimator(); }
// These forwards are defined here because the header knows the modules only by name. They need the
// handles that WhenCreated sets.
UIManager& GamePlayHandler::uiManager() const { return _player->uiManager(); }
SpawnManager& GamePlayHandler::spawnManager() const { return _city->spawnManager(); }
ManualSpawnerController& GamePlayHandler::manualSpawnerController() const { return _city->manualSpawnerController(); }
StaticSpawners* GamePlayHandler::staticSpawners() const { return _city->staticSpawners(); }
VictimsHandler& GamePlayHandler::victimsHandler() const { return _city->victimsHandler(); }
WantedHandler& GamePlayHandler::wantedHandler() const { return _city->wantedHandler(); }
DayNightCycleHandler& GamePlayHandler::dayNightCycleHandler() const { return _city->dayNightCycleHandler(); }
PathHandler& GamePlayHandler::pathHandler() const { return _city->pathHandler(); }
PlayerVehicleStuntsObserver& GamePlayHandler::playerVehicleStuntsObserver() const
{
    return _vehicles->stuntsObserver();
}
MiniMapModule& GamePlayHandler::miniMapModule() const { return _navigation->miniMapModule(); }
MissionArrowModule& GamePlayHandler::missionArrowModule() const { return _navigation->missionArrowModule(); }

// ---- Saving

SaveMachine& GamePlayHandler::saveMachine() const { return _container->saveMachine(); }
void GamePlayHandler::Save() { saveMachine().SaveAll(); }
void GamePlayHandler::AutoSave() { saveMachine().AutoSave(); }
void GamePlayHandler::SilentSave() { saveMachine().SilentSave(); }
void GamePlayHandler::Clear() { saveMachine().ClearAll(); }
void GamePlayHandler::Load() { saveMachine().LoadAll(); }
void GamePlayHandler::UpdateAfterLoad() { saveMachine().UpdateAll(); }

void GamePlayHandler::Save(int spawnId)
{
    // The id is set in the stored data first, so that SaveAll writes it along with everything
    // else.
    saveMachine().spawnStorage().GetData()->SetSpawnId(spawnId);
    saveMachine().SaveAll();
}

void GamePlayHandler::SaveVehicle(int garageId, int vehicleId)
{
    saveMachine().garageStorage().GetData()->SetGarageVehicle(garageId, vehicleId);
    saveMachine().SaveAll();
}

void GamePlayHandler::ExecuteDelayed(std::function<void()> action, Wait delay)
{
    // The lambda captures nothing on purpose: its closure is a temporary that is gone once the
    // routine first waits, whereas parameters are kept in the coroutine's own frame. Capturing
    // action or delay instead would leave the routine reading a dead object.
    StartRoutine([](std::function<void()> action, Wait delay) -> Routine {
        co_await delay;
        action();
    }(std::move(action), std::move(delay)));
}

std::vector<Handle<PlayerRespawnPoint>> GamePlayHandler::GetRespawnPoints() const
{
    return SceneObjects::GetSceneObjects<PlayerRespawnPoint>(game());
}

std::vector<Handle<CullingEntity>> GamePlayHandler::GetAutoCullingItems() const
{
    return SceneObjects::GetSceneObjects<CullingEntity>(game());
}

std::vector<Handle<Camera>> GamePlayHandler::GetCameras() const
{
    return SceneObjects::GetSceneObjects<Camera>(game());
}

// Only these three come from the scene. The other members are filled at run time by WhenCreated,
// Create and Init.
REFLECT(GamePlayHandler, Component) { FIELDS(GamePlayHandler, data, mainCamera, bindings) }

} // namespace game
