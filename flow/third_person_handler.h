#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

class ConfigProvider;
class DialogueItem;
class EventMachine;
class ItemManager;
class PlayerHandler;
class PlayerMachine;
class PlayerThirdPersonAnimator;
class PlayerThirdPersonController;
class PlayerWalkingCamera;
class SettingsProvider;
class ThirdPersonCameraController;
class ThirdPersonCameraSwitcher;

/// Lets the walking player see himself from behind. Who aims sees through his own eyes all the same.
class ThirdPersonHandler
{
public:
    enum class ViewState
    {
        FirstPerson,
        ThirdPerson,
    };
    // The view to which the control leads next, for reports.
    static constexpr const char* FirstPersonViewEventName = "player_first_person";
    static constexpr const char* ThirdPersonViewEventName = "player_third_person";

    ThirdPersonHandler(PlayerWalkingCamera& playerWalkingCamera, const PlayerHandler& playerHandler,
                       PlayerMachine& playerMachine, ConfigProvider& configProvider, SettingsProvider& settingsProvider,
                       EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners();

    bool IsThirdPersonState() const { return _currentState == ViewState::ThirdPerson; }
    /// Not while he aims.
    bool IsSeenFromBehind() const;
    /// Metres.
    float CameraDistanceToPlayer() const;

private:
    /// As the remote configuration wants it, until he chooses himself.
    void SwitchToDefaultState();
    void ChangeState();
    void SetState(ViewState state);
    /// Before his eyes, or in the hands of the body that is seen from behind and keeps its height.
    void HoldWeapon(bool inBodysHands);
    void EnableThirdPersonView();
    void EnableFirstPersonView();
    void ChangeView(bool isThirdPersonView);
    void ChangeAimingView(bool isAiming);
    void OnNormalWalking() { ChangeView(true); }
    void OnNormalWalkingLeft() { ChangeView(false); }
    void OnDialogue(DialogueItem*);
    void ForwardToAnimator();

    PlayerMachine& _playerMachine;
    ConfigProvider& _configProvider;
    EventMachine& _eventMachine;
    Handle<ItemManager> _itemManager;
    const PlayerHandler& _playerHandler;
    Handle<PlayerThirdPersonController> _playerThirdPerson;
    Handle<PlayerThirdPersonAnimator> _playerThirdPersonAnimator;
    Handle<ThirdPersonCameraSwitcher> _thirdPersonCameraSwitcher;
    Handle<ThirdPersonCameraController> _thirdPersonCameraController;
    ViewState _currentState = ViewState::FirstPerson;
    bool _hasChosen = false;
    Subscription _initialized;
    Subscriptions _listeners;
};

} // namespace game
