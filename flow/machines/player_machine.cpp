/*
 * Drives what the player is doing: exploring, in hospital, in prison or in a cut-scene, with a
 * second, smaller machine for how the player walks. Public methods fire triggers; the
 * configuration in the constructor turns them into state switches or calls on the current state,
 * which keeps its own flags and raises events. Pauses belong to the state in which they began and
 * end with it. The walking machine follows the exploration state's events once AddListeners has
 * run, so walking, driving and leaving exploration each move it.
 */
#include "flow/machines/player_machine.h"

#include "platform/game.h"

#include <algorithm>

namespace game
{

// ---- Pauses

void PausableState::OnExitState()
{
    // Nobody hears an unpause once the state is left: the player would stay immortal.
    EndPauses();
    // Comes after the pauses have ended, so listeners hear the unpause while the state is still
    // active.
    BaseState::OnExitState();
}

// Pauses can overlap, and the latest one is the one that shows. An event is raised only when the
// type that shows changes: a second pause of the same type is counted silently.
void PausableState::OnPause(int pause, PlayerPauseType type)
{
    const bool isSeen = isPause() && _pauses.back().type == type;
    // Only the first pause stamps the time, so overlapping pauses are measured as one stretch.
    if (!isPause())
        _pauseStartTime = _clock.time();
    _pauses.push_back({pause, type});
    if (!isSeen)
        OnPauseEvent.Raise(type);
}

// Takes the number that Pause returned, so pauses may end in any order. Say 1 is of type A and 2
// of type B: ending 1 first raises nothing, as B still shows, while ending 2 first raises A again.
void PausableState::OnUnPause(int pause)
{
    const auto ended = std::ranges::find(_pauses, pause, &Held::pause);
    // It ended with the state in which it began.
    if (ended == _pauses.end())
        return;
    // The number was found, so the single pause left is this one, and the whole stretch ends.
    if (_pauses.size() == 1)
        return EndPauses();
    // Read before erasing, to compare with what shows afterwards.
    const PlayerPauseType seen = _pauses.back().type;
    _pauses.erase(ended);
    if (_pauses.back().type != seen)
        OnPauseEvent.Raise(_pauses.back().type);
}

// Ends every held pause at once. It does nothing when there is none, so callers need not ask first
// and the unpause event is raised once for a stretch.
void PausableState::EndPauses()
{
    if (!isPause())
        return;
    // From game time 10 to 14, however many pauses overlapped in between, this adds 4.
    _pausedTime += _clock.time() - _pauseStartTime;
    _pauses.clear();
    OnUnPauseEvent.Raise();
}

// ---- Exploration

void ExplorationState::OnEnterState()
{
    // Both flags are cleared so that the OnWalking that follows on entry passes its own check and
    // raises its event, even if the player was walking at the last exit.
    _isWalking = false;
    _isDriving = false;
    BaseState::OnEnterState();
}

void ExplorationState::OnWalking()
{
    if (_isWalking)
        return;
    // Taken on the change to walking only; repeated Walk triggers stop at the check above and do
    // not restart it.
    _walkingStartTime = activeTime();
    _isWalking = true;
    _isDriving = false;
    OnWalkingEvent.Raise();
}

void ExplorationState::OnDriving()
{
    if (_isDriving)
        return;
    // The flags change before the event, so listeners already find the new mode. Walking and
    // driving exclude each other.
    _isWalking = false;
    _isDriving = true;
    OnDrivingEvent.Raise();
}

// ---- Prison and hospital

void ConfinementState::OnLeave(LeaveState state)
{
    // Pauses end first, so listeners of the leave event find the player unpaused. The state itself
    // goes on until Heal or Release.
    EndPauses();
    OnLeaveEvent.Raise(state);
}

// ---- Cut-scenes

void CutSceneState::OnExitState()
{
    // A death or an arrest can cut a scene short. Each call does nothing if its part was not
    // running; for a running one it raises the exit event, so that its listeners can clean up.
    OnFinishPresentProperty();
    OnFinishOverviewProperty();
    OnFinishDialogue();
    OnFinishCinematic();
    BaseState::OnExitState();
}

void CutSceneState::OnStartPresentProperty(Handle<PropertyPresentRig> rig)
{
    // The exchange sets the flag and tells its old value in one step: a second start raises
    // nothing, and the flag is already set when listeners run.
    if (!std::exchange(_isPropertyPresented, true))
        OnPresentPropertyEnterEvent.Raise(rig);
}

void CutSceneState::OnFinishPresentProperty()
{
    if (std::exchange(_isPropertyPresented, false))
        OnPresentPropertyExitEvent.Raise();
}

void CutSceneState::OnStartOverviewProperty(Handle<PropertyOverviewRig> rig)
{
    if (_isPropertyOverviewed)
        return;
    // Rig, index and flag must be in place before the event and StepCamera, which reads all three.
    _lastPropertyOverviewRig = rig;
    _propertyOverviewCameraIndex = 0;
    _isPropertyOverviewed = true;
    OnOverviewPropertyEnterEvent.Raise(rig);
    // A step of 0 moves nothing but announces the first camera, after listeners have heard of the
    // overview.
    StepCamera(0);
}

void CutSceneState::OnFinishOverviewProperty()
{
    if (!std::exchange(_isPropertyOverviewed, false))
        return;
    OnOverviewPropertyExitEvent.Raise();
    // Dropped after the event, so its listeners run while the rig is still held.
    _lastPropertyOverviewRig = {};
}

void CutSceneState::StepCamera(int by)
{
    // The handle is checked on each step, and an empty list would make the remainder below divide
    // by zero.
    if (!_isPropertyOverviewed || !_lastPropertyOverviewRig || _lastPropertyOverviewRig->cameras.empty())
        return;
    const auto& cameras = _lastPropertyOverviewRig->cameras;
    const int count = int(cameras.size());
    // Adding count keeps the sum from going negative for a step of -1: with 3 cameras, index 0
    // goes to (0 - 1 + 3) % 3 = 2, and index 2 with a step of 1 goes to 0.
    _propertyOverviewCameraIndex = (_propertyOverviewCameraIndex + by + count) % count;
    OnOverviewCameraChangedEvent.Raise(cameras[std::size_t(_propertyOverviewCameraIndex)]);
}

void CutSceneState::OnStartDialogue(DialogueItem* item)
{
    if (!std::exchange(_isDialoguePresented, true))
        OnDialogueEnterEvent.Raise(item);
}

void CutSceneState::OnContinueDialogue(DialogueItem* item)
{
    // Lines and progress that arrive before the start or after the end of a dialogue are dropped.
    if (_isDialoguePresented)
        OnContinueDialogueEvent.Raise(item);
}

void CutSceneState::OnProgressDialogue(float percent)
{
    if (_isDialoguePresented)
        OnProgressDialogueEvent.Raise(percent);
}

void CutSceneState::OnFinishDialogue()
{
    if (std::exchange(_isDialoguePresented, false))
        OnDialogueExitEvent.Raise();
}

void CutSceneState::OnStartCinematic(Cinematic cinematic)
{
    if (!std::exchange(_isCinematicPresented, true))
        OnCinematicEnterEvent.Raise(cinematic);
}

void CutSceneState::OnFinishCinematic()
{
    // Clearing the flag before the event means that a listener that finishes the cinematic again
    // changes nothing.
    if (std::exchange(_isCinematicPresented, false))
        OnCinematicExitEvent.Raise();
}

// ---- Walking

void WalkingSubState::OnEnterState()
{
    // The checks on entry and exit keep the two paired: a repeated entry does not restart the
    // times or raise the events again.
    if (!isActive())
        BaseState::OnEnterState();
}

void WalkingSubState::OnExitState()
{
    if (isActive())
        BaseState::OnExitState();
}

// ---- The machine

PlayerMachine::PlayerMachine(Game& game)
    : _stateMachine("The player machine", PlayerState::Init, game.log()), _explorationState(game.clock()),
      _prisonState(game.clock()), _hospitalState(game.clock()), _cutSceneState(game.clock()),
      _walkingNormalState(game.clock()), _walkingSelfieState(game.clock()), _walkingMakePhotoState(game.clock()),
      _walkingMachine("The walking machine", WalkingState::None, game.log())
{
    using State = PlayerState;
    using Trigger = PlayerTrigger;

    // Start is the only trigger that leaves Init.
    _stateMachine.Configure(State::Init).Permit(Trigger::Start, State::Exploration);

    // OnWalking belongs after OnEnterState, which clears the flags it checks; each entry to
    // exploration thus begins on foot. Heal and Release are ignored, as there is nothing to leave.
    _stateMachine.Configure(State::Exploration)
        .OnEntry(_explorationState, &BaseState::OnEnterState)
        .OnEntry(_explorationState, &ExplorationState::OnWalking)
        .OnExit(_explorationState, &BaseState::OnExitState)
        .Internal(Trigger::Walk, _explorationState, &ExplorationState::OnWalking)
        .Internal(Trigger::Drive, _explorationState, &ExplorationState::OnDriving)
        .Internal(Trigger::Pause, _explorationState, &PausableState::OnPause)
        .Internal(Trigger::UnPause, _explorationState, &PausableState::OnUnPause)
        .Internal(Trigger::TryEnterVehicle, _explorationState, &ExplorationState::OnTryEnterVehicle)
        .Internal(Trigger::TryLeaveVehicle, _explorationState, &ExplorationState::OnTryLeaveVehicle)
        .Ignore(Trigger::Heal)
        .Ignore(Trigger::Release)
        .Permit(Trigger::Kill, State::Hospital)
        .Permit(Trigger::Arrest, State::Prison)
        .Permit(Trigger::StartCutScene, State::CutScene);

    // Sets up what hospital and prison share; the lines that follow add the triggers of the
    // hospital alone.
    ConfigureConfinement(State::Hospital, _hospitalState);
    // Respawning and leaving the bed both raise the leave event without a switch of state. Heal
    // makes the switch.
    _stateMachine.Configure(State::Hospital)
        .Internal(Trigger::KilledRespawn, static_cast<ConfinementState&>(_hospitalState), &ConfinementState::OnLeave)
        .Internal(Trigger::LeaveBed, static_cast<ConfinementState&>(_hospitalState), &ConfinementState::OnLeave)
        .Internal(Trigger::EnterBed, static_cast<ConfinementState&>(_hospitalState), &ConfinementState::OnInside)
        .Permit(Trigger::Heal, State::Exploration);

    ConfigureConfinement(State::Prison, _prisonState);
    // The same pattern as the hospital, with Release as the way out.
    _stateMachine.Configure(State::Prison)
        .Internal(Trigger::ArrestedRespawn, static_cast<ConfinementState&>(_prisonState), &ConfinementState::OnLeave)
        .Internal(Trigger::LeaveCage, static_cast<ConfinementState&>(_prisonState), &ConfinementState::OnLeave)
        .Internal(Trigger::EnterCage, static_cast<ConfinementState&>(_prisonState), &ConfinementState::OnInside)
        .Permit(Trigger::Release, State::Exploration);

    // Pausing is ignored here: Pause still returns a number, and giving it back later finds no
    // such pause and does nothing. Arrest and Kill may break the scene off, and the exit method
    // then closes whatever part is running.
    _stateMachine.Configure(State::CutScene)
        .OnEntry(_cutSceneState, &BaseState::OnEnterState)
        .OnExit(_cutSceneState, &BaseState::OnExitState)
        .Internal(Trigger::StartPresentProperty, _cutSceneState, &CutSceneState::OnStartPresentProperty)
        .Internal(Trigger::FinishPresentProperty, _cutSceneState, &CutSceneState::OnFinishPresentProperty)
        .Internal(Trigger::StartOverviewProperty, _cutSceneState, &CutSceneState::OnStartOverviewProperty)
        .Internal(Trigger::FinishOverviewProperty, _cutSceneState, &CutSceneState::OnFinishOverviewProperty)
        .Internal(Trigger::NextOverviewPropertyCamera, _cutSceneState, &CutSceneState::OnNextOverviewPropertyCamera)
        .Internal(Trigger::PreviousOverviewPropertyCamera, _cutSceneState,
                  &CutSceneState::OnPreviousOverviewPropertyCamera)
        .Internal(Trigger::StartDialogue, _cutSceneState, &CutSceneState::OnStartDialogue)
        .Internal(Trigger::ContinueDialogue, _cutSceneState, &CutSceneState::OnContinueDialogue)
        .Internal(Trigger::ProgressDialogue, _cutSceneState, &CutSceneState::OnProgressDialogue)
        .Internal(Trigger::FinishDialogue, _cutSceneState, &CutSceneState::OnFinishDialogue)
        .Internal(Trigger::StartCinematic, _cutSceneState, &CutSceneState::OnStartCinematic)
        .Internal(Trigger::FinishCinematic, _cutSceneState, &CutSceneState::OnFinishCinematic)
        .Ignore(Trigger::Pause)
        .Ignore(Trigger::UnPause)
        .Permit(Trigger::Arrest, State::Prison)
        .Permit(Trigger::Kill, State::Hospital)
        .Permit(Trigger::FinishCutScene, State::Exploration);

    using Walking = WalkingState;
    using Step = WalkingTrigger;
    // Unset is ignored here because it may come when nobody walks, as when exploration is left
    // from a vehicle.
    _walkingMachine.Configure(Walking::None)
        .Permit(Step::NormalWalk, Walking::Normal)
        .Permit(Step::SelfieWalk, Walking::Selfie)
        .Ignore(Step::Unset);
    ConfigureWalking(Walking::Normal, _walkingNormalState);
    _walkingMachine.Configure(Walking::Normal).Permit(Step::SelfieWalk, Walking::Selfie);
    ConfigureWalking(Walking::Selfie, _walkingSelfieState);
    // Photo can be entered from Selfie alone; from there the player goes back to either way of
    // walking.
    _walkingMachine.Configure(Walking::Selfie)
        .Permit(Step::NormalWalk, Walking::Normal)
        .Permit(Step::MakePhoto, Walking::Photo);
    ConfigureWalking(Walking::Photo, _walkingMakePhotoState);
    _walkingMachine.Configure(Walking::Photo)
        .Permit(Step::NormalWalk, Walking::Normal)
        .Permit(Step::SelfieWalk, Walking::Selfie);
}

// The dialogue triggers are ignored so that a dialogue whose cut-scene was broken off by a death
// or an arrest can still send its remaining steps without effect.
void PlayerMachine::ConfigureConfinement(PlayerState state, ConfinementState& confinement)
{
    _stateMachine.Configure(state)
        .OnEntry(confinement, &BaseState::OnEnterState)
        .OnExit(confinement, &BaseState::OnExitState)
        .Internal(PlayerTrigger::Pause, confinement, &PausableState::OnPause)
        .Internal(PlayerTrigger::UnPause, confinement, &PausableState::OnUnPause)
        .Ignore(PlayerTrigger::StartDialogue)
        .Ignore(PlayerTrigger::ContinueDialogue)
        .Ignore(PlayerTrigger::ProgressDialogue)
        .Ignore(PlayerTrigger::FinishDialogue);
}

// Each walking state can fall back to None, which is needed when the player starts driving or
// leaves exploration in the middle of a selfie.
void PlayerMachine::ConfigureWalking(WalkingState state, WalkingSubState& subState)
{
    _walkingMachine.Configure(state)
        .OnEntry(subState, &WalkingSubState::OnEnterState)
        .OnExit(subState, &WalkingSubState::OnExitState)
        .Permit(WalkingTrigger::Unset, WalkingState::None);
}

// Must run before the first entry to exploration, or its walking event is missed and the walking
// machine stays at None.
void PlayerMachine::AddListeners()
{
    _listeners.Add(_explorationState.OnWalkingEvent, this, &PlayerMachine::NormalWalking);
    _listeners.Add(_explorationState.OnDrivingEvent, this, &PlayerMachine::UnsetWalking);
    _listeners.Add(_explorationState.OnExitStateEvent, this, &PlayerMachine::UnsetWalking);
}

// The number is handed out even if the current state ignores the pause, so callers can end it
// without knowing what became of it. Counting up gives each pause a number of its own.
int PlayerMachine::Pause(PlayerPauseType type)
{
    const int pause = ++_lastPause;
    Fire(PlayerTrigger::Pause, pause, type);
    return pause;
}

void PlayerMachine::FireWalk(WalkingTrigger trigger)
{
    // The phone closes its camera a frame late, possibly after a death.
    const bool onFoot = _explorationState.isActive() && _explorationState.isWalking();
    // From None, a trigger passes only while the player explores on foot. Once a walking state is
    // active, triggers always pass, so Unset still works after exploration has become inactive.
    if (_walkingMachine.state() != WalkingState::None || onFoot)
        _walkingMachine.Fire(trigger);
}

void PlayerMachine::StartPresentProperty(const Handle<PropertyPresentRig>& rig)
{
    // StartCutScene is permitted from exploration alone. The rig is passed on only if that trigger
    // was accepted, by which time the cut-scene state has been entered.
    if (Fire(PlayerTrigger::StartCutScene))
        Fire(PlayerTrigger::StartPresentProperty, rig);
}

void PlayerMachine::FinishPresentProperty()
{
    // The part finishes first, so its exit event is raised while the cut-scene is still active;
    // then the player returns to exploration.
    if (Fire(PlayerTrigger::FinishPresentProperty))
        Fire(PlayerTrigger::FinishCutScene);
}

void PlayerMachine::StartOverviewProperty(const Handle<PropertyOverviewRig>& rig)
{
    if (Fire(PlayerTrigger::StartCutScene))
        Fire(PlayerTrigger::StartOverviewProperty, rig);
}

void PlayerMachine::FinishOverviewProperty()
{
    // The overview closes before the scene, so its exit event comes ahead of the state's own.
    if (Fire(PlayerTrigger::FinishOverviewProperty))
        Fire(PlayerTrigger::FinishCutScene);
}

void PlayerMachine::StartDialogueCutScene(DialogueItem* item)
{
    // The item reaches the dialogue listeners only after those of the state's entry.
    if (Fire(PlayerTrigger::StartCutScene))
        Fire(PlayerTrigger::StartDialogue, item);
}

void PlayerMachine::FinishDialogueCutScene()
{
    if (Fire(PlayerTrigger::FinishDialogue))
        Fire(PlayerTrigger::FinishCutScene);
}

void PlayerMachine::StartCinematic(Cinematic cinematic)
{
    if (Fire(PlayerTrigger::StartCutScene))
        Fire(PlayerTrigger::StartCinematic, cinematic);
}

void PlayerMachine::FinishCinematic()
{
    // As with the other parts, the switch back to exploration depends on the first trigger being
    // accepted.
    if (Fire(PlayerTrigger::FinishCinematic))
        Fire(PlayerTrigger::FinishCutScene);
}

} // namespace game
