#pragma once

#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "platform/base/tweens.h"
#include "platform/cutscenes/timeline.h"

namespace game
{

class DialogueController;
class EffectsScreen;
class EventMachine;
class FadeScreen;
class GameMachine;
class RespawnScreen;
class WorldModule;

/// The timelines of the scenes, their cameras and places.
struct ScenarioBindings
{
    REFLECTED(ScenarioBindings)
    Handle<CameraBrain> cameraBrain;
    /// What happens where he was caught or has died.
    Handle<Director> arrestProcess;
    Handle<Director> deathProcess;
    /// Where he finds himself afterwards.
    Handle<Director> prisonDirector;
    Handle<Director> hospitalDirector;
    Handle<Director> propertyPresentDirector;
    Handle<VirtualCamera> propertyPresentCamera;
    Handle<Director> propertyOverviewDirector;
    Handle<VirtualCamera> propertyOverviewCamera;
    /// Stays with the body; on at all times, below every other camera.
    Handle<VirtualCamera> bustedVirtualCamera;
    Handle<VirtualCamera> hospitalVirtualCamera;
    Handle<VirtualCamera> cinematicVirtualCamera;
    Handle<Object> prisonStartPosition;
    Handle<Object> hospitalStartPosition;
    Handle<Object> hospitalCameraPosition;
};

/// Stages what happens to the player: death and arrest, bed and cell, the ways out of them, fast travels, the
/// presentations and tours of properties, and the look at who speaks to him. Lends others its camera for their scenes.
class GamePlayScenarioHandler
{
public:
    static constexpr const char* CharacterTrack = "Character";
    static constexpr const char* CameraMovementTrack = "CameraMovement";
    static constexpr const char* VirtualCameraTrack = "VirtualCamera";

    // Seconds.

    static constexpr float PropertyPresentDuration = 5;
    static constexpr float PropertyOverviewSwitchDelay = 12;
    static constexpr float DialogueCameraMoveDuration = 1;

    /// Health of one who has slipped out.
    static constexpr float DamagedHealthPercent = 0.3f;

    explicit GamePlayScenarioHandler(const ScenarioBindings& bindings)
        : _bindings(bindings), _bustedCameraAnimator(bindings.bustedVirtualCamera->object().Find<Animator>())
    {
    }
    void Init(GameMachine& gameMachine, PlayerMachine& playerMachine, EventMachine& eventMachine,
              PlayerHandler& playerHandler, DialogueController& dialogueController, WorldModule& worldModule,
              EffectsScreen& effectsScreen, FadeScreen& fadeScreen, RespawnScreen& respawnScreen);
    void AddListeners();
    void RemoveListeners();

    // ---- For other scenes

    const Handle<CameraBrain>& GetCameraBrain() const { return _bindings.cameraBrain; }
    Handle<Object> GetGameplayCameraTransform() const { return _playerHandler->GetCameraTransform(); }
    Object& GetCinematicCameraTransform() const { return _bindings.cinematicVirtualCamera->object(); }
    void ActivateCinematicCamera() { SetActive(_bindings.cinematicVirtualCamera, true); }
    void DeactivateCinematicCamera() { SetActive(_bindings.cinematicVirtualCamera, false); }
    void SetCinematicCameraPosition(Vector3 position, Quaternion rotation);

    void StartCutScene();
    void FinishCutScene() { _playerHandler->UnsetCutSceneMode(); }
    void StartCutSceneWithActor();
    void FinishCutSceneWithActor() { _playerHandler->UnsetActorCutSceneMode(); }
    bool IsCutSceneActive() const { return _playerHandler->IsCutSceneActive(); }

    /// A cut-scene whose camera starts as the player's eyes.
    void StartCutSceneAtView();
    void MoveCinematicCamera(Vector3 position, Quaternion rotation, std::function<void()> onComplete = {});
    /// Back to where the player looked from, levelled; there the cut-scene ends.
    void FinishCutSceneAtView();

    // ---- Tracks, by their names. Each call rebuilds the timeline.

    static void BindTrackObject(Director& director, std::string_view trackName, const Handle<Object>& object);
    static void SetDirectorCharacter(Director& director, const Animator& animator)
    {
        BindTrackObject(director, CharacterTrack, animator.object());
    }
    static void SetDirectorCameraMovement(Director& director, const Animator& animator)
    {
        BindTrackObject(director, CameraMovementTrack, animator.object());
    }
    static void BindVirtualCameraTrack(Director& director, const Handle<Object>& object)
    {
        BindTrackObject(director, VirtualCameraTrack, object);
    }
    static void SetMuteTrackState(Director& director, std::string_view trackName, bool mute);

private:
    // ---- Death and arrest

    void OnPrisonEntered() { BeginFail(true); }
    void OnHospitalEntered() { BeginFail(false); }
    void BeginFail(bool isPrison);
    /// When the banner has been read, or earlier if he has chosen. Nothing when he is on his way already.
    void GoIn();
    /// Into cage or bed, once his time to choose is over.
    Routine GoingIn();
    void OnVariation(bool isPrison);
    void OnRewardShowed();
    void OnLeave(LeaveState state);
    Routine GoingOut(LeaveState state);
    Director& process() const { return *(_isPrison ? _bindings.arrestProcess : _bindings.deathProcess); }
    Director& room() const { return *(_isPrison ? _bindings.prisonDirector : _bindings.hospitalDirector); }

    void OnFastTravel(Vector3 position, Quaternion rotation, const std::string& placement);
    Routine Travelling(Vector3 position, Quaternion rotation);

    // ---- Properties and dialogues

    void OnPresentPropertyEntered(Handle<PropertyPresentRig> rig);
    void OnPresentPropertyLeft();
    void OnOverviewPropertyEntered(Handle<PropertyOverviewRig> rig);
    void OnOverviewCameraChanged(Handle<OverviewCameraRig> rig);
    void OnOverviewPropertyLeft();
    void OnDialogueEntered(DialogueItem* item);
    void OnDialogueLeft() { FinishCutSceneAtView(); }
    void StopCameraTweens();
    /// At its end it would take the mode of the scene that has begun meanwhile.
    void StopWayBack();
    static void Begin(Director& director);
    static void End(Director& director);
    Game& game() const { return _bindings.cameraBrain->game(); }

    ScenarioBindings _bindings;
    Handle<Animator> _bustedCameraAnimator;
    GameMachine* _gameMachine = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    DialogueController* _dialogueController = nullptr;
    WorldModule* _worldModule = nullptr;
    Handle<EffectsScreen> _effectsScreen;
    Handle<FadeScreen> _fadeScreen;
    Handle<RespawnScreen> _respawnScreen;

    bool _isPrison = false;
    /// After a death or an arrest: in, and later out. He is on one at a time, so what closes the cover also opens it.
    RoutineHandle _way;

    Tween _propertyPresentation;
    Tween _propertyOverviewCameraChanger;
    Tween _cinematicCameraMovement;
    /// From a dialogue to the player's eyes.
    bool _isOnWayBack = false;
    /// From where the player looked when the cut-scene began.
    Vector3 _viewPosition;
    Quaternion _viewRotation;
    Subscriptions _listeners;
};

} // namespace game
