#include "platform/picture/camera.h"

#include "platform/game.h"

#include <algorithm>

namespace platform
{

// ---- Screen

void Screen::SetSize(int width, int height, bool fullScreen)
{
    if (width == _width && height == _height && fullScreen == _fullScreen)
        return;
    _width = width;
    _height = height;
    _fullScreen = fullScreen;
    OnSizeChanged.Raise();
}

const Camera* Screen::mainCamera() const
{
    const auto best = std::ranges::max_element(_cameras, {}, &Camera::priority);
    return best == _cameras.end() ? nullptr : *best;
}

// ---- Camera

void Camera::WhenEnabled() { game().screen()._cameras.push_back(this); }

void Camera::WhenDisabled() { std::erase(game().screen()._cameras, this); }

float Camera::aspect() const { return _aspect ? *_aspect : game().screen().aspect(); }

Camera::Line Camera::ViewportRay(Vector2 point) const
{
    const float height = std::tan(fieldOfView * DegreesToRadians / 2);
    const Vector3 local{(point.x * 2 - 1) * height * aspect(), (point.y * 2 - 1) * height, 1};
    return {object().position(), Normalized(object().rotation() * local)};
}

Vector3 Camera::WorldToScreen(Vector3 point) const
{
    const Vector3 local = Inverse(object().rotation()) * (point - object().position());
    const float height = std::tan(fieldOfView * DegreesToRadians / 2);
    const float depth = local.z != 0 ? local.z : 1e-5f;
    const Screen& screen = game().screen();
    return {(local.x / (depth * height * aspect()) + 1) / 2 * float(screen.width()),
            (local.y / (depth * height) + 1) / 2 * float(screen.height()), local.z};
}

Matrix4 Camera::toView() const
{
    return InverseAffine(Matrix4::Trs(object().position(), object().rotation(), Vector3::One));
}

Matrix4 Camera::projection() const { return Matrix4::Perspective(fieldOfView, aspect(), nearPlane, farPlane); }

std::array<Plane, 6> Camera::FrustumPlanes() const
{
    const Vector3 position = object().position();
    const Quaternion rotation = object().rotation();
    const float height = std::tan(fieldOfView * DegreesToRadians / 2);
    const float width = height * aspect();
    const auto through = [&](Vector3 local, Vector3 point) {
        const Vector3 normal = rotation * Normalized(local);
        return Plane{normal, -Dot(normal, point)};
    };
    const Vector3 forward = rotation * Vector3::Forward;
    return {through({1, 0, width}, position),
            through({-1, 0, width}, position),
            through({0, 1, height}, position),
            through({0, -1, height}, position),
            through({0, 0, 1}, position + forward * nearPlane),
            through({0, 0, -1}, position + forward * farPlane)};
}

// ---- Virtual cameras

void VirtualCamera::WhenEnabled() { game().screen()._virtualCameras.push_back(this); }

void VirtualCamera::WhenDisabled() { std::erase(game().screen()._virtualCameras, this); }

void VirtualCamera::ForcePose(Vector3 position, Quaternion rotation)
{
    if (const Object* const target = follow.get())
        object().SetLocalPosition(position - target->position());
    else
        object().SetPosition(position);
    object().SetRotation(rotation);
}

Vector3 VirtualCamera::viewPosition() const
{
    const Object* const target = follow.get();
    return target ? target->position() + object().localPosition() : object().position();
}

Quaternion VirtualCamera::viewRotation() const
{
    const Object* const target = lookAt.get();
    return target ? LookRotation(target->position() - viewPosition()) : object().rotation();
}

void OrbitCamera::TurnBy(float input) { pitch = Clamp(pitch - input * pitchSpeed, lowestPitch, highestPitch); }

void OrbitCamera::Place()
{
    const Quaternion rotation = FromEuler({pitch, yaw, 0});
    object().SetLocalPosition(rotation * Vector3{0, 0, -distance});
    object().SetRotation(rotation);
}

Handle<VirtualCamera> CameraBrain::live() const
{
    if (_shot && _shot->activeAndEnabled())
        return _shot;
    VirtualCamera* best = nullptr;
    for (VirtualCamera* const camera : game().screen().virtualCameras())
    {
        if (!best || camera->priority >= best->priority)
            best = camera;
    }
    return best;
}

void CameraBrain::ManualUpdate()
{
    const Handle<VirtualCamera> shown = live();
    if (!shown)
        return;
    if (OrbitCamera* const orbit = dynamic_cast<OrbitCamera*>(shown.get()))
        orbit->Place();
    object().SetPose(shown->viewPosition(), shown->viewRotation());
    if (const Handle<Camera> camera = object().FindDown<Camera>())
        camera->fieldOfView = shown->fieldOfView;
}

REFLECT(Camera, Component) { FIELDS(Camera, fieldOfView, nearPlane, farPlane, layerMask, priority) }

REFLECT(VirtualCamera, Component)
{
    FIELDS(VirtualCamera, priority, fieldOfView)
    type.Field("follow", &VirtualCamera::follow).Optional();
    type.Field("lookAt", &VirtualCamera::lookAt).Optional();
}

REFLECT(OrbitCamera, VirtualCamera) { FIELDS(OrbitCamera, distance, pitchSpeed, lowestPitch, highestPitch, yaw, pitch) }

REFLECT(CameraBrain, Component) { FIELDS(CameraBrain, isManual) }

} // namespace platform
