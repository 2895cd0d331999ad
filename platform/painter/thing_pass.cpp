#include "platform/painter/thing_pass.h"

#include "platform/gl/switches.h"
#include "platform/painter/lamps.h"
#include "platform/painter/lighting.h"
#include "platform/painter/limit.h"
#include "platform/painter/shadow_pass.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <tuple>

namespace platform
{
namespace
{

/// Of the gloss of materials; below it nobody sees what they mirror.
constexpr float Chalky = 0.15f;

void SetMaterial(const GlProgram& program, const Material& material, float time)
{
    program.Set("paint", material.color);
    program.Set("detail", material.detail);
    program.Set("scale", std::max(material.scale, 0.01f));
    program.Set("gloss", material.gloss);
    const float ownTime = material.GetFloat(Material::UnscaledTime);
    program.Set("time", ownTime != 0 ? ownTime : time);
}

/// Whether the camera looks through the eyes of whose hand it is.
bool IsWithinReach(Vector3 place, Vector3 eye)
{
    constexpr float Reach = 1.5f;
    return LengthSquared(place - eye) < Reach * Reach;
}

} // namespace

ThingPass::ThingPass(const std::filesystem::path& shaders, Forms& forms, Brush& brush)
    : _programs(shaders), _groups(forms, brush, false)
{
}

void ThingPass::Collect(const Rendering& rendering, const Sight& sight, int height, int samples)
{
    // Metres across one metre ahead. Smoothed edges show things of half the size.
    const float pixel = sight.camera().SpreadAt(1).y * 2 / float(height) / std::sqrt(float(samples));
    _lowest = sight.eye().y;
    _groups.Collect(rendering, sight, [&](const Batch::Place& place) {
        if (!sight.Sees(place))
            return Groups::Unseen;
        _lowest = std::min(_lowest, place.center.y);
        return pixel * (sight.isMap() ? 1 : std::max(Distance(place.center, sight.eye()) - place.radius, 0.0f));
    });
    // Small things stand before large ones more often than behind them, and lie on them where they share a plane. The
    // sea reaches below everything.
    std::ranges::sort(_groups, {}, [](const Group& group) {
        return std::tuple(group.material->surface == Surface::Water, LengthSquared(group.mesh->bounds().extents),
                          group.first);
    });
}

void ThingPass::Draw(const Sight& sight, const Lighting& lighting, const Lamps& lamps, const ShadowPass& shadows,
                     float time, bool isPatient)
{
    const GlSwitch depthTest(GL_DEPTH_TEST);
    const GlSwitch culling(GL_CULL_FACE);
    // A stage with a backdrop of its own has its lamps at once.
    _programs.Begin(lighting, !lamps.empty(), isPatient || bool(sight.camera().sky));
    for (const Group& group : _groups)
    {
        const Material& material = *group.material;
        const auto& [program, isNew] = _programs.For(material.surface, material.gloss > Chalky && !group.isDull);
        program.Use();
        if (isNew)
        {
            program.Set("toClip", sight.toClip());
            program.Set("eye", sight.eye());
            program.Set("toSubject", sight.toSubject());
            lighting.ApplyTo(program);
            lamps.ApplyTo(program);
            shadows.ApplyTo(program);
            _groups.ApplyTo(program);
        }
        SetMaterial(program, material, time);
        program.Set("low", group.mesh->bounds().min());
        program.Set("size", group.mesh->bounds().size());
        const auto& rows = _groups.FirstPose(group).rows;
        const Vector3 place{rows[0].w, rows[1].w, rows[2].w};
        // The nearer half of all depths lies within the first 20 centimetres, where nothing else comes.
        glDepthRange(0, group.inFront && IsWithinReach(place, sight.eye()) ? 0.5 : 1);
        // The sea lies below all land. With smoothed edges a processor works out hidden pixels as well.
        std::optional<Limit> limit;
        if (material.surface == Surface::Water && group.count == 1)
            limit.emplace(sight.hiding().LevelArea(place.y));
        _groups.Draw(group, program);
    }
    glDepthRange(0, 1);
}

} // namespace platform
