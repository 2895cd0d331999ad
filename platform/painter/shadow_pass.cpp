#include "platform/painter/shadow_pass.h"

#include "platform/gl/switches.h"
#include "platform/painter/lighting.h"
#include "platform/painter/shader_constants.h"

#include <algorithm>
#include <cmath>

namespace platform
{
namespace
{

/// Metres around the point ahead of the camera that each map covers.
constexpr float Reach[] = {28, 170};
/// Rows of a screen for which the maps of each quality are made.
constexpr int FineHeight = 1080;
/// Of the sun's depth range: things this high above still throw their shadow into the picture.
constexpr float Height = 250;
/// Metres: the shadows of what is smaller nobody sees on the wide map.
constexpr float Small = 0.8f;

} // namespace

ShadowPass::ShadowPass(const std::filesystem::path& shaders, Forms& forms, Brush& brush)
    : _program(shaders, "world.vert", "shadow.frag", Unlit), _groups{{forms, brush, true}, {forms, brush, true}}
{
}

void ShadowPass::Draw(const Rendering& rendering, const Sight& sight, const Lighting& lighting, float lowest,
                      int screenHeight)
{
    if (lighting.shadows == LightShadows::None)
        return;
    // Its pixels need not be finer than those of the picture.
    const int best = 1024 * (std::clamp(rendering.settings.quality, 0, 2) + 1);
    const int size = std::clamp(best * screenHeight / FineHeight, 1024, best);
    _map.Resize(size * 2, size, GL_DEPTH_COMPONENT24, 1);
    _map.Use();
    glClear(GL_DEPTH_BUFFER_BIT);
    const GlSwitch depthTest(GL_DEPTH_TEST);
    const GlSwitch culling(GL_CULL_FACE);
    const GlSwitch offset(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2);
    const Vector3 sunbeam = lighting.sun->object().forward();
    for (int i = 0; i < 2; ++i)
    {
        const float reach = Reach[i];
        const Matrix4& toClip = _toClip[i] =
            ToClip(*lighting.sun, sight.eye() + sight.camera().object().forward() * reach * 0.8f, reach);
        Groups& groups = _groups[i];
        groups.Collect(rendering, sight, [&](const Batch::Place& place) {
            const Vector3 at = TransformPoint(toClip, place.center);
            const float edge = 1 + place.radius / reach;
            if (std::abs(at.x) >= edge || std::abs(at.y) >= edge || (i == 1 && place.radius <= Small) ||
                !sight.IsNear(place))
                return Groups::Unseen;
            // A ball around it and its shadow on the lowest ground.
            const float way = std::max(place.center.y - lowest, 0.0f) / -sunbeam.y / 2;
            const Batch::Place both{place.center + sunbeam * way, place.radius + way, place.layer};
            return sight.Sees(both) ? reach * 2 / float(size) : Groups::Unseen;
        });
        glViewport(i * size, 0, size, size);
        _program.Use();
        _program.Set("toClip", toClip);
        groups.ApplyTo(_program);
        for (const Group& group : groups)
            groups.Draw(group, _program);
    }
}

Matrix4 ShadowPass::ToClip(const Light& sun, Vector3 middle, float reach) const
{
    const Quaternion rotation = sun.object().rotation();
    // Whole steps of a pixel, or the shadows' edges would crawl while the camera moves.
    const float step = reach * 2 / float(_map.height());
    Vector3 local = Inverse(rotation) * middle;
    local.x = std::floor(local.x / step) * step;
    local.y = std::floor(local.y / step) * step;
    const Vector3 eye = rotation * (local - Vector3::Forward * Height);
    return Matrix4::Orthographic(reach, reach, 0, Height * 2) *
           InverseAffine(Matrix4::Trs(eye, rotation, Vector3::One));
}

void ShadowPass::ApplyTo(const GlProgram& program) const
{
    program.Set("toShadow0", _toClip[0]);
    program.Set("toShadow1", _toClip[1]);
    program.SetTexture("shadowMap", TextureNumbers::Own, _map.texture());
}

} // namespace platform
