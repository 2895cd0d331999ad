#pragma once

#include "core/names.h"
#include "platform/picture/camera.h"

namespace game
{

class InputManager;
class PlayerWalkingCamera;
class SettingsProvider;

/// Lets the camera behind the player look where his own eyes do, and keeps it out of walls and on his side of the waves.
/// It turns around a point over his eyes, which hangs below the object that marks them.
class ThirdPersonCameraController : public Component
{
    REFLECTED(ThirdPersonCameraController)
public:
    Handle<OrbitCamera> thirdPersonCamera;
    Handle<PlayerWalkingCamera> playerWalkingCamera;
    float sensitivity = 11;
    float sensitivityMultiplier = 0.7f;
    /// Names of layers that the camera stays before.
    std::vector<std::string> solidLayers;
    /// Of those that it looks along under, or they would hide him.
    std::vector<std::string> awningLayers;

    void Init(InputManager& inputManager, SettingsProvider& settingsProvider);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void OnSensitivityChanged(float value);
    void WhenEnabled() override;
    void EachFrame() override;

    /// Before the other view takes over: eyes and camera both look at what is in the middle now.
    void KeepMiddle();

    /// Metres.
    float distanceToPlayer() const { return thirdPersonCamera->distance; }

private:
    /// Where nothing stands behind him.
    static constexpr float FullDistance = 3.6f;

    void PlaceMiddle();
    void LookUnderAwnings();
    /// Metres from the middle that it may go back.
    float RoomBehind() const;
    Vector3 back() const;

    Handle<InputManager> _inputManager;
    SettingsProvider* _settingsProvider = nullptr;
    int _solidMask = 0;
    int _awningMask = 0;
    /// Degrees by which an awning lowers the view.
    float _lowered = 0;
    /// Seconds for which his eyes have been under the waves.
    float _timeUnder = 0;
    Subscriptions _listeners;
};

/// Puts the camera behind the player before his own eyes, and back.
class ThirdPersonCameraSwitcher : public Component
{
    REFLECTED(ThirdPersonCameraSwitcher)
public:
    Handle<VirtualCamera> thirdPersonCamera;
    int priorityBoostValue = 5;
    /// That of the eyes lies between the two that follow from it.
    int defaultPriorityValue = 9;

    void WhenCreated() override { thirdPersonCamera->priority = defaultPriorityValue; }
    void EnableView() { thirdPersonCamera->priority = defaultPriorityValue + priorityBoostValue; }
    void DisableView() { thirdPersonCamera->priority = defaultPriorityValue - priorityBoostValue; }
};

} // namespace game
