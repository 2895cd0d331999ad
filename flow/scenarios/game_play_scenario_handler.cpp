/*
 * Turns the player's state changes into staged scenes made of timelines, cameras, a cover and
 * screens. Entering prison or hospital runs BeginFail and then the routine GoingIn; leaving runs
 * GoingOut, and both share _way, so one replaces the other. _isPrison, set at the start, picks the
 * timelines and places for the whole stay. Property scenes and dialogues use the player's
 * cut-scene mode, and after a dialogue the camera glides back to the stored view before that mode
 * ends. Init has to come before AddListeners, which reads the pointers it sets.
 */
#include "flow/scenarios/game_play_scenario_handler.h"

#include "core/start/crash_logger.h"
#include "flow/event_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/scenarios/dialogue_controller.h"
#include "platform/game.h"
#include "ui/overlays/covering.h"
#include "ui/overlays/effects_screen.h"
#include "ui/screens/respawn_screen.h"
#include "world/streaming/world_module.h"

#include <algorithm>

namespace game
{

void GamePlayScenarioHandler::Init(GameMachine& gameMachine, PlayerMachine& playerMachine, EventMachine& eventMachine,
                                   PlayerHandler& playerHandler, DialogueController& dialogueController,
                                   WorldModule& worldModule, EffectsScreen& effectsScreen, FadeScreen& fadeScreen,
                                   RespawnScreen& respawnScreen)
{
    _gameMachine = &gameMachine;
    _playerMachine = &playerMachine;
    _eventMachine = &eventMachine;
    _playerHandler = &playerHandler;
    _dialogueController = &dialogueController;
    _worldModule = &worldModule;
    _effectsScreen = effectsScreen;
    _fadeScreen = fadeScreen;
    _respawnScreen = respawnScreen;
}

void GamePlayScenarioHandler::AddListeners()
{
    PrisonState& prison = _playerMachine->prisonState();
    HospitalState& hospital = _playerMachine->hospitalState();
    CutSceneState& cutScene = _playerMachine->cutSceneState();
    _listeners.Add(prison.OnEnterStateEvent, this, &GamePlayScenarioHandler::OnPrisonEntered);
    // Both ways out lead to the same OnLeave; which of the two places he leaves is known from
    // _isPrison.
    _listeners.Add(prison.OnLeaveEvent, this, &GamePlayScenarioHandler::OnLeave);
    _listeners.Add(hospital.OnEnterStateEvent, this, &GamePlayScenarioHandler::OnHospitalEntered);
    _listeners.Add(hospital.OnLeaveEvent, this, &GamePlayScenarioHandler::OnLeave);
    _listeners.Add(cutScene.OnPresentPropertyEnterEvent, this, &GamePlayScenarioHandler::OnPresentPropertyEntered);
    _listeners.Add(cutScene.OnPresentPropertyExitEvent, this, &GamePlayScenarioHandler::OnPresentPropertyLeft);
    _listeners.Add(cutScene.OnOverviewPropertyEnterEvent, this, &GamePlayScenarioHandler::OnOverviewPropertyEntered);
    _listeners.Add(cutScene.OnOverviewPropertyExitEvent, this, &GamePlayScenarioHandler::OnOverviewPropertyLeft);
    _listeners.Add(cutScene.OnOverviewCameraChangedEvent, this, &GamePlayScenarioHandler::OnOverviewCameraChanged);
    _listeners.Add(cutScene.OnDialogueEnterEvent, this, &GamePlayScenarioHandler::OnDialogueEntered);
    _listeners.Add(cutScene.OnDialogueExitEvent, this, &GamePlayScenarioHandler::OnDialogueLeft);
    _listeners.Add(_eventMachine->OnPlayerFastTravel, this, &GamePlayScenarioHandler::OnFastTravel);
    _listeners.Add(_respawnScreen->OnVariationButtonClicked, this, &GamePlayScenarioHandler::OnVariation);
    _listeners.Add(_respawnScreen->OnRewardShowed, this, &GamePlayScenarioHandler::OnRewardShowed);
}

void GamePlayScenarioHandler::RemoveListeners()
{
    _listeners.Clear();
    StopCameraTweens();
}

// Starts a property timeline in one go. The room's timeline takes the same two steps apart:
// BeginFail switches its object on, GoingIn plays it once the place is loaded. End serves both
// kinds.
void GamePlayScenarioHandler::Begin(Director& director)
{
    director.object().SetActive(true);
    director.Play();
}

void GamePlayScenarioHandler::End(Director& director)
{
    director.Stop();
    director.object().SetActive(false);
}

// ---- In

void GamePlayScenarioHandler::BeginFail(bool isPrison)
{
    // Has to come first: process() and room() choose their directors by it, here and later in
    // GoingIn and GoingOut.
    _isPrison = isPrison;
    // A dialogue that ends now would lead the view back to the player.
    StopCameraTweens();
    // StopCameraTweens has cleared _isOnWayBack, so StopWayBack would no longer switch this camera
    // off.
    DeactivateCinematicCamera();

    const Animator& actor = *_playerHandler->GetActorAnimator();
    _bindings.bustedVirtualCamera->follow = _bindings.bustedVirtualCamera->lookAt = actor.object();
    // Who dies at the wheel stays in his seat.
    const bool isDriver = _playerHandler->IsDriver();
    // Set either way, since the track keeps its state from the last time: a death on foot after
    // one at the wheel has to unmute it.
    SetMuteTrackState(process(), CharacterTrack, isDriver);
    SetDirectorCharacter(process(), actor);
    SetDirectorCameraMovement(process(), *_bustedCameraAnimator);
    // The timeline moves it from the next frame on; this one's picture is taken from there too.
    if (const auto* const movement = dynamic_cast<AnimationTrack*>(process().FindTrack(CameraMovementTrack)))
        _bustedCameraAnimator->object().SetLocalPosition(
            movement->clips.front().clip->tracks.front().keys.front().value);
    SetDirectorCharacter(room(), actor);
    BindVirtualCameraTrack(room(), _bindings.cameraBrain->object());
    if (!isDriver)
        _playerHandler->UnRigActor();
    _playerHandler->SetActorCutSceneMode();
    room().object().SetActive(true);
    // Its object is always on: what is switched on now would miss this frame, whose picture would show the old pose.
    process().Play();
    if (!isPrison)
        _bindings.hospitalVirtualCamera->ForcePose(_bindings.hospitalCameraPosition->position(),
                                                   _bindings.hospitalCameraPosition->rotation());
    // A driver is left out of three steps: his character track is muted, his actor is not
    // unrigged, and it is not synced with the body.
    if (!isDriver)
        _playerHandler->SyncActorWithBody();

    // The effect gets this as its callback, while OnVariation can call GoIn earlier; the check in
    // GoIn lets only the first of them start the routine.
    const auto goIn = [this] { GoIn(); };
    _respawnScreen->ShowScreen(isPrison);
    if (isPrison)
        _effectsScreen->BustedEffect(goIn);
    else
        _effectsScreen->KilledEffect(goIn);
}

void GamePlayScenarioHandler::OnVariation(bool)
{
    // Before the effect is stopped: should stopping it call goIn as well, the routine already runs
    // and the second call does nothing.
    GoIn();
    _effectsScreen->StopFailedEffect();
}

void GamePlayScenarioHandler::OnRewardShowed() { _effectsScreen->StopFailedEffect(); }

void GamePlayScenarioHandler::GoIn()
{
    if (!_way.running())
        _way = _fadeScreen->StartRoutine(GoingIn());
}

// Passes three waits in turn: for the choice, for the cover to close, and for the place to load.
// OnLeave can stop it at any of them, so nothing after a wait may be taken for granted by
// GoingOut.
Routine GamePlayScenarioHandler::GoingIn()
{
    while (_respawnScreen->IsChoosing())
        co_await NextFrame();
    _respawnScreen->HideScreen();
    co_await Covering(_fadeScreen);
    // Who wants to get up on the spot waits for the end of the advert behind the cover.
    while (_respawnScreen->IsRespawnClicked())
        co_await NextFrame();

    // From here on the cover hides the jump of the actor and the change of timelines.
    const Object& place = *(_isPrison ? _bindings.prisonStartPosition : _bindings.hospitalStartPosition);
    _playerHandler->SetActorScenarioPosition(place,
                                             _isPrison ? ActorScenarioType::Arrested : ActorScenarioType::Killed);
    // The task is polled frame by frame, not awaited, so a failure ends up in failed() below and
    // does not break off the routine while the screen is covered.
    const Task<> loading = _worldModule->Preload(place.position());
    while (!loading.ended())
        co_await NextFrame();
    // He wakes all the same.
    if (loading.failed())
        CrashLogger::LogException(game(), loading.exception());
    // The room plays before the cover opens and before the old process stops, so one timeline
    // takes over from the other unseen. Cage or bed is entered through the callback handed to
    // FadeOut.
    room().Play();
    _fadeScreen->FadeOut([this] { _isPrison ? _playerMachine->EnterCage() : _playerMachine->EnterBed(); });
    process().Stop();
}

// ---- Out

void GamePlayScenarioHandler::OnLeave(LeaveState state)
{
    // He may leave while GoingIn still waits, for instance behind the cover. Left running, it
    // would go on to place him in bed or cell after he was let out.
    _way.Stop();
    _way = _fadeScreen->StartRoutine(GoingOut(state));
}

Routine GamePlayScenarioHandler::GoingOut(LeaveState state)
{
    // Needed when GoingIn was stopped before it came to its own Stop of this timeline.
    process().Stop();
    co_await Covering(_fadeScreen);
    End(room());
    // What he has eaten in bed.
    const int regained = _isPrison ? 0 : _playerHandler->GetHealth();
    // The health was read above, before this call can change it; an arrest counts as 0.
    _isPrison ? _gameMachine->Release() : _gameMachine->Heal();
    _playerHandler->UnsetActorCutSceneMode();
    if (state == LeaveState::SuperPower)
        _eventMachine->FireImmortalityStarted();
    // Both are needed: a click without the reward shown counts as an ordinary way out.
    const bool getsUpHere = _respawnScreen->IsRespawnClicked() && _respawnScreen->IsRewardShowed();
    if (state == LeaveState::Escape && !getsUpHere)
    {
        // Only an escape costs health. Getting up on the spot and the other ways out skip this
        // block.
        _playerHandler->SetHealthPercent(DamagedHealthPercent);
        // Health regained in bed is kept if it is more than the reduced amount. If the percentage
        // gives 30 points, 45 regained heal another 15, while 20 regained give max(0, -10), so
        // nothing. After prison regained is 0, and nothing is added.
        _playerHandler->Heal(std::max(0, regained - _playerHandler->GetHealth()), EffectName::None);
    }
    _fadeScreen->FadeOut();
}

// ---- Fast travel

void GamePlayScenarioHandler::OnFastTravel(Vector3 position, Quaternion rotation, const std::string&)
{
    // Not kept in _way, so a death or arrest in the meantime does not stop it; Travelling checks
    // for that itself after the cover has closed.
    _fadeScreen->StartRoutine(Travelling(position, rotation));
}

Routine GamePlayScenarioHandler::Travelling(Vector3 position, Quaternion rotation)
{
    co_await Covering(_fadeScreen);
    // He may have died meanwhile: then he stays, and only the screen opens.
    if (_playerHandler->IsExplorer())
        _playerHandler->PlayerTeleport(position, rotation);
    _fadeScreen->FadeOut();
}

// ---- Properties

void GamePlayScenarioHandler::OnPresentPropertyEntered(Handle<PropertyPresentRig> rig)
{
    const Object& place = *rig->cameraPosition;
    // Posed before the scene starts, so the presentation opens at its place at once.
    _bindings.propertyPresentCamera->ForcePose(place.position(), place.rotation());
    StartCutScene();
    Begin(*_bindings.propertyPresentDirector);
    // Ends the scene after 5 seconds, giving back the cut-scene mode before the state is finished.
    // When the scene is left earlier, OnPresentPropertyLeft stops this timer and the mode is not
    // touched.
    _propertyPresentation = game().tweens().Timer({.duration = PropertyPresentDuration, .onComplete = [this] {
                                                       FinishCutScene();
                                                       _playerMachine->FinishPresentProperty();
                                                   }});
}

void GamePlayScenarioHandler::OnPresentPropertyLeft()
{
    // After a death the cut-scene mode is that of the next scene.
    _propertyPresentation.Stop();
    End(*_bindings.propertyPresentDirector);
}

// Sets no camera and shows no text: both come with OnOverviewCameraChanged, which also keeps the
// tour going.
void GamePlayScenarioHandler::OnOverviewPropertyEntered(Handle<PropertyOverviewRig>)
{
    StartCutScene();
    Begin(*_bindings.propertyOverviewDirector);
}

void GamePlayScenarioHandler::OnOverviewCameraChanged(Handle<OverviewCameraRig> rig)
{
    // The wait starts anew with each camera. If one changes 5 seconds into its 12, the next change
    // by timer comes at 17 seconds, not at 12.
    _propertyOverviewCameraChanger.Stop();
    _propertyOverviewCameraChanger =
        game().tweens().Timer({.duration = PropertyOverviewSwitchDelay,
                               .onComplete = [this] { _playerMachine->NextOverviewPropertyCamera(); }});
    _bindings.propertyOverviewCamera->ForcePose(rig->object().position(), rig->object().rotation());
    _bindings.propertyOverviewDirector->Play();
    _dialogueController->Hide();
    // Shown directly, without a dialogue tree: the iterator and its timing take no part, so hiding
    // the text is up to this class.
    _dialogueController->Show(rig->title, rig->text, DialogueType::None);
}

void GamePlayScenarioHandler::OnOverviewPropertyLeft()
{
    // Otherwise the timer would ask for the next camera of a tour that is over.
    _propertyOverviewCameraChanger.Stop();
    _dialogueController->Hide();
    FinishCutScene();
    End(*_bindings.propertyOverviewDirector);
}

// ---- Dialogues, and the camera that all scenes share

void GamePlayScenarioHandler::OnDialogueEntered(DialogueItem* item)
{
    // Fills _viewPosition, from which the look at the target is worked out below. Without a target
    // the camera simply stays at the player's view.
    StartCutSceneAtView();
    _playerHandler->ShowBody();
    if (const Object* const target = item->GetTarget().get())
        MoveCinematicCamera(_viewPosition, LookRotation(target->position() - _viewPosition));
}

void GamePlayScenarioHandler::StartCutScene()
{
    StopWayBack();
    _playerHandler->SetCutSceneMode();
}

void GamePlayScenarioHandler::StartCutSceneWithActor()
{
    StopWayBack();
    _playerHandler->SetActorCutSceneMode();
}

void GamePlayScenarioHandler::StopWayBack()
{
    // Does nothing unless a way back is under way, so a camera move that belongs to another scene
    // is not cut off.
    if (!std::exchange(_isOnWayBack, false))
        return;
    _cinematicCameraMovement.Stop();
    DeactivateCinematicCamera();
}

void GamePlayScenarioHandler::SetCinematicCameraPosition(Vector3 position, Quaternion rotation)
{
    _bindings.cinematicVirtualCamera->ForcePose(position, rotation);
}

void GamePlayScenarioHandler::StartCutSceneAtView()
{
    // Clears _isOnWayBack before StartCutScene is called at the end. Otherwise StopWayBack would
    // switch off the cinematic camera that has just been switched on.
    StopCameraTweens();
    const Object& camera = *GetGameplayCameraTransform();
    // On the way back from another scene the camera is not the player's yet.
    if (!IsCutSceneActive())
    {
        _viewPosition = camera.position();
        _viewRotation = camera.rotation();
    }
    // Placed where the picture is now and only then activated, so the view does not jump.
    SetCinematicCameraPosition(camera.position(), camera.rotation());
    ActivateCinematicCamera();
    StartCutScene();
}

void GamePlayScenarioHandler::MoveCinematicCamera(Vector3 position, Quaternion rotation,
                                                  std::function<void()> onComplete)
{
    // The new move starts from wherever the last one has brought the camera, not from its goal.
    _cinematicCameraMovement.Stop();
    const Vector3 fromPosition = GetCinematicCameraTransform().position();
    const Quaternion fromRotation = GetCinematicCameraTransform().rotation();
    // The share runs from 0 to 1 in one second, eased at both ends. At a share of 0.25 a
    // coordinate going from 2 to 6 stands at 3. Start and goal are captured by value, so later
    // changes to the stored view do not bend the path.
    _cinematicCameraMovement = game().tweens().Value(
        0.0f, 1.0f,
        {.duration = DialogueCameraMoveDuration, .ease = Ease::InOutStrong, .onComplete = std::move(onComplete)},
        [=, this](float share) {
            SetCinematicCameraPosition(Lerp(fromPosition, position, share), Slerp(fromRotation, rotation, share));
        });
}

void GamePlayScenarioHandler::FinishCutSceneAtView()
{
    // Keeping only y and w leaves the turn about the vertical axis. Looking 90 degrees sideways
    // and 30 down gives y and w of about 0.683 each; normalized they become 0.707, a level turn of
    // 90 degrees.
    const Quaternion level = Normalized(Quaternion{0, _viewRotation.y, 0, _viewRotation.w});
    MoveCinematicCamera(_viewPosition, level, [this] {
        // The cut-scene mode lasts until this callback. A dialogue that begins on the way back
        // therefore finds IsCutSceneActive true and keeps the player's stored view instead of a
        // point halfway.
        _isOnWayBack = false;
        DeactivateCinematicCamera();
        FinishCutScene();
    });
    _isOnWayBack = true;
}

// Leaves the cinematic camera as it is. The caller decides: BeginFail switches it off,
// StartCutSceneAtView takes it over.
void GamePlayScenarioHandler::StopCameraTweens()
{
    _isOnWayBack = false;
    _propertyOverviewCameraChanger.Stop();
    _cinematicCameraMovement.Stop();
}

// ---- Tracks

void GamePlayScenarioHandler::BindTrackObject(Director& director, std::string_view trackName,
                                              const Handle<Object>& object)
{
    if (!director.hasTimeline())
        return;
    if (TimelineTrack* const track = director.FindTrack(trackName))
        track->Bind(object);
    // Also reached when no track has that name: the binding is then skipped without notice.
    director.Rebuild();
}

void GamePlayScenarioHandler::SetMuteTrackState(Director& director, std::string_view trackName, bool mute)
{
    if (!director.hasTimeline())
        return;
    // Has to be done before Play where the timeline is started afterwards, as in BeginFail, so the
    // first frame is already without the muted track.
    if (TimelineTrack* const track = director.FindTrack(trackName))
        track->muted = mute;
    director.Rebuild();
}

// Lists the handles of ScenarioBindings by name; a handle added to or renamed in the struct has to
// be changed here as well.
REFLECT_FIELDS(ScenarioBindings, cameraBrain, arrestProcess, deathProcess, prisonDirector, hospitalDirector,
               propertyPresentDirector, propertyPresentCamera, propertyOverviewDirector, propertyOverviewCamera,
               bustedVirtualCamera, hospitalVirtualCamera, cinematicVirtualCamera, prisonStartPosition,
               hospitalStartPosition, hospitalCameraPosition)

} // namespace game
