#include "bench/allocations.h"
#include "platform/effects/effects.h"
#include "platform/effects/particles.h"
#include "platform/game.h"
#include "platform/picture/render.h"

#include <benchmark/benchmark.h>

using namespace platform;

namespace
{

constexpr int Count = 5000;
constexpr double FrameTime = 1.0 / 60;

struct Bare
{
    Vector3 position;
    Vector3 velocity;
    float life;
};

/// What has to be done at least: each moves, falls and ages.
void LoopOverParticles(benchmark::State& state)
{
    std::vector<Bare> particles(Count, {{0, 1, 0}, {1, 2, 3}, 1e9f});
    for (auto _ : state)
    {
        for (Bare& particle : particles)
        {
            particle.velocity.y -= 9.8f * float(FrameTime);
            particle.position += particle.velocity * float(FrameTime);
            particle.life -= float(FrameTime);
        }
        benchmark::DoNotOptimize(particles.data());
    }
}
BENCHMARK(LoopOverParticles);

/// Fifty sources that bear and lose some 80 particles in each frame.
class Smoke : public benchmark::Fixture
{
public:
    void SetUp(benchmark::State&) override
    {
        _game = std::make_unique<Game>();
        ParticleStyle& style = _game->assets().Add<ParticleStyle>("smoke");
        style.rate = 100;
        style.fall = 9.8f;
        style.colors = {{1, 1, 1, 1}, {1, 1, 1, 0}};
        for (int i = 0; i < Count / 100; ++i)
        {
            ParticleSystem& system = _game->world().Create("chimney").Add<ParticleSystem>();
            system.style = &style;
            system.Play();
        }
        _game->Frames(120, FrameTime);
    }
    void TearDown(benchmark::State&) override { _game.reset(); }

protected:
    std::unique_ptr<Game> _game;
};

BENCHMARK_F(Smoke, Frame)(benchmark::State& state)
{
    const std::size_t before = Allocations();
    for (auto _ : state)
        _game->Frame(FrameTime);
    state.counters["allocations"] = double(Allocations() - before);
}

/// What the picture asks in addition.
BENCHMARK_F(Smoke, Look)(benchmark::State& state)
{
    for (auto _ : state)
    {
        for (const ParticleSystem* const system : _game->rendering().effects().particles())
        {
            for (int i = 0; i < system->cloud().count(); ++i)
                benchmark::DoNotOptimize(system->cloud().LookOf(*system->style, i, _game->clock().exactTime()));
        }
    }
}

} // namespace
