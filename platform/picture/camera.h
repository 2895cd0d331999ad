#pragma once

#include "platform/base/events.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <array>
#include <optional>

namespace platform
{

class Sky;

/// What a camera sees, for images of the interface. Drawn only while one of them shows it.
class CameraTexture : public Asset
{
    REFLECTED(CameraTexture)
public:
    /// Pixels.
    int width = 512;
    int height = 512;
    OwnLife life;
};

/// Looks along its object's forward direction. Points on the screen count pixels from the lower left.
class Camera : public Component
{
    REFLECTED(Camera)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    /// Vertical, in degrees.
    float fieldOfView = 60;
    /// Half of the height that it shows, in metres, when things are to be equally large at every distance, as on a
    /// map. 0 for the usual view.
    float parallelHeight = 0;
    float nearPlane = 0.1f;
    float farPlane = 2000;
    /// Bits of the layers that it shows.
    int layerMask = -1;
    /// Metres from the camera beyond which things of each layer are left out; 0 for no limit but the far plane.
    std::array<float, 32> cullDistances{};
    /// Beside what the settings of the picture allow.
    bool shadows = true;
    bool postProcessing = true;
    /// In place of the scene's, for a stage: sun, clouds and sea are far from it, and it has the light of its lamps and of
    /// this sky, which may be switched off itself.
    Handle<Sky> sky;
    /// Takes the place of the screen. Points then count its pixels, and it decides on the aspect.
    CameraTexture* texture = nullptr;
    /// The highest is the one that the screen shows.
    int priority = 0;
    /// Leaves and cloth between the camera and this do not hide it. None for a view in which all is as it is.
    Handle<Object> subject;

    /// Width over height: the screen's, unless it was set.
    float aspect() const;
    void SetAspect(float aspect) { _aspect = aspect; }

    struct Line
    {
        Vector3 origin;
        Vector3 direction;
    };
    /// (0.5, 0.5) is the middle.
    Line ViewportRay(Vector2 point) const;
    /// x and y in pixels; z is the distance ahead, negative behind the camera.
    Vector3 WorldToScreen(Vector3 point) const;
    Matrix4 toView() const;
    Matrix4 projection() const;
    /// Left, right, bottom, top, near, far; the normals look inwards.
    std::array<Plane, 6> FrustumPlanes() const;
    /// Half of the width and height that it sees so many metres ahead.
    Vector2 SpreadAt(float ahead) const;

private:
    std::optional<float> _aspect;
};

/// A point of view that a CameraBrain may take: the highest priority shows, on a tie the one switched on last.
class VirtualCamera : public Component
{
    REFLECTED(VirtualCamera)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    int priority = 10;
    float fieldOfView = 60;
    /// With one, the object's local position is the offset from it along the world's axes.
    Handle<Object> follow;
    Handle<Object> lookAt;
    /// Of the camera, while it has this view.
    Handle<Object> subject;
    /// Names of layers behind which it never stands: it comes nearer to what it looks at, at its height.
    std::vector<std::string> solidLayers;

    /// Where it looks from now; without damping.
    void ForcePose(Vector3 position, Quaternion rotation);
    Vector3 viewPosition() const;
    Quaternion viewRotation(Vector3 from) const;

private:
    Vector3 BeforeWalls(Vector3 place) const;

    int _solidMask = 0;
};

/// Circles its follow target at a distance.
class OrbitCamera : public VirtualCamera
{
    REFLECTED(OrbitCamera)
public:
    float distance = 4;
    /// Degrees a second at full input; the input carries the frame's time already.
    float pitchSpeed = 1;
    float lowestPitch = -30;
    float highestPitch = 70;
    /// Degrees.
    float yaw = 0;
    float pitch = 15;

    /// Positive input looks up.
    void TurnBy(float input);
    void Place();
};

/// Moves its own object to the live virtual camera; the real camera is a child of it.
class CameraBrain : public Component
{
    REFLECTED(CameraBrain)
public:
    static constexpr int Order = 2000;

    /// Moves only when it is told to; otherwise after everything else in each frame.
    bool isManual = true;

    /// Once in a frame, after everything has moved.
    void ManualUpdate();
    /// Also before the first update.
    Handle<VirtualCamera> live() const;
    bool Shows(const VirtualCamera& camera) const { return live().get() == &camera; }
    void AfterFrame() override
    {
        if (!isManual)
            ManualUpdate();
    }
    /// While a shot plays, its camera shows whatever the priorities are.
    void SetShot(const Handle<VirtualCamera>& camera) { _shot = camera; }
    Handle<VirtualCamera> shot() const { return _shot; }

private:
    Handle<VirtualCamera> _shot;
};

/// The render size, which the game may set; the window only scales it.
class Screen
{
public:
    int width() const { return _width; }
    int height() const { return _height; }
    bool fullScreen() const { return _fullScreen; }
    void SetSize(int width, int height, bool fullScreen);
    float aspect() const { return _height > 0 ? float(_width) / float(_height) : 1; }
    /// Pixels that no notch or round corner of the display hides; all of them unless set.
    Rect safeArea() const { return _safeArea.value_or(Rect{0, 0, float(_width), float(_height)}); }
    void SetSafeArea(std::optional<Rect> area) { _safeArea = area; }

    Event<> OnSizeChanged;

    // Those that are on, in the order in which they were switched on.
    const std::vector<Camera*>& cameras() const { return _cameras; }
    const std::vector<VirtualCamera*>& virtualCameras() const { return _virtualCameras; }
    /// The one that the screen shows; null while all are off.
    const Camera* mainCamera() const;

private:
    friend Camera;
    friend VirtualCamera;
    std::vector<Camera*> _cameras;
    std::vector<VirtualCamera*> _virtualCameras;
    int _width = 1280;
    int _height = 720;
    std::optional<Rect> _safeArea;
    bool _fullScreen = false;
};

} // namespace platform
