/*
 * Moves the camera with the vehicle and keeps the dashboard up to date. SetVehicle begins a drive:
 * it chooses view and settings and puts the camera in place at once. From then on EachFrame either
 * lets Follow ease it round behind the vehicle or lets LookFrom fix it to one of the vehicle's own
 * points. Follow settles the angles first, then the point to turn around, the distance to walls
 * and last the water, each step building on those before. The swiped heading and the damping
 * velocities outlive a frame, so a new drive resets them.
 */
#include "vehicles/camera/vehicle_camera.h"

#include "core/helpers/palette.h"
#include "platform/game.h"
#include "platform/interface/ui.h"
#include "platform/picture/camera.h"
#include "platform/picture/light.h"
#include "platform/picture/render.h"
#include "platform/scene/layers.h"
#include "vehicles/controls/vehicle_input_system.h"

#include <algorithm>
#include <cmath>

namespace game
{

namespace
{

constexpr float CameraMinFov = 60;
constexpr float CameraMaxFov = 90;
/// Kilometres an hour for one degree more.
constexpr float CameraFovPerSpeed = 10;
constexpr const char* GearReverse = "R";
constexpr const char* GearNeutral = "N";
constexpr Color ReverseColor{1, 0, 0, 1};
constexpr Color ForwardColor{0, 1, 0, 1};
constexpr Color NeutralColor{1, 1, 1, 1};
/// Up to this speed one may get out without a thought.
constexpr float SpeedEdgeToAskExit = 20;
constexpr float RpmPerNeedleDegree = 20;
constexpr float LowestNeedle = -175;
/// What the camera turns around stays so far below ceilings (m): behind it the view rises.
constexpr float Headroom = 0.5f;
/// So far it stays off walls (m), from which window frames and shutters stand out: behind them it would see nothing.
constexpr float WallGap = 0.4f;
/// Height of a wall's normal at most; ceilings and ramps are no walls.
constexpr float Upright = 0.1f;

/// How far a camera goes down to a vehicle that has sunk: the waves would hide it. Metres.
float Dive(Game& game, float height, float vehicle)
{
    constexpr float RoofHeight = 0.9f;
    constexpr float Depth = 0.5f;
    const Sky* const sky = game.rendering().sky();
    if (!sky)
        return 0;
    // From 0 with the sea 0.9 m above the vehicle to 1 at 1.4 m. With the sea at 10 and the
    // vehicle at 8.85 it is 0.5: a camera at 13 goes down by half of 3.5 m, to 11.25. Fully sunk,
    // it ends 0.5 m under the surface.
    const float sunk = Clamp01((sky->seaLevel - vehicle - RoofHeight) / Depth);
    return sunk * std::max(height - sky->seaLevel + Depth, 0.0f);
}

} // namespace

void VehicleCamera::WhenEnabled()
{
    _camera = object().Find<VirtualCamera>();
    _lineOfSight = game().layers().Mask(_lineOfSightMask);
    _switches = VehicleInputSystem::OnSwitchCamera.Subscribe([this] { CameraSwitch(); });
}

void VehicleCamera::WhenDisabled()
{
    // Takes the player's swipe out of the heading again, so that the object is left without it.
    Vector3 angles = object().eulerAngles();
    angles.y -= _yRotation;
    object().SetEulerAngles(angles);
    _switches = {};
}

void VehicleCamera::SetVehicle(const Handle<IVehicle>& vehicle)
{
    _vehicle = vehicle;
    _target = vehicle ? vehicle->GetTransform() : nullptr;
    _lastRotatingTime = game().clock().time();
    // Needs the new _vehicle already, whose views it counts. Without a vehicle it still tells the
    // listeners that the view is outdoors.
    SetCameraView(OutdoorCameraIndex);
    if (!vehicle)
        return;
    SetActive(_carUI.hornButton, !vehicle->HasSiren());
    SetActive(_carUI.sirenButton, vehicle->HasSiren());
    const Handle<IVehicleTachometer> tachometer = vehicle->GetTachometer();
    SetActive(_carUI.gearButtons, tachometer && !tachometer->IsAutomaticGear());
    if (const VehicleCameraData* const settings = vehicle->GetCameraSettings())
        SetCameraSettings(settings->distance, settings->height, settings->angle);
    else
        ResetCameraSettings();
    // At once, from wherever the last drive ended.
    _xVelocity = _yVelocity = 0;
    // No smoothing and a whole second as frame time let the damped angles arrive in this one call.
    // The distance, height and angle must be set before.
    Follow(0, 1);
}

void VehicleCamera::SetCameraSettings(float distance, float height, float angle)
{
    _distance = distance;
    _height = height;
    _angle = angle;
    _yRotation = 0;
}

void VehicleCamera::ResetCameraSettings()
{
    // The defaults are read unchecked, so they must be set wherever a vehicle may come without
    // settings of its own.
    SetCameraSettings(_defaultSettings->distance, _defaultSettings->height, _defaultSettings->angle);
}

void VehicleCamera::SetCameraView(int view)
{
    const int extraViews = _vehicle ? int(_vehicle->GetCameraViewsPositions().size()) : 0;
    // Extra views count from 1. With two of them, 1 and 2 are valid and 3 leads back outdoors;
    // this check is what keeps the index in EachFrame within the list.
    _view = view > extraViews ? OutdoorCameraIndex : view;
    OnCameraSwitchEvent.Raise(_view);
}

void VehicleCamera::EachFrame()
{
    const float frameTime = game().clock().frameTime();
    // While the clock stands still, camera and dashboard stay as they are.
    if (!_vehicle || !_target || frameTime <= 0)
        return;
    if (const Handle<IVehicleTachometer> tachometer = _vehicle->GetTachometer())
        ShowDashboard(*tachometer);
    const Handle<Object> point =
        _view == OutdoorCameraIndex ? nullptr : _vehicle->GetCameraViewsPositions()[std::size_t(_view - 1)];
    if (_camera)
    {
        // 60 degrees at a standstill, 75 at 150 km/h, and 90 from 300 km/h on.
        _camera->fieldOfView =
            Clamp(_vehicle->GetSpeed() / CameraFovPerSpeed + CameraMinFov, CameraMinFov, CameraMaxFov);
        _camera->subject = point ? nullptr : _target;
    }
    if (point)
        LookFrom(*point, frameTime);
    else
        Follow(_smooth, frameTime);
}

void VehicleCamera::LookFrom(const Object& point, float frameTime)
{
    // The position is taken over at once, or the camera would lag behind the moving vehicle; only
    // the turn is eased. At a follow speed of 5 and a frame of 0.02 s it makes up a tenth of the
    // remaining angle.
    object().SetPose(point.position(),
                     Slerp(object().rotation(), point.rotation(), frameTime * _extraCameraFollowSpeed));
}

void VehicleCamera::Follow(float smooth, float frameTime)
{
    const float now = game().clock().time();
    const Vector3 angles = object().eulerAngles();
    Vector3 aim = _target->eulerAngles();
    if (_vehicle->GetVehicleType() == VehicleType::Car)
    {
        const float swipe = VehicleInputSystem::CameraDeltaY * _rotationSpeed;
        if (std::abs(swipe) > 0.001f)
        {
            _yRotation -= swipe;
            _lastRotatingTime = now;
        }
        else if (now - _lastRotatingTime >= _returnRotationDelay)
            _yRotation = 0;

        if (!_vehicle->IsGrounded())
        {
            // Somersaults would make the player dizzy: in the air the camera looks where the vehicle flies.
            const Handle<Body> body = _vehicle->GetRigidBody();
            // Only the course over the ground counts. Without one there is no direction to look
            // in, and the vehicle's own forward direction has to do.
            Vector3 way = body ? body->velocity() : Vector3();
            way.y = 0;
            if (way == Vector3())
                way = {_target->forward().x, 0, _target->forward().z};
            aim = ToEuler(LookRotation(way));
        }
        // On the ground the view tilts with the car. In the air the flat course has no pitch,
        // which leaves just _angle.
        aim.x = SmoothDampAngle(angles.x, aim.x + _angle, _xVelocity, smooth, frameTime);
    }
    else
        aim.x = _angle;
    // When the delay after a swipe is over, _yRotation drops to 0 in one go; this damping makes
    // the way back smooth.
    aim.y = SmoothDampAngle(angles.y, aim.y + _yRotation, _yVelocity, smooth, frameTime);
    // The camera never rolls with the vehicle, so the horizon stays level.
    aim.z = 0;

    const Quaternion rotation = FromEuler(aim);
    const Vector3 forward = rotation * Vector3::Forward;
    // Under a ceiling it stays under it too, else that would hide him.
    const RayHit ceiling = game().physics().Ray(_target->position(), Vector3::Up, _height + Headroom, _lineOfSight);
    // With a _height of 2 and a ceiling 1.8 m up, the centre lies 1.3 m above the target. Under a
    // very low ceiling it is the target's own position, never below.
    const Vector3 center =
        _target->position() + Vector3::Up * (ceiling ? std::max(ceiling.distance - Headroom, 0.0f) : _height);
    // Looks farther back than the camera goes, so that a wall is noticed before it matters.
    const float reach = _distance + 3 * WallGap;
    const RayHit wall = game().physics().Ray(center, -forward, reach, _lineOfSight);
    // At a _distance of 6, a wall at 5 m puts the camera at 4.6, and one at 7 m leaves it at 6.
    const float away = wall ? Clamp(wall.distance - WallGap, 0, _distance) : _distance;
    Vector3 place = center - forward * away;
    if (wall && std::abs(wall.normal.y) < Upright)
    {
        // Looking along the wall it is still too near, and goes off sideways: little by little, or it would jump.
        const float gap = std::max(wall.distance - away, WallGap) * Dot(wall.normal, forward);
        // The gap is measured square to the wall: 0.4 m along the view at a cosine of 0.25 is only
        // 0.1, so the camera moves 0.3 m off. The upper limit is 0 for a wall at the very end of
        // the ray and grows as the wall comes nearer, which prevents the jump.
        place += wall.normal * Clamp(WallGap - gap, 0, reach - wall.distance);
    }
    // Comes last because it is reckoned from the height that the steps above have settled on.
    place.y -= Dive(game(), place.y, _target->position().y);
    object().SetPose(place, rotation);
}

// ---- The dashboard

void VehicleCamera::ShowDashboard(const IVehicleTachometer& tachometer)
{
    const float speed = _vehicle->GetSpeed();
    if (_carUI.tachometerNeedle)
    {
        // The needle stands at -175 at 0 rpm, at 0 at 3500 rpm, and stops at 90 from 5300 rpm on.
        const float needle = Clamp(tachometer.GetMotorRpm() / RpmPerNeedleDegree + LowestNeedle, -180, 90);
        _carUI.tachometerNeedle->object().SetLocalEulerAngles({0, 0, -needle});
    }
    if (_carUI.exitButton)
        _carUI.exitButton->SetColor(speed <= SpeedEdgeToAskExit ? Palette::ActiveButtonColor
                                                                : Palette::RegularButtonColor);
    // The exchange stores the new whole number and returns the old one, so the text is rebuilt
    // only when the number changes.
    if (_carUI.speedText && std::exchange(_shownSpeed, ToInt(speed)) != ToInt(speed))
        _carUI.speedText->SetText(std::to_string(_shownSpeed));
    if (_carUI.gearText)
        ShowGear(tachometer, speed);
}

void VehicleCamera::ShowGear(const IVehicleTachometer& tachometer, float speed)
{
    constexpr int Neutral = -1;
    constexpr int Reverse = 0;
    // An automatic gearbox counts as neutral up to a speed of 1, whatever gear it reports; a
    // manual one is asked.
    const bool isNeutral = tachometer.IsAutomaticGear() ? speed <= 1 : tachometer.IsNeutralGear();
    const int gear = isNeutral ? Neutral : tachometer.GetCurrentGear();
    // Text and colour depend on the gear alone, so nothing needs to be done until it changes.
    if (std::exchange(_shownGear, gear) == gear)
        return;
    _carUI.gearText->SetText(gear == Neutral ? GearNeutral : gear == Reverse ? GearReverse : std::to_string(gear));
    _carUI.gearText->SetColor(gear == Neutral ? NeutralColor : gear == Reverse ? ReverseColor : ForwardColor);
}

REFLECT_FIELDS(VehicleCarUI, tachometerNeedle, speedText, gearText, hornButton, sirenButton, exitButton, gearButtons)

REFLECT(VehicleCamera, Component)
{
    // Settings only: what a drive works out for itself, such as _yRotation or _shownGear, is not
    // registered.
    type.Field("extraCameraFollowSpeed", &VehicleCamera::_extraCameraFollowSpeed);
    type.Field("smooth", &VehicleCamera::_smooth);
    type.Field("rotationSpeed", &VehicleCamera::_rotationSpeed);
    type.Field("returnRotationDelay", &VehicleCamera::_returnRotationDelay);
    type.Field("defaultSettings", &VehicleCamera::_defaultSettings);
    type.Field("lineOfSightMask", &VehicleCamera::_lineOfSightMask);
    type.Field("carUI", &VehicleCamera::_carUI);
}

} // namespace game
