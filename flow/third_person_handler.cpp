/*
 * Switches the walking player between the view through his own eyes and the one from behind,
 * keeping weapon, body and camera in step. _currentState holds the view that was chosen; aiming
 * and leaving normal walking change only what is shown, so the chosen view can come back
 * afterwards. Input and configuration go through ChangeState and SwitchToDefaultState, the passing
 * changes through ChangeAimingView and ChangeView. The constructor already waits for the item
 * manager, while the other events are followed only from AddListeners on.
 */
#include "flow/third_person_handler.h"

#include "core/configuration/config_provider.h"
#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "player/controls/input_manager.h"
#include "player/figures/player_third_person_animator.h"
#include "player/figures/player_third_person_controller.h"
#include "player/movement/crouching.h"
#include "player/movement/jumping.h"
#include "player/view/player_walking_camera.h"
#include "player/view/third_person_camera.h"
#include "player/weapons/arms_motion.h"
#include "player/weapons/item_manager.h"

namespace game
{

ThirdPersonHandler::ThirdPersonHandler(PlayerWalkingCamera& playerWalkingCamera, const PlayerHandler& playerHandler,
                                       PlayerMachine& playerMachine, ConfigProvider& configProvider,
                                       SettingsProvider& settingsProvider, EventMachine& eventMachine)
    : _playerMachine(playerMachine), _configProvider(configProvider), _eventMachine(eventMachine),
      _itemManager(playerWalkingCamera.itemManager), _playerHandler(playerHandler),
      _playerThirdPerson(playerHandler.GetPlayerThirdPersonController()),
      _playerThirdPersonAnimator(playerHandler.GetPlayerThirdPersonAnimator()),
      _thirdPersonCameraSwitcher(playerHandler.GetThirdPersonCameraSwitcher()),
      _thirdPersonCameraController(playerHandler.GetThirdPersonCameraController())
{
    _thirdPersonCameraController->Init(*playerHandler.GetPlayerInputManager(), settingsProvider);
    // Kept apart from _listeners, because the items may be initialized before AddListeners is
    // called.
    _initialized = _itemManager->OnInitializedEvent.Subscribe([this] { SwitchToDefaultState(); });
}

void ThirdPersonHandler::AddListeners()
{
    _listeners.Add(_configProvider.OnConfigUpdatedEvent, this, &ThirdPersonHandler::SwitchToDefaultState);
    _listeners.Add(_playerHandler.GetPlayerInputManager()->onViewSwitcherInputDown, this,
                   &ThirdPersonHandler::ChangeState);
    BaseState& normal = _playerMachine.walkingNormalState();
    _listeners.Add(normal.OnEnterStateEvent, this, &ThirdPersonHandler::OnNormalWalking);
    _listeners.Add(normal.OnExitStateEvent, this, &ThirdPersonHandler::OnNormalWalkingLeft);
    _listeners.Add(_playerMachine.cutSceneState().OnDialogueEnterEvent, this, &ThirdPersonHandler::OnDialogue);
    _listeners.Add(_itemManager->OnAimingEvent, this, &ThirdPersonHandler::ChangeAimingView);
    _thirdPersonCameraController->AddListeners();
    ForwardToAnimator();
}

void ThirdPersonHandler::ForwardToAnimator()
{
    // The lambdas below keep a reference to this animator, so it has to exist for as long as
    // _listeners holds them.
    PlayerThirdPersonAnimator& animator = *_playerThirdPersonAnimator;
    // The grips are passed on in either view, so the body already has the current ones when it
    // comes into sight.
    _listeners.Add(_itemManager->OnRightHandGripped, &animator, &PlayerThirdPersonAnimator::SetRightHandGrip);
    _listeners.Add(_itemManager->OnLeftHandGripped, &animator, &PlayerThirdPersonAnimator::SetLeftHandGrip);
    // The rest only while he can be seen doing it.
    const PlayerController& player = *_playerHandler.GetPlayerController();
    _listeners.Add(player.jumping->OnJumped.Subscribe([this, &animator] {
        if (IsThirdPersonState())
            animator.Jump();
    }));
    _listeners.Add(player.crouching->OnCrouch.Subscribe([this, &animator](bool active) {
        if (IsThirdPersonState())
            animator.Crouch(active);
    }));
    _listeners.Add(_itemManager->OnMeleeWeaponFiredEvent.Subscribe([this, &animator] {
        if (IsThirdPersonState())
            animator.FireMelee();
    }));
    _listeners.Add(_itemManager->OnThrowingWeaponFiredEvent.Subscribe([this, &animator] {
        if (IsThirdPersonState())
            animator.FireThrowing();
    }));
    _listeners.Add(_itemManager->OnGunReloadEvent.Subscribe([this, &animator](float reloadingTime) {
        // The state stays ThirdPerson while he aims, though he then looks through his own eyes, so
        // aiming needs a check of its own.
        if (IsThirdPersonState() && !_itemManager->firstPersonItemHeadbob->aiming)
            animator.ReloadGun(reloadingTime);
    }));
}

void ThirdPersonHandler::RemoveListeners()
{
    _listeners.Clear();
    // The constructor's subscription is not among _listeners and has to be dropped separately.
    _initialized = {};
    if (_thirdPersonCameraController)
        _thirdPersonCameraController->RemoveListeners();
}

bool ThirdPersonHandler::IsSeenFromBehind() const { return IsThirdPersonState() && !_itemManager->isHeldBeforeEyes(); }

float ThirdPersonHandler::CameraDistanceToPlayer() const { return _thirdPersonCameraController->distanceToPlayer(); }

// ---- Which view

void ThirdPersonHandler::SwitchToDefaultState()
{
    // A configuration update may arrive before the items are ready; OnInitializedEvent then brings
    // the call that counts.
    if (!_itemManager->IsInitialized())
        return;
    const std::shared_ptr<const Config> config = ConfigProvider::config();
    // His own choice outweighs the configuration only while changing views is enabled. With
    // ViewChangedEnabled off, neither that choice nor IsThirdPersonDefaultView counts, and the
    // code goes on to first person.
    if (config->ViewChangedEnabled && _hasChosen)
        return;
    if (config->IsThirdPersonDefaultView && config->ViewChangedEnabled)
        return SetState(ViewState::ThirdPerson);
    if (IsThirdPersonState())
        HoldWeapon(false);
    EnableFirstPersonView();
}

void ThirdPersonHandler::ChangeState()
{
    // Aiming has already put him in first person for the moment, so the control is ignored until
    // he stops.
    if (_itemManager->firstPersonItemHeadbob->aiming)
        return;
    _hasChosen = true;
    _thirdPersonCameraController->KeepMiddle();
    SetState(IsThirdPersonState() ? ViewState::FirstPerson : ViewState::ThirdPerson);
}

void ThirdPersonHandler::SetState(ViewState state)
{
    // Asking for the view he already has does nothing, so it is not reported a second time.
    if (state == _currentState)
        return;
    const bool isThirdPerson = state == ViewState::ThirdPerson;
    _itemManager->SetViewState(isThirdPerson);
    if (isThirdPerson)
    {
        EnableThirdPersonView();
    }
    else
    {
        // Has to come before EnableFirstPersonView: HoldWeapon makes the body visible, and in the
        // other order it would stay in front of his eyes.
        HoldWeapon(false);
        EnableFirstPersonView();
    }
    // Changing to third person therefore sends player_first_person, and changing back sends
    // player_third_person.
    _eventMachine.FireControlClick(isThirdPerson ? FirstPersonViewEventName : ThirdPersonViewEventName);
    // Set last, so whatever runs during the switch still gets the old view from
    // IsThirdPersonState.
    _currentState = state;
}

void ThirdPersonHandler::HoldWeapon(bool inBodysHands)
{
    // What a hidden body holds is hidden with it, and would stay so in the player's own hands.
    _playerThirdPerson->SetVisible(true);
    _playerHandler.GetPlayerController()->crouching->SetHeightAdjustment(!inBodysHands);
    _itemManager->UpdateArms(inBodysHands);
}

void ThirdPersonHandler::EnableThirdPersonView()
{
    // A ride, a death or a selfie may have ended his aim.
    HoldWeapon(true);
    _thirdPersonCameraSwitcher->EnableView();
}

void ThirdPersonHandler::EnableFirstPersonView()
{
    // Leaves the weapon where it is. Callers that want it before his eyes call HoldWeapon(false)
    // first.
    _thirdPersonCameraSwitcher->DisableView();
    _playerThirdPerson->SetVisible(false);
}

void ThirdPersonHandler::ChangeView(bool isThirdPersonView)
{
    // Does nothing for a player who chose first person. For the other, _currentState stays
    // ThirdPerson when normal walking ends, and that is how the view from behind returns when he
    // walks again.
    if (!IsThirdPersonState() || !ConfigProvider::config()->ViewChangedEnabled)
        return;
    // Who still aims goes on aiming.
    if (isThirdPersonView && !_itemManager->firstPersonItemHeadbob->aiming)
        EnableThirdPersonView();
    else
        EnableFirstPersonView();
}

void ThirdPersonHandler::ChangeAimingView(bool isAiming)
{
    if (!IsThirdPersonState())
        return;
    _thirdPersonCameraController->KeepMiddle();
    // EnableThirdPersonView also puts the weapon back into the body's hands, undoing the
    // HoldWeapon(false) made when the aim began.
    if (!isAiming)
        return EnableThirdPersonView();
    HoldWeapon(false);
    EnableFirstPersonView();
}

void ThirdPersonHandler::OnDialogue(DialogueItem*)
{
    // Undoes the hiding done by EnableFirstPersonView, so the body can be seen in the dialogue.
    // The camera switcher is left as it is.
    if (IsThirdPersonState())
        _playerThirdPerson->SetVisible(true);
}

} // namespace game
