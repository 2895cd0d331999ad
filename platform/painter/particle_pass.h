#pragma once

#include "platform/gl/program.h"
#include "platform/painter/brush.h"

namespace platform
{

class ParticleSystem;
class Sight;
struct Lighting;

/// Smoke, sparks, dust: small pictures that always face the camera.
class ParticlePass
{
public:
    ParticlePass(const std::filesystem::path& shaders, Brush& brush);

    /// As they are at a time.
    void Draw(const std::vector<ParticleSystem*>& systems, const Sight& sight, const Lighting& lighting, double time);

private:
    struct Particle
    {
        Vector3 position;
        Vector3 stretch;
        /// Metres across, degrees.
        Vector2 form;
        std::uint32_t color;
    };

    Brush& _brush;
    GlPrograms _programs;
    /// With their distances: those of one material side by side, the farthest first.
    std::vector<std::pair<float, const ParticleSystem*>> _systems;
    /// Of one material.
    std::vector<Particle> _particles;
    GlVertices _vertices{&Particle::position, &Particle::stretch, &Particle::form, &Particle::color};
};

} // namespace platform
