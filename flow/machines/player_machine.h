#pragma once

#include "flow/machines/base_state.h"
#include "flow/scenarios/property_rigs.h"
#include "platform/base/state_machine.h"

namespace game
{

class DialogueItem;
class IEnterableVehicle;

ENUMERATION(Cinematic, CityScanner, Intro, Outro, Customization, Shop)
ENUMERATION(VehicleExitReason, None, PlayerInput, RentFinished, Arrested, Killed, MiniGameFinished,
            MiniGameVehicleReplace, OrderQuitAccept)
/// How the player leaves prison or hospital.
ENUMERATION(LeaveState, Escape, Payment, SuperPower)
ENUMERATION(PlayerPauseType, None, Shop)

/// A state in which screens may pause the player, each with a PlayerPause. Its end is that of every pause.
class PausableState : public BaseState
{
public:
    using BaseState::BaseState;
    void OnExitState() override;

    /// `pause` tells the pauses apart.
    void OnPause(int pause, PlayerPauseType type);
    void OnUnPause(int pause);

    bool isPause() const { return !_pauses.empty(); }

    /// The player is paused; or he was already, and what is seen meanwhile changes to this type.
    Event<PlayerPauseType> OnPauseEvent;
    /// No pause is left.
    Event<> OnUnPauseEvent;

protected:
    void EndPauses();
    /// Game time without the pauses.
    float activeTime() const { return (isPause() ? _pauseStartTime : _clock.time()) - _pausedTime; }

private:
    struct Held
    {
        int pause;
        PlayerPauseType type;
    };
    /// The last one decides what is seen.
    std::vector<Held> _pauses;
    float _pauseStartTime = 0;
    /// Game seconds of all pauses that are over.
    float _pausedTime = 0;
};

/// The player roams, on foot or at the wheel.
class ExplorationState : public PausableState
{
public:
    using PausableState::PausableState;
    void OnEnterState() override;

    void OnWalking();
    void OnDriving();
    void OnTryEnterVehicle(Handle<IEnterableVehicle> vehicle) { OnTryEnterVehicleEvent.Raise(vehicle); }
    void OnTryLeaveVehicle(VehicleExitReason reason) { OnTryLeaveVehicleEvent.Raise(reason); }

    /// Both keep their values after the state is left: a death at the wheel is told from one on foot by them.
    bool isWalking() const { return _isWalking; }
    bool isDriving() const { return _isDriving; }
    /// Game seconds on foot, pauses left out.
    float GetWalkingDuration() const { return _isWalking ? activeTime() - _walkingStartTime : 0; }

    Event<> OnWalkingEvent;
    Event<> OnDrivingEvent;
    Event<Handle<IEnterableVehicle>> OnTryEnterVehicleEvent;
    Event<VehicleExitReason> OnTryLeaveVehicleEvent;

private:
    bool _isWalking = false;
    bool _isDriving = false;
    /// In active time.
    float _walkingStartTime = 0;
};

/// The player is shut in, in prison or in hospital.
class ConfinementState : public PausableState
{
public:
    using PausableState::PausableState;

    void OnInside() { OnInsideEvent.Raise(); }
    void OnLeave(LeaveState state);

    /// In the cage or in the bed.
    Event<> OnInsideEvent;
    Event<LeaveState> OnLeaveEvent;
};

class PrisonState : public ConfinementState
{
public:
    using ConfinementState::ConfinementState;
};

class HospitalState : public ConfinementState
{
public:
    using ConfinementState::ConfinementState;
};

/// The player watches: a property, a dialogue or a cinematic. What is open when the state ends is closed first.
class CutSceneState : public BaseState
{
public:
    using BaseState::BaseState;
    void OnExitState() override;

    void OnStartPresentProperty(Handle<PropertyPresentRig> rig);
    void OnFinishPresentProperty();
    void OnStartOverviewProperty(Handle<PropertyOverviewRig> rig);
    void OnFinishOverviewProperty();
    void OnNextOverviewPropertyCamera() { StepCamera(1); }
    void OnPreviousOverviewPropertyCamera() { StepCamera(-1); }
    void OnStartDialogue(DialogueItem* item);
    void OnContinueDialogue(DialogueItem* item);
    void OnProgressDialogue(float percent);
    void OnFinishDialogue();
    void OnStartCinematic(Cinematic cinematic);
    void OnFinishCinematic();

