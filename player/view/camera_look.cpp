#include "player/view/camera_look.h"

#include "core/settings/settings_provider.h"
#include "flow/third_person_handler.h"
#include "platform/game.h"

namespace game
{
namespace
{

/// Metres.
constexpr float HeadBelowTop = 0.1f;
/// Of the remaining way, each second.
constexpr float HeadSmoothing = 25;

} // namespace

void SetCameraReferencePosition::EachFrame()
{
    const Vector3 target = object().position() + Vector3::Up * (_CC->height() * 0.5f - HeadBelowTop);
    const float share = Clamp01(HeadSmoothing * game().clock().frameTime());
    cameraReference->SetPosition(Lerp(cameraReference->position(), target, share));
}

void CameraLook::Init(PlayerController& playerController, InputManager& input, SettingsProvider& settingsProvider,
                      const Handle<Object>& rotationTransform, const ThirdPersonHandler& thirdPersonHandler)
{
    _thirdPersonHandler = &thirdPersonHandler;
    _inputManager = input;
    _settingsProvider = &settingsProvider;
    _playerTransform = playerController.object();
    _cameraRotationPosition = rotationTransform;
    _cameraPositionReference = _playerTransform->Find<SetCameraReferencePosition>()->cameraReference;
    _playerTransform->SetRotation(LookRotation(object().parent()->forward()));
    canRotateCamera = true;
    _initialized = true;
    Sync();
}

void CameraLook::WhenEnabled()
{
    if (_initialized)
        Sync();
}

void CameraLook::Sync()
{
    sensitivity = _settingsProvider->GetSensitivity();
    _xRotation = rot.x = 0;
    object().SetLocalRotation(Quaternion());
    _cameraRotationPosition->SetPose(_cameraPositionReference->position(),
                                     AngleAxis(_playerTransform->eulerAngles().y, Vector3::Up));
}

void CameraLook::Subscribe()
{
    _listeners.Add(_settingsProvider->OnSensitivityChanged, this, &CameraLook::OnSensitivityChanged);
}

void CameraLook::UpdateFrame()
{
    if (!canRotateCamera)
        return;
    // The input counts pixels a frame. A swipe turns as far in few long frames as in many short ones.
    const float seconds = game().clock().frameTime();
    if (!_thirdPersonHandler->IsThirdPersonState())
        sensitivityMultiplier = 1;
    const float perPixel = sensitivity * sensitivityMultiplier * FrameOfSwipes;
    const Vector2 rate = _inputManager->CameraInput * (seconds > 0 ? perPixel / seconds : 0);
    rot.x = Clamp(additionalRot.x + rot.x - seconds * rate.x, -90, 90);
    rot.y = additionalRot.y + rate.y;
    _xRotation = rot.x;
}

void CameraLook::LateUpdateFrame()
{
    if (canRotateCamera)
    {
        object().SetLocalRotation(AngleAxis(_xRotation, Vector3::Right));
        const Quaternion turn = AngleAxis(rot.y * game().clock().frameTime(), Vector3::Up);
        _playerTransform->SetRotation(_playerTransform->rotation() * turn);
        _cameraRotationPosition->SetRotation(_cameraRotationPosition->rotation() * turn);
    }
    _cameraRotationPosition->SetPosition(_cameraPositionReference->position());
}

REFLECT(SetCameraReferencePosition, Component) { FIELDS(SetCameraReferencePosition, cameraReference) }

REFLECT(CameraLook, Component) {}

} // namespace game
