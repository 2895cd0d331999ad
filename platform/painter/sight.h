#pragma once

#include "platform/painter/hiding.h"
#include "platform/picture/camera.h"

namespace platform
{

class Forms;

/// What a camera sees: what lies within its picture, near enough and behind no wall.
class Sight
{
public:
    /// From now on that of this camera.
    void Begin(const Camera& camera, const Rendering& rendering, Forms& forms);

    const Camera& camera() const { return *_camera; }
    Vector3 eye() const { return _eye; }
    /// From the eye to whom the camera follows; 0 if it follows nobody.
    Vector3 toSubject() const;
    const Matrix4& toClip() const { return _toClip; }
    const Hiding& hiding() const { return _hiding; }
    /// Without perspective, from above.
    bool isMap() const { return _camera->parallelHeight > 0; }

    bool Shows(int layer) const { return (_camera->layerMask >> layer & 1) != 0; }
    /// Whether things of its layer are shown at that distance.
    bool IsNear(const Batch::Place& place) const;
    /// Whether some of the ball lies within the picture, hidden or not.
    bool IsAhead(Vector3 center, float radius) const;
    bool Sees(Vector3 center, float radius) const { return IsAhead(center, radius) && !_hiding.Hides(center, radius); }
    bool Sees(const Batch::Place& place) const { return IsNear(place) && Sees(place.center, place.radius); }

private:
    const Camera* _camera = nullptr;
    Vector3 _eye;
    Matrix4 _toClip;
    std::array<Plane, 6> _borders;
    Hiding _hiding;
};

} // namespace platform