    bool isPropertyPresented() const { return _isPropertyPresented; }
    bool isPropertyOverviewed() const { return _isPropertyOverviewed; }
    bool isDialoguePresented() const { return _isDialoguePresented; }
    bool isCinematicPresented() const { return _isCinematicPresented; }

    Event<Handle<PropertyPresentRig>> OnPresentPropertyEnterEvent;
    Event<> OnPresentPropertyExitEvent;
    Event<Handle<PropertyOverviewRig>> OnOverviewPropertyEnterEvent;
    Event<> OnOverviewPropertyExitEvent;
    Event<Handle<OverviewCameraRig>> OnOverviewCameraChangedEvent;
    Event<DialogueItem*> OnDialogueEnterEvent;
    Event<DialogueItem*> OnContinueDialogueEvent;
    Event<float> OnProgressDialogueEvent;
    Event<> OnDialogueExitEvent;
    Event<Cinematic> OnCinematicEnterEvent;
    Event<> OnCinematicExitEvent;

private:
    void StepCamera(int by);

    bool _isPropertyPresented = false;
    bool _isPropertyOverviewed = false;
    bool _isDialoguePresented = false;
    bool _isCinematicPresented = false;
    Handle<PropertyOverviewRig> _lastPropertyOverviewRig;
    int _propertyOverviewCameraIndex = 0;
};

/// How the player walks. Entered and left once, whoever asks again.
class WalkingSubState : public BaseState
{
public:
    using BaseState::BaseState;
    void OnEnterState() override;
    void OnExitState() override;
};

class NormalState : public WalkingSubState
{
public:
    using WalkingSubState::WalkingSubState;
};

class SelfieState : public WalkingSubState
{
public:
    using WalkingSubState::WalkingSubState;
};

class MakePhotoState : public WalkingSubState
{
public:
    using WalkingSubState::WalkingSubState;
};

/// What the player is doing, and how he walks while on foot.
class PlayerMachine
{
public:
    ENUMERATION_IN_CLASS(PlayerState, Init, Exploration, Prison, Hospital, CutScene)
    ENUMERATION_IN_CLASS(PlayerTrigger, Start, Walk, Drive, Pause, UnPause, TryEnterVehicle, TryLeaveVehicle, Arrest,
                         EnterCage, LeaveCage, Release, Kill, EnterBed, LeaveBed, KilledRespawn, ArrestedRespawn, Heal,
                         StartCutScene, StartPresentProperty, FinishPresentProperty, StartOverviewProperty,
                         FinishOverviewProperty, NextOverviewPropertyCamera, PreviousOverviewPropertyCamera,
                         StartDialogue, ContinueDialogue, ProgressDialogue, FinishDialogue, FinishCutScene,
                         StartCinematic, FinishCinematic)
    ENUMERATION_IN_CLASS(WalkingState, None, Normal, Selfie, Photo)
    ENUMERATION_IN_CLASS(WalkingTrigger, NormalWalk, SelfieWalk, MakePhoto, Unset)

    explicit PlayerMachine(Game& game);
    const Life& life() const { return _life; }

    /// Couples the walking machine to the player's.
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    void Start() { Fire(PlayerTrigger::Start); }
    void Walk() { Fire(PlayerTrigger::Walk); }
    void Drive() { Fire(PlayerTrigger::Drive); }
    void TryEnterVehicle(const Handle<IEnterableVehicle>& vehicle) { Fire(PlayerTrigger::TryEnterVehicle, vehicle); }
    void TryLeaveVehicle(VehicleExitReason reason) { Fire(PlayerTrigger::TryLeaveVehicle, reason); }
    void Arrest() { Fire(PlayerTrigger::Arrest); }
    void Kill() { Fire(PlayerTrigger::Kill); }
    void Release() { Fire(PlayerTrigger::Release); }
    void Heal() { Fire(PlayerTrigger::Heal); }
    void EnterCage() { Fire(PlayerTrigger::EnterCage); }
    void EnterBed() { Fire(PlayerTrigger::EnterBed); }
    void LeaveCage(LeaveState state) { Fire(PlayerTrigger::LeaveCage, state); }
    void LeaveBed(LeaveState state) { Fire(PlayerTrigger::LeaveBed, state); }
    void ArrestedRespawn(LeaveState state) { Fire(PlayerTrigger::ArrestedRespawn, state); }
    void KilledRespawn(LeaveState state) { Fire(PlayerTrigger::KilledRespawn, state); }

