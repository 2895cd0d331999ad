#include "platform/painter/particle_pass.h"

#include "platform/effects/particles.h"
#include "platform/gl/switches.h"
#include "platform/interface/ui_drawing.h"
#include "platform/painter/lighting.h"
#include "platform/painter/sight.h"

#include <algorithm>
#include <tuple>

namespace platform
{

ParticlePass::ParticlePass(const std::filesystem::path& shaders, Brush& brush)
    : _brush(brush), _programs(shaders, "particle.vert", "particle.frag", {"shape"})
{
    _vertices.ReadOncePerCopy();
}

void ParticlePass::Draw(const std::vector<ParticleSystem*>& systems, const Sight& sight, const Lighting& lighting,
                        double time)
{
    _systems.clear();
    for (const ParticleSystem* const system : systems)
    {
        if (system->style && system->style->material && sight.Shows(system->object().layer()))
            _systems.emplace_back(Distance(system->object().position(), sight.eye()), system);
    }
    if (_systems.empty())
        return;
    // What glows comes last, over what covers.
    std::ranges::sort(_systems, [](const auto& a, const auto& b) {
        const ParticleMaterial* const first = a.second->style->material;
        const ParticleMaterial* const second = b.second->style->material;
        return std::tuple(first->glows, first, -a.first) < std::tuple(second->glows, second, -b.first);
    });
    const Object& camera = sight.camera().object();
    const Vector3 sunLight = lighting.sun ? LightOf(*lighting.sun) : Vector3::Zero;
    const Vector3 light = sunLight * 0.35f + lighting.ambient * 0.6f;
    const GlSwitch depthTest(GL_DEPTH_TEST);
    const GlOverlay overlay(GL_ONE);
    _particles.clear();
    for (std::size_t i = 0; i < _systems.size(); ++i)
    {
        const ParticleStyle& style = *_systems[i].second->style;
        const ParticleCloud& cloud = _systems[i].second->cloud();
        for (int number = 0; number < cloud.count(); ++number)
        {
            const ParticleCloud::Look look = cloud.LookOf(style, number, time);
            _particles.push_back({look.position, look.stretch, {look.size, look.angle}, Pack(look.color)});
        }
        if (i + 1 < _systems.size() && _systems[i + 1].second->style->material == style.material)
            continue;
        const GlProgram& program = _programs.With({int(style.material->shape)});
        program.Use();
        program.Set("toClip", sight.toClip());
        program.Set("eye", sight.eye());
        program.Set("right", camera.right());
        program.Set("up", camera.up());
        program.Set("light", light);
        program.Set("glows", int(style.material->glows));
        _vertices.Fill(_particles);
        _brush.DrawSquares(_vertices);
        _particles.clear();
    }
}

} // namespace platform
