#include "platform/painter/spot_pass.h"

#include "platform/gl/switches.h"
#include "platform/painter/sight.h"
#include "platform/painter/targets.h"
#include "platform/physics/physics.h"

#include <algorithm>

namespace platform
{
namespace
{

/// Metres from which on there are none, and over which they fade.
constexpr float Far = 50;
constexpr float Fade = 15;
/// Of things with a body: what is smaller lies flat, what is larger is no vehicle.
constexpr float Smallest = 0.8f;
constexpr float Largest = 9;
/// Half of a person's width.
constexpr float Shoulders = 0.42f;
constexpr float Darkness = 0.5f;

bool IsFigure(const Batch& batch) { return batch.bones > 1; }

/// What stands on the ground as a whole; null for parts of the city.
const Object* ThingOf(const Batch& batch, std::size_t place)
{
    const Object& part = batch.renderers[place]->object();
    if (IsFigure(batch))
        return part.parent();
    const Handle<Body> body = part.FindUp<Body>();
    return body ? &body->object() : nullptr;
}

} // namespace

SpotPass::SpotPass(const std::filesystem::path& shaders, Brush& brush)
    : _brush(brush), _program(shaders, "spot.vert", "spot.frag")
{
}

void SpotPass::Draw(const Rendering& rendering, const Sight& sight, const Targets& targets)
{
    Collect(rendering, sight);
    _corners.clear();
    _indices.clear();
    for (const Spot& spot : _spots)
        AddBox(spot, sight.eye());
    if (_indices.empty())
        return;
    _vertices.Fill(_corners, _indices);
    _program.Use();
    _program.Set("toClip", sight.toClip());
    _program.Set("size", Vector2{float(targets.picture.width()), float(targets.picture.height())});
    _program.Set("eye", sight.eye());
    targets.ApplyDepthTo(_program, sight.camera());
    targets.picture.Use();
    // The far sides of the boxes: the camera may be in one.
    const GlSwitch culling(GL_CULL_FACE);
    glCullFace(GL_FRONT);
    const GlOverlay overlay;
    _brush.Draw(_vertices);
    glCullFace(GL_BACK);
}

void SpotPass::Collect(const Rendering& rendering, const Sight& sight)
{
    _spots.clear();
    for (const Batch& batch : rendering.batches())
    {
        if (!batch.mesh || batch.inFront || batch.shadows != ShadowMode::On)
            continue;
        for (std::size_t i = 0; i < batch.places.size(); ++i)
        {
            const Batch::Place& place = batch.places[i];
            if ((!IsFigure(batch) && (place.radius < Smallest || place.radius > Largest)) ||
                LengthSquared(place.center - sight.eye()) > Far * Far || !sight.Shows(place.layer) ||
                !sight.IsAhead(place.center, place.radius + 1))
                continue;
            if (const Object* const thing = ThingOf(batch, i))
                Add(*thing, batch, i);
        }
    }
}

void SpotPass::Add(const Object& thing, const Batch& batch, std::size_t place)
{
    const Bounds bounds = batch.renderers[place]->bounds();
    auto spot = std::ranges::find(_spots, &thing, &Spot::thing);
    if (spot == _spots.end())
        spot = _spots.insert(spot, {&thing, 0, bounds, {}, {}});
    spot->bounds.Include(bounds);
    const float radius = batch.places[place].radius;
    if (radius <= spot->radius)
        return;
    spot->radius = radius;
    const auto& rows = batch.poses[place * std::size_t(batch.bones)].rows;
    const Vector3 half = batch.mesh->bounds().extents;
    const bool isFigure = IsFigure(batch);
    spot->right = isFigure ? Vector3{Shoulders, 0, 0} : Vector3{rows[0].x, 0, rows[2].x} * half.x;
    spot->ahead = isFigure ? Vector3{0, 0, Shoulders} : Vector3{rows[0].z, 0, rows[2].z} * half.z;
}

void SpotPass::AddBox(const Spot& spot, Vector3 eye)
{
    const float right = LengthSquared(spot.right);
    const float ahead = LengthSquared(spot.ahead);
    // One that stands on its nose.
    if (right < 0.01f || ahead < 0.01f)
        return;
    const Vector3 foot{spot.bounds.center.x, spot.bounds.min().y, spot.bounds.center.z};
    const float strength = Darkness * Clamp01((Far - Distance(foot, eye)) / Fade);
    const auto first = std::uint32_t(_corners.size());
    // Around the ground below.
    for (int corner = 0; corner < 8; ++corner)
    {
        const float x = corner & 1 ? 1.3f : -1.3f;
        const float z = corner & 4 ? 1.3f : -1.3f;
        _corners.push_back({foot + spot.right * x + spot.ahead * z + Vector3{0, corner & 2 ? 0.12f : -0.7f, 0},
                            {foot.x, foot.y, foot.z, strength},
                            {spot.right.x / right, spot.right.z / right, spot.ahead.x / ahead, spot.ahead.z / ahead}});
    }
    for (const std::uint32_t corner :
         {2, 6, 7, 2, 7, 3, 1, 5, 4, 1, 4, 0, 0, 2, 3, 0, 3, 1, 5, 7, 6, 5, 6, 4, 4, 6, 2, 4, 2, 0, 1, 3, 7, 1, 7, 5})
        _indices.push_back(first + corner);
}

} // namespace platform
