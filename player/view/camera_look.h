#pragma once

#include "player/movement/player_controller.h"

namespace game
{

class SettingsProvider;
class ThirdPersonHandler;

/// Keeps an anchor for the head just below the top of the player's capsule.
class SetCameraReferencePosition : public Component
{
    REFLECTED(SetCameraReferencePosition)
public:
    /// After the player has moved.
    static constexpr int Order = OrderOfState;

    Handle<Object> cameraReference;
    void WhenStarted() override { _CC = object().Find<CharacterController>(); }
    void EachFrame() override;

private:
    Handle<CharacterController> _CC;
};

/// Turns the view and the player by the camera input. Stands on the pivot that nods; the rig's root above it turns and
/// follows the head.
class CameraLook : public Component
{
    REFLECTED(CameraLook)
public:
    /// Seconds of a frame in which one pixel turns by the sensitivity a second.
    static constexpr float FrameOfSwipes = 1.0f / 60;

    void Init(PlayerController& playerController, InputManager& input, SettingsProvider& settingsProvider,
              const Handle<Object>& rotationTransform, const ThirdPersonHandler& thirdPersonHandler);
    /// The view where the player looks, level.
    void Sync();
    void Subscribe();
    void Unsubscribe() { _listeners.Clear(); }
    void WhenEnabled() override;

    // The root of the scene calls both, the second after everything has moved.
    void UpdateFrame();
    void LateUpdateFrame();

    void OnSensitivityChanged(float value) { sensitivity = value; }

    float sensitivity = 10;
    /// Counts in the third-person view only.
    float sensitivityMultiplier = 0.7f;
    /// x: degrees, down positive; y: this frame's turn in degrees a second.
    Vector2 rot;
    /// Added by whoever helps to aim.
    Vector2 additionalRot;
    bool canRotateCamera = true;

private:
    Handle<InputManager> _inputManager;
    Handle<Object> _playerTransform;
    float _xRotation = 0;
    SettingsProvider* _settingsProvider = nullptr;
    const ThirdPersonHandler* _thirdPersonHandler = nullptr;
    Handle<Object> _cameraPositionReference;
    Handle<Object> _cameraRotationPosition;
    bool _initialized = false;
    Subscriptions _listeners;
};

} // namespace game
