/*
 * Plays the story's missions in order and remembers how far the player has come. Init must run
 * before Starting, because it builds the factory that makes the missions. The worker then starts
 * Beginning, which brings the city up to date and goes on to RunMission; this waits and hands the
 * next mission's data to StartMission. What a run reports is passed on through the handler's own
 * events. Completion moves the index on and failure leaves it, and both lead back to RunMission
 * until the missions run out.
 */
#include "missions/chain/missions_handler.h"

#include "core/configuration/config_provider.h"
#include "core/start/crash_logger.h"
#include "core/start/provider_container.h"
#include "core/start/registration_provider.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/paycheck_handler.h"
#include "jobs/jobs_module.h"
#include "missions/chain/missions_provider.h"
#include "platform/sound/audio.h"

namespace game
{

// The data must name a missionWorker, as it is dereferenced here. The items, the context and the
// factory stay empty until Init.
MissionsHandler::MissionsHandler(GamePlayHandler& root, const MissionsProvider& provider,
                                 const MissionsBindings& bindings)
    : _root(root), _storage(provider.GetStorage()), _data(provider.GetData()), _bindings(bindings),
      _worker(root, *_data.missionWorker), _itemPools(_data),
      _characters(root, bindings.audioSource, _data, _points, _itemPools), _enemies(root, _data, _points, _itemPools),
      _vehicles(root, _data, _points, _itemPools), _actions(*this, _data, _points)
{
}

MissionsHandler::~MissionsHandler() = default;

void MissionsHandler::Init()
{
    ProviderContainer& services = _root.providerContainer();
    _currentMissionIndex = _storage.GetData()->GetMission();
    _points.Init(*_bindings.meetingPointsContainer);
    InventoryObject& inventory = *services.inventoryMachine().settings().inventory;
    _items.emplace(_root.manualSpawnerController(), services.inventoryMapperProvider(), inventory,
                   services.eventMachine());
    // Holds references, among them one to the items made just above, so the items have to come
    // first and the factory, which is given the context, last.
    _context.emplace(MissionContext{
        .root = _root,
        .missions = *this,
        .gameMachine = _root.machine(),
        .playerMachine = _root.playerMachine(),
        .playerHandler = _root.playerHandler(),
        .miniGameMachine = _root.jobs().miniGameMachine(),
        .eventMachine = services.eventMachine(),
        .inventory = inventory,
        .memesProvider = services.memesProvider(),
        .effectsHandler = _root.effectsHandler(),
        .arrow = _root.missionArrowModule(),
        .points = _points,
        .itemPools = _itemPools,
        .characters = _characters,
        .enemies = _enemies,
        .vehicles = _vehicles,
        .items = *_items,
    });
    _factory.emplace(*_context);
    _worker.SetStartedCallback([this] { return Beginning(); });
    _worker.SetProcessCallback([this] { OnUpdateLoopEvent.Raise(); });
}

void MissionsHandler::AddListeners()
{
    _actions.AddListeners();
    _listeners.Add(OnUpdateLoopEvent, &_characters, &MissionCharacterController::Update);
    _listeners.Add(OnUpdateLoopEvent, &_enemies, &MissionEnemiesController::Update);
    _listeners.Add(OnUpdateLoopEvent, &_vehicles, &MissionVehiclesController::Update);
    _listeners.Add(_root.paycheckHandler().OnMissionPaidEvent, this, &MissionsHandler::OnMissionPaid);
}

void MissionsHandler::RemoveListeners()
{
    // The current mission is kept, so GetCurrentMission still returns it; it just hears nothing
    // more and its events no longer reach the handler.
    _actions.RemoveListeners();
    _listeners.Clear();
    _missionListeners.Clear();
    if (_currentMission)
        _currentMission->StopListening();
}

void MissionsHandler::Starting(bool force)
{
    const int sessions = _root.providerContainer().registrationProvider().GetSessions();
    // The session count holds back only a story that has not begun: with a sessionStart of 3, a
    // player in session 2 waits at index 0 but goes on at index 1.
    if (force || _currentMissionIndex != 0 || sessions >= ConfigProvider::config()->MissionsConfig->sessionStart)
        _worker.Start();
}

// ---- One after the other

Routine MissionsHandler::Beginning()
{
    // Has to come before the first mission, whose own changes build on what the earlier ones left.
    _actions.PrepareWorld(_currentMissionIndex);
    // Nobody stands about in a city without a story.
    if (_currentMissionIndex < int(_data.missions.size()))
        _characters.RegisterCharacters();
    co_await RunMission();
}

Routine MissionsHandler::RunMission()
{
    if (_currentMissionIndex >= int(_data.missions.size()))
        co_return;
    // The short wait is for the first mission of a scene; later ones, and a failed one that is
    // tried again, get the longer one.
    co_await Seconds(_ready ? _data.startupMissionDelay : _data.readyMissionDelay);
    _ready = true;
    StartMission(*_data.missions[std::size_t(_currentMissionIndex)]);
}

void MissionsHandler::StartMission(const AbstractMission& data)
{
    const std::shared_ptr<Missions::MissionRun> mission = _factory->Create(data);
    // Lets go of the previous run, which EndMission kept because its own event was still being
    // raised. The wait in RunMission lies between the two.
    _lastMission = {};
    _currentMission = mission;
    _missionListeners.Add(mission->OnStartedEvent.Subscribe([this] { OnStartedEvent.Raise(GetCurrentMission()); }));
    _missionListeners.Add(mission->OnUpdatedEvent.Subscribe(
        [this](const std::string& stage) { OnUpdatedEvent.Raise(GetCurrentMission(), stage); }));
    _missionListeners.Add(mission->OnTimerUpdatedEvent.Subscribe(
        [this](float remainingSeconds) { OnTimerUpdatedEvent.Raise(GetCurrentMission(), remainingSeconds); }));
    _missionListeners.Add(mission->OnClosingEvent, this, &MissionsHandler::OnMissionClosing);
    _missionListeners.Add(mission->OnCompleteEvent, this, &MissionsHandler::OnMissionComplete);
    _missionListeners.Add(mission->OnFailEvent, this, &MissionsHandler::OnMissionFailed);
    try
    {
        // The mission may end inside this call, and then _currentMission is empty again when it
        // returns. That is why all listeners are added before it, and why the local pointer is
        // held.
        mission->Start();
    }
    catch (...)
    {
        // A fault in its data: the story stands still, and nothing of the mission is left in the city.
        mission->Cancel();
        EndMission();
        throw;
    }
}

void MissionsHandler::EndMission()
{
    _missionListeners.Clear();
    // Called from within the run's own event, so the last pointer to it must not go here.
    _lastMission = std::exchange(_currentMission, nullptr);
}

void MissionsHandler::OnMissionClosing(const MissionReward& reward)
{
    // Whoever shows the reward pays it.
    if (reward.IsEmpty())
        SetFinished();
    OnClosingEvent.Raise(_currentMissionIndex, reward);
}

void MissionsHandler::OnMissionPaid(int index)
{
    // A payment counts only for the mission that is still current; one for another index, or one
    // that comes between missions, changes nothing.
    if (!_currentMission || index != _currentMissionIndex)
        return;
    SetFinished();
    // Money and progress go to the disk together: nobody is paid twice for it.
    _root.SilentSave();
}

// Stores the index of the first unfinished mission: finishing mission 4 stores 5. Calling it again
// gives the same result as long as _currentMissionIndex has not moved.
void MissionsHandler::SetFinished() { _storage.GetData()->SetMission(_currentMissionIndex + 1); }

void MissionsHandler::OnMissionComplete()
{
    // Repeats what closing or payment may have stored already, and covers a mission whose reward
    // was not reported as paid.
    SetFinished();
    Tell(OnCompleteEvent, "Problem while complete mission ");
    EndMission();
    _root.StartRoutine(Saving());
    // Moves only after SetFinished, which adds one itself, and before RunMission, which reads it
    // to choose the next mission.
    ++_currentMissionIndex;
    _root.StartRoutine(RunMission());
}

void MissionsHandler::OnMissionFailed()
{
    // The index stays, so RunMission creates the same mission afresh.
    Tell(OnFailedEvent, "Problem while fail mission ");
    EndMission();
    _root.StartRoutine(RunMission());
}

void MissionsHandler::Tell(Event<const MissionPtr&>& event, const char* problem)
{
    // A pointer of its own, so the mission can still be named in the log whatever the listeners
    // do.
    const MissionPtr mission = _currentMission;
    // A fault in somebody's reports must not cost the player the story.
    try
    {
        event.Raise(mission);
    }
    catch (...)
    {
        CrashLogger::Log(_root.game(), problem + mission->GetID());
        CrashLogger::LogException(_root.game(), std::current_exception());
    }
}

Routine MissionsHandler::Saving()
{
    // Progress is already in the storage by now; only the writing waits.
    co_await Seconds(_data.startupMissionDelay);
    _root.AutoSave();
}

const std::string& MissionsHandler::GetLastDialogId() const { return _storage.GetData()->GetLastDialogId(); }
void MissionsHandler::SetLastDialogId(const std::string& id) { _storage.GetData()->SetLastDialogId(id); }

void MissionsHandler::FireMissionComplete()
{
    // Takes the same path as a real completion, so the story moves on. Between missions there is
    // nothing to complete.
    if (_currentMission)
        _currentMission->ForceComplete();
}

void MissionsHandler::FireMissionFail()
{
    if (_currentMission)
        _currentMission->ForceFail();
}

REFLECT_FIELDS(MissionsBindings, audioSource, meetingPointsContainer)

} // namespace game
