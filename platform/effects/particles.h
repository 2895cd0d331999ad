#pragma once

#include "platform/base/random.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <vector>

namespace platform
{

/// The outline of a particle, drawn from numbers.
ENUMERATION(ParticleShape,
            /// Brightest in the middle.
            Soft,
            /// A ragged cloud.
            Puff, Disc, Chip, Star, Ring, Cross)

/// All particles of one material are drawn together.
class ParticleMaterial : public Asset
{
    REFLECTED(ParticleMaterial)
public:
    ParticleShape shape = ParticleShape::Soft;
    /// Gives light of its own, which adds up; otherwise it is lit by the day and covers what lies behind.
    bool glows = false;
};

/// Where particles begin and which way they go.
ENUMERATION(ParticleSource,
            /// Out of a disc, upwards.
            Disc,
            /// Out of a ball, all ways.
            Ball,
            /// Along the ground, outwards.
            Ring)

struct ParticleBurst
{
    REFLECTED(ParticleBurst)
    /// Seconds after the start.
    float time = 0;
    int count = 10;
};

/// How particles come and what becomes of them. Pairs are the least and the most; lists are spread evenly over a life.
class ParticleStyle : public Asset
{
    REFLECTED(ParticleStyle)
public:
    ParticleMaterial* material = nullptr;

    ParticleSource source = ParticleSource::Disc;
    float radius = 0.1f;
    /// Degrees by which their ways differ from that of the source.
    float spread = 20;
    /// Particles a second, for so many seconds; 0 to go on until stopped.
    float rate = 0;
    float duration = 0;
    std::vector<ParticleBurst> bursts;

    /// Seconds.
    Vector2 life{1, 1};
    Vector2 speed{1, 1};
    /// Metres a second squared; negative to rise.
    float fall = 0;
    /// How fast they lose their own speed, which halves in 0.7 / drag seconds.
    float drag = 0;
    /// Metres across.
    std::vector<float> sizes{0.2f};
    /// Factors on the sizes.
    Vector2 variety{1, 1};
    std::vector<Color> colors{Color()};
    /// Degrees a second; with 0 all stand upright.
    Vector2 spin;
    /// Draws them out along their way, by what they fly in so many seconds.
    float stretch = 0;

    /// Seconds from the start to the last new particle; infinite for one that goes on.
    float emissionTime() const;
};

/// The particles of one source. Where each of them is follows from its age: only births and deaths cost anything
/// while nobody looks.
class ParticleCloud
{
public:
    struct Particle
    {
        double birth;
        float life;
        float size;
        float angle;
        float spin;
        Vector3 origin;
        Vector3 velocity;
        Color color;
    };
    /// A particle as it is now.
    struct Look
    {
        Vector3 position;
        /// Zero for those that are not drawn out.
        Vector3 stretch;
        float size;
        /// Degrees.
        float angle;
        Color color;
    };

    /// Where and how particles are born now.
    struct Source
    {
        Vector3 position;
        Quaternion rotation;
        /// Factor on lengths and speeds.
        float scale = 1;
        /// Factor on the rate.
        float rate = 1;
        /// Factor on the colours.
        Color color;
    };

    void Start(double time);
    void Stop() { _isRunning = false; }
    void Clear();
    bool playing() const { return _isRunning || !_particles.empty(); }
    /// Lets particles be born and die up to a time. The source has moved there evenly since the last call.
    void Advance(const ParticleStyle& style, const Source& source, double time, Random& random);

    int count() const { return int(_particles.size()); }
    Look LookOf(const ParticleStyle& style, int index, double time) const;

private:
    std::vector<Particle> _particles;
    bool _isRunning = false;
    /// Before the first call of Advance there is no last one.
    bool _isPlaced = false;
    double _start = 0;
    double _last = 0;
    Vector3 _position;
    std::size_t _nextBurst = 0;
    /// Share of the next particle that is due already.
    float _due = 0;
};

/// Smoke, sparks, dust: many small pictures from the place of its object, which then go their own way. "Up" of the
/// object is the way out.
class ParticleSystem : public Component
{
    REFLECTED(ParticleSystem)
public:
    ParticleStyle* style = nullptr;
    bool playWhenEnabled = false;
    bool emits = true;
    /// Factor on the style's rate.
    float rate = 1;
    /// Factor on the style's colours, for those born from now on.
    Color firstColor;

    /// From the beginning; those that live go on.
    void Play();
    /// The living ones end by themselves.
    void Stop() { _cloud.Stop(); }
    void Clear() { _cloud.Clear(); }
    /// Until the last particle is gone.
    bool playing() const { return _cloud.playing(); }

    const ParticleCloud& cloud() const { return _cloud; }

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    friend class Effects;
    ParticleCloud _cloud;
    bool _isListed = false;
};

} // namespace platform
