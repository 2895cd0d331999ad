#pragma once

#include "vehicles/vehicle.h"

namespace platform
{
class Image;
class Label;
class VirtualCamera;
} // namespace platform

namespace game
{

/// The dashboard on the driving screen.
struct VehicleCarUI
{
    REFLECTED(VehicleCarUI)
    Handle<Image> tachometerNeedle;
    Handle<Label> speedText;
    Handle<Label> gearText;
    Handle<Object> hornButton;
    Handle<Object> sirenButton;
    Handle<Image> exitButton;
    /// For who changes gears by hand.
    Handle<Object> gearButtons;
};

/// Follows whatever the player drives, or looks out of it, and keeps the dashboard.
class VehicleCamera : public Component
{
    REFLECTED(VehicleCamera)
public:
    // Views: the one from outside, then those of the vehicle, the driver's first.
    static constexpr int OutdoorCameraIndex = 0;
    static constexpr int IndoorCameraIndex = 1;

    /// Binds it and shows the view from outside; none lets go.
    void SetVehicle(const Handle<IVehicle>& vehicle);
    void SetCameraSettings(float distance, float height, float angle);
    void ResetCameraSettings();
    void CameraSwitch() { SetCameraView(_view + 1); }
    /// One that the vehicle doesn't have is the one from outside.
    void SetCameraView(int view);

    /// With the new view's number.
    Event<int> OnCameraSwitchEvent;

    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

private:
    void ShowDashboard(const IVehicleTachometer& tachometer);
    void ShowGear(const IVehicleTachometer& tachometer, float speed);
    /// Turns in `smooth` seconds towards the vehicle's own way, or where it flies.
    void Follow(float smooth, float frameTime);
    void LookFrom(const Object& point, float frameTime);

    float _extraCameraFollowSpeed = 5;
    /// Seconds.
    float _smooth = 0.3f;
    float _rotationSpeed = 4;
    /// Seconds after a swipe until the view is back behind the vehicle.
    float _returnRotationDelay = 5;
    VehicleCameraData* _defaultSettings = nullptr;
    /// What stands between camera and vehicle pulls the camera in.
    std::vector<std::string> _lineOfSightMask;
    VehicleCarUI _carUI;

    Handle<IVehicle> _vehicle;
    Handle<Object> _target;
    Handle<VirtualCamera> _camera;
    int _view = OutdoorCameraIndex;
    float _distance = 0;
    float _angle = 0;
    float _height = 0;
    /// Degrees to the side that the player has looked.
    float _yRotation = 0;
    float _lastRotatingTime = 0;
    float _xVelocity = 0;
    float _yVelocity = 0;
    // As they stand on the dashboard; texts are only made when they change.
    int _shownSpeed = -1;
    int _shownGear = -2;
    int _lineOfSight = 0;
    Subscription _switches;
};

} // namespace game