    // Two triggers each: the second is fired only when the first was accepted.
    void StartPresentProperty(const Handle<PropertyPresentRig>& rig);
    void FinishPresentProperty();
    void StartOverviewProperty(const Handle<PropertyOverviewRig>& rig);
    void FinishOverviewProperty();
    void NextOverviewPropertyCamera() { Fire(PlayerTrigger::NextOverviewPropertyCamera); }
    void StartDialogueCutScene(DialogueItem* item);
    void ContinueDialogue(DialogueItem* item) { Fire(PlayerTrigger::ContinueDialogue, item); }
    void ProgressDialogue(float percent) { Fire(PlayerTrigger::ProgressDialogue, percent); }
    void FinishDialogueCutScene();
    void StartCinematic(Cinematic cinematic);
    void FinishCinematic();

    // From standing still these two count only while the player is on foot.
    void NormalWalking() { FireWalk(WalkingTrigger::NormalWalk); }
    void SelfieWalking() { FireWalk(WalkingTrigger::SelfieWalk); }
    void MakePhotoWalking() { _walkingMachine.Fire(WalkingTrigger::MakePhoto); }
    void UnsetWalking() { _walkingMachine.Fire(WalkingTrigger::Unset); }

    ExplorationState& explorationState() { return _explorationState; }
    PrisonState& prisonState() { return _prisonState; }
    HospitalState& hospitalState() { return _hospitalState; }
    CutSceneState& cutSceneState() { return _cutSceneState; }
    NormalState& walkingNormalState() { return _walkingNormalState; }
    SelfieState& walkingSelfieState() { return _walkingSelfieState; }
    MakePhotoState& walkingMakePhotoState() { return _walkingMakePhotoState; }

private:
    friend class PlayerPause;
    /// The number by which it ends.
    int Pause(PlayerPauseType type);
    void UnPause(int pause) { Fire(PlayerTrigger::UnPause, pause); }

    template <class... Args>
    bool Fire(PlayerTrigger trigger, const Args&... args)
    {
        return _stateMachine.Fire(trigger, args...);
    }
    void FireWalk(WalkingTrigger trigger);
    void ConfigureConfinement(PlayerState state, ConfinementState& confinement);
    void ConfigureWalking(WalkingState state, WalkingSubState& subState);

    StateMachine<PlayerState, PlayerTrigger> _stateMachine;
    ExplorationState _explorationState;
    PrisonState _prisonState;
    HospitalState _hospitalState;
    CutSceneState _cutSceneState;
    NormalState _walkingNormalState;
    SelfieState _walkingSelfieState;
    MakePhotoState _walkingMakePhotoState;
    StateMachine<WalkingState, WalkingTrigger> _walkingMachine;
    int _lastPause = 0;
    Subscriptions _listeners;
    OwnLife _life;
};

/// Pauses the player for a screen that covers the game: nothing hurts him, and only the canvases of the pause's type are
/// seen. The screen keeps it as a member:
///
///     _pause = PlayerPause(playerMachine, PlayerPauseType::Shop);    // opens
///     _pause.End();                                                  // closes
///
/// Screens may open and close in any order: the player goes on when no pause is left. Death, arrest and cut-scenes end
/// every pause, and none begins in a cut-scene; End does no harm then. It ends by itself with its owner, and may outlive
/// the gameplay scene. The game's time runs on: that is a TimePause.
class PlayerPause
{
public:
    PlayerPause() = default;
    [[nodiscard]] PlayerPause(PlayerMachine& player, PlayerPauseType type) : _player(player), _pause(player.Pause(type))
    {
    }
    PlayerPause(PlayerPause&& other) noexcept : _player(std::exchange(other._player, {})), _pause(other._pause) {}
    PlayerPause& operator=(PlayerPause other) noexcept
    {
        std::swap(_player, other._player);
        std::swap(_pause, other._pause);
        return *this;
    }
    ~PlayerPause() { End(); }
    void End()
    {
        if (const Handle<PlayerMachine> player = std::exchange(_player, {}))
            player->UnPause(_pause);
    }

private:
    Handle<PlayerMachine> _player;
    int _pause = 0;
};

} // namespace game
