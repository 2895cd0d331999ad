#include "flow/scenarios/outro_story_scenario.h"

#include "core/saving/save_machine.h"
#include "flow/game_play_handler.h"
#include "flow/records.h"
#include "flow/scenarios/game_play_scenario_handler.h"
#include "missions/chain/missions_handler.h"
#include "missions/records.h"
#include "platform/game.h"
#include "world/atmosphere/day_night_cycle_handler.h"

#include <algorithm>

namespace game
{
namespace
{

/// Seconds before its end at which a film is over.
constexpr double EndMargin = 0.3;

} // namespace

void OutroStoryScenario::Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler,
                              MissionsHandler& missionsHandler, GamePlayScenarioHandler& scenarioHandler)
{
    _playerMachine = &playerMachine;
    _playerHandler = &playerHandler;
    _missionsHandler = &missionsHandler;
    _scenarioHandler = &scenarioHandler;
}

void OutroStoryScenario::AddListeners()
{
    CutSceneState& cutScene = _playerMachine->cutSceneState();
    _listeners.Add(cutScene.OnCinematicEnterEvent, this, &OutroStoryScenario::OnCinematicEntered);
    _listeners.Add(cutScene.OnCinematicExitEvent, this, &OutroStoryScenario::OnCinematicLeft);
    _listeners.Add(_missionsHandler->OnCompleteEvent, this, &OutroStoryScenario::OnMissionComplete);
}

void OutroStoryScenario::RemoveListeners()
{
    _listeners.Clear();
    _root.UnregisterUpdater(*this);
}

// ---- When it plays

int OutroStoryScenario::GetMissionsCount() const
{
    const std::vector<AbstractMission*>& missions = _missionsHandler->GetData().missions;
    const auto last = std::ranges::find(missions, _data.finalMission, &AbstractMission::id);
    return int(last - missions.begin()) + (last != missions.end());
}

void OutroStoryScenario::WhenReady()
{
    const int count = GetMissionsCount();
    const bool isOver = count > 0 && _root.saveMachine().missionsStorage().GetData()->GetMission() >= count;
    if (isOver && !_storage.GetData()->sawOutro)
        _root.StartRoutine(StartingWhenFree());
}

void OutroStoryScenario::OnMissionComplete(const MissionPtr& mission)
{
    const int count = GetMissionsCount();
    if (count == 0 || mission->GetID() != _missionsHandler->GetData().missions[std::size_t(count) - 1]->id)
        return;
    SetSeen(false);
    _root.StartRoutine(StartingWhenFree());
}

Routine OutroStoryScenario::StartingWhenFree()
{
    // Under an open shop it would play unseen.
    co_await Until([this] {
        return !_scenarioHandler->IsCutSceneActive() && _playerHandler->IsExplorer() && !_playerHandler->IsPaused();
    });
    if (_playerHandler->IsDriver())
    {
        _playerHandler->ExitVehicle(VehicleExitReason::None, true);
        _playerMachine->Walk();
    }
    _playerMachine->StartCinematic(Cinematic::Outro);
}

// ---- The film

void OutroStoryScenario::OnCinematicEntered(Cinematic cinematic)
{
    if (cinematic != Cinematic::Outro)
        return;
    _scenarioHandler->StartCutSceneWithActor();
    // A new day begins, by whose light the free city is seen.
    DayNightCycleHandler& day = _root.dayNightCycleHandler();
    day.Stop();
    day.Starting();
    // They would walk through the picture.
    _missionsHandler->GetCharacterController().Pause();
    _missionsHandler->GetCharacterController().HideCharacters();
    const Object& place = *_bindings.scenePosition;
    _director = _root.game().world().Instantiate(_data.storylineTemplate, place.position(), place.rotation());
    const OutroStoryInnerBindings& inner = *_director->object().Find<OutroStoryInnerBindings>();
    const Animator& hero = *_playerHandler->GetActorAnimator();
    inner.heroCamera->follow = inner.heroCamera->lookAt = hero.Bone(HumanBone::Head);
    _playerHandler->MoveActor(inner.heroPoint->position(), inner.heroPoint->rotation());
    GamePlayScenarioHandler::BindVirtualCameraTrack(*_director, _scenarioHandler->GetCameraBrain()->object());
    GamePlayScenarioHandler::BindTrackObject(*inner.heroDirector, BindCharacterAnimations, hero.object());
    GamePlayScenarioHandler::BindTrackObject(*inner.heroDirector, BindCharacterMovement, hero.object());
    _director->Play();
    _playing = true;
    _root.RegisterUpdater(*this);
}

void OutroStoryScenario::UpdateFrame()
{
    if (_director->time() < _director->duration() - EndMargin)
        return;
    _playing = false;
    End();
    _playerMachine->FinishCinematic();
    _scenarioHandler->FinishCutSceneWithActor();
    SetSeen(true);
    _root.SilentSave();
}

void OutroStoryScenario::SetSeen(bool isSeen)
{
    _storage.GetData()->sawOutro = isSeen;
    _storage.Save();
}

void OutroStoryScenario::OnCinematicLeft()
{
    // From outside: the cut-scene mode belongs to the scene that comes now.
    if (std::exchange(_playing, false))
        End();
}

void OutroStoryScenario::End()
{
    _root.UnregisterUpdater(*this);
    _missionsHandler->GetCharacterController().ShowCharacters();
    _missionsHandler->GetCharacterController().Resume();
    _director->Stop();
    _director->object().Destroy();
}

REFLECT(OutroStoryScenarioData, Asset)
{
    FIELDS(OutroStoryScenarioData, storylineTemplate)
    OPTIONAL_FIELDS(OutroStoryScenarioData, finalMission)
}
REFLECT_FIELDS(OutroStoryBindings, scenePosition)

REFLECT(OutroStoryInnerBindings, Component) { FIELDS(OutroStoryInnerBindings, heroPoint, heroDirector, heroCamera) }

} // namespace game
