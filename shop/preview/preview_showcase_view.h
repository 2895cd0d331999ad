#pragma once

#include "core/names.h"
#include "platform/picture/camera.h"

namespace game
{

class RigUniversal;

/// A small stage with a camera that circles what stands on it. A swipe gives it a push.
class PreviewShowcaseView : public Component
{
    REFLECTED(PreviewShowcaseView)
public:
    Handle<Camera> overlayCamera;
    /// Models hang below it. The camera starts on the side to which it looks.
    Handle<Object> modelHolder;
    /// How a figure stands.
    Handle<RigUniversal> characterRig;
    /// Distance of the camera, in halves of the model's diagonal.
    float marginPercent = 2;
    /// In which the camera begins. Degrees.
    Vector3 angles{20, 0, 0};

    // The camera's speed follows a push, which itself dies away. Both in degrees for a sixtieth of a second.

    float rotationSmoothTime = 0.8f;
    float deltaSmoothTime = 0.4f;
    float rotationSensitivity = 2;
    float rotationMaxSpeed = 5;
    float deltaMaxSpeed = 3;
    float maxVerticalAngle = 50;
    float minVerticalAngle = -40;

    /// Degrees.
    Vector3 Angles() const { return _extraAngles; }
    void SetDeltaRotation(Vector2 deltaRotation) { _deltaRotation = deltaRotation * rotationSensitivity; }
    /// Each frame, after the camera's angles have changed.
    Event<> OnUpdateEvent;

    void WhenCreated() override { _extraAngles = angles; }
    void EachFrame() override;

private:
    Vector3 _extraAngles;
    Vector2 _deltaRotation;
    Vector2 _currentRotation;
    Vector2 _rotationVelocity;
    Vector2 _deltaVelocity;
};

/// Shows the stage on the image of its object, pixel for pixel.
class PreviewPicture : public Component
{
    REFLECTED(PreviewPicture)
public:
    /// That of the stage's camera.
    CameraTexture* picture = nullptr;

    void WhenEnabled() override;
    void AfterFrame() override;
};

} // namespace game
