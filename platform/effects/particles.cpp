#include "platform/effects/particles.h"

#include "platform/effects/effects.h"
#include "platform/game.h"
#include "platform/picture/render.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace platform
{
namespace
{

/// The value at a share of a life, from a list spread evenly over it.
template <class T>
T Along(const std::vector<T>& list, float share)
{
    if (list.empty())
        return T{};
    const float place = Clamp01(share) * float(list.size() - 1);
    const auto from = std::size_t(place);
    return from + 1 < list.size() ? Lerp(list[from], list[from + 1], place - float(from)) : list.back();
}

float Within(Vector2 range, Random& random) { return random.Float(range.x, range.y); }

/// Upwards, turned aside by up to so many degrees.
Vector3 AboutUp(float spread, Random& random)
{
    const float aside = spread * DegreesToRadians * std::sqrt(random.Float(0, 1));
    const float way = random.Float(0, 2 * Pi);
    return {std::sin(aside) * std::cos(way), std::cos(aside), std::sin(aside) * std::sin(way)};
}

} // namespace

float ParticleStyle::emissionTime() const
{
    if (rate > 0 && duration <= 0)
        return std::numeric_limits<float>::infinity();
    float last = duration;
    for (const ParticleBurst& burst : bursts)
        last = std::max(last, burst.time);
    return last;
}

// ---- ParticleCloud

void ParticleCloud::Start(double time)
{
    _isRunning = true;
    _isPlaced = false;
    _start = time;
    _nextBurst = 0;
    _due = 0;
}

void ParticleCloud::Clear()
{
    _isRunning = false;
    _particles.clear();
}

void ParticleCloud::Advance(const ParticleStyle& style, const Source& source, double time, Random& random)
{
    if (!_isPlaced)
    {
        _isPlaced = true;
        _position = source.position;
        _last = _start;
    }
    const auto bear = [&](double birth) {
        Vector3 way;
        Vector3 place;
        switch (style.source)
        {
        case ParticleSource::Disc:
        {
            way = AboutUp(style.spread, random);
            const Vector2 aside = random.InDisc();
            place = Vector3{aside.x, 0, aside.y};
            break;
        }
        case ParticleSource::Ball:
            place = random.InBall();
            way = Normalized(place);
            break;
        case ParticleSource::Ring:
        {
            const float around = random.Float(0, 2 * Pi);
            place = {std::cos(around), 0, std::sin(around)};
            way = Normalized(place + Vector3::Up * std::tan(random.Float(0, style.spread) * DegreesToRadians));
            break;
        }
        }
        const float moved = time > _last ? float((birth - _last) / (time - _last)) : 1;
        _particles.push_back(
            {birth, Within(style.life, random), Within(style.variety, random) * source.scale,
             style.spin == Vector2::Zero ? 0 : random.Float(0, 360), Within(style.spin, random),
             Lerp(_position, source.position, moved) + source.rotation * place * (style.radius * source.scale),
             source.rotation * way * (Within(style.speed, random) * source.scale), source.color});
    };

    if (_isRunning)
    {
        while (_nextBurst < style.bursts.size() && _start + double(style.bursts[_nextBurst].time) <= time)
        {
            const ParticleBurst& burst = style.bursts[_nextBurst++];
            for (int i = 0; source.rate > 0 && i < burst.count; ++i)
                bear(_start + double(burst.time));
        }
        const double end = _start + double(style.emissionTime());
        const double until = std::min(time, _start + (style.duration > 0 ? double(style.duration) : INFINITY));
        const float perSecond = style.rate * source.rate;
        if (perSecond > 0 && until > _last)
        {
            const float before = _due;
            _due += perSecond * float(until - _last);
            for (int i = 1; _due >= 1; ++i, --_due)
                bear(_last + double((float(i) - before) / perSecond));
        }
        if (time >= end)
            _isRunning = false;
    }
    std::erase_if(_particles, [&](const Particle& particle) { return time - particle.birth >= double(particle.life); });
    _position = source.position;
    _last = time;
}

ParticleCloud::Look ParticleCloud::LookOf(const ParticleStyle& style, int index, double time) const
{
    const Particle& particle = _particles[std::size_t(index)];
    const float age = float(time - particle.birth);
    const float share = age / particle.life;
    const float left = style.drag > 0 ? std::exp(-style.drag * age) : 1;
    const Vector3 own = particle.velocity * (style.drag > 0 ? (1 - left) / style.drag : age);
    const Vector3 fallen = Vector3::Up * (style.fall * age);

    Look look;
    look.position = particle.origin + own - fallen * (age / 2);
    if (style.stretch > 0)
        look.stretch = (particle.velocity * left - fallen) * style.stretch;
    look.size = Along(style.sizes, share) * particle.size;
    look.angle = particle.angle + particle.spin * age;
    const Color color = Along(style.colors, share);
    look.color = {particle.color.r * color.r, particle.color.g * color.g, particle.color.b * color.b,
                  particle.color.a * color.a};
    return look;
}

// ---- ParticleSystem

void ParticleSystem::Play()
{
    if (!activeAndEnabled())
        return;
    _cloud.Start(game().clock().exactTime());
    if (!_isListed)
        game().rendering().effects()._particles.push_back(this);
    _isListed = true;
}

void ParticleSystem::WhenEnabled()
{
    if (playWhenEnabled)
        Play();
}

void ParticleSystem::WhenDisabled()
{
    _cloud.Clear();
    if (_isListed)
        std::erase(game().rendering().effects()._particles, this);
    _isListed = false;
}

REFLECT(ParticleMaterial, Asset) { FIELDS(ParticleMaterial, shape, glows) }

REFLECT_FIELDS(ParticleBurst, time, count)

REFLECT(ParticleStyle, Asset)
{
    type.HasDefaults();
    FIELDS(ParticleStyle, material, source, radius, spread, rate, duration, bursts, life, speed, fall, drag, sizes,
           variety, colors, spin, stretch)
}

REFLECT(ParticleSystem, Component)
{
    FIELDS(ParticleSystem, style, playWhenEnabled, emits, rate, firstColor)
    type.Operation("Play", &ParticleSystem::Play);
    type.Operation("Stop", &ParticleSystem::Stop);
}

} // namespace platform
