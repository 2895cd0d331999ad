#include "platform/painter/sight.h"

#include "platform/painter/forms.h"

#include <algorithm>

namespace platform
{

void Sight::Begin(const Camera& camera, const Rendering& rendering, Forms& forms)
{
    _camera = &camera;
    _eye = camera.object().position();
    _toClip = camera.projection() * camera.toView();
    _borders = camera.FrustumPlanes();
    _hiding.Begin(camera);
    if (isMap())
        return;
    for (const Batch& batch : rendering.batches())
    {
        // A dented mesh is gone with the last that showed it.
        if (batch.places.empty() || !batch.mesh || !batch.material || batch.shadows == ShadowMode::Only)
            continue;
        const std::vector<Block>& blocks = forms.BlocksOf(*batch.mesh);
        if (blocks.empty())
            continue;
        for (std::size_t i = 0; i < batch.places.size(); ++i)
        {
            const Batch::Place& place = batch.places[i];
            if (!Shows(place.layer) || !IsNear(place) || !IsAhead(place.center, place.radius))
                continue;
            for (const Block& block : blocks)
                _hiding.Add(block, batch.poses[i * std::size_t(batch.bones)]);
        }
    }
}

Vector3 Sight::toSubject() const
{
    const Object* const subject = _camera->subject.get();
    return subject ? subject->position() - _eye : Vector3::Zero;
}

bool Sight::IsNear(const Batch::Place& place) const
{
    const float limit = _camera->cullDistances[std::size_t(place.layer)];
    const float reach = limit + place.radius;
    return limit <= 0 || LengthSquared(place.center - _eye) < reach * reach;
}

bool Sight::IsAhead(Vector3 center, float radius) const
{
    return std::ranges::all_of(_borders, [&](const Plane& border) { return border.DistanceTo(center) > -radius; });
}

} // namespace platform
