/*
 * Compares the posing of thirty seated drivers through the layer with the bare arithmetic for as
 * many limbs. SeatedDrivers advances the animation and then runs each BodySolver by hand, while
 * TwoBoneSolutions solves 120 limbs in a plain array.
 */
#include "bench/allocations.h"
#include "platform/game.h"
#include "platform/people/rig.h"

#include <benchmark/benchmark.h>

#include <array>

using namespace platform;

namespace
{

constexpr int Count = 30;

/// Thirty drivers with hands on the wheel and feet on the pedals, in cars that move; only their poses, without the rest
/// of a frame. Animated alone with `bends` 0.
void SeatedDrivers(benchmark::State& state)
{
    Game game({.assets = ASSETS_FOLDER});
    const Object& car = *game.assets().FindTemplate("DriverSample");
    std::vector<Object*> cars;
    std::vector<Handle<BodySolver>> solvers;
    for (int i = 0; i < Count; ++i)
    {
        cars.push_back(&game.world().Instantiate(car, {float(i) * 3, 0, 0}, {}));
        solvers.push_back(cars.back()->FindDown<BodySolver>());
        solvers.back()->positionWeight = float(state.range(0));
    }
    game.Frames(10, 1.0 / 60);
    const std::size_t before = Allocations();
    for (auto _ : state)
    {
        // Moving the cars gives the solvers new places to reach in each iteration.
        for (Object* const object : cars)
            object->SetPosition(object->position() + Vector3(0, 0, 0.1f));
        // The order matters: the solvers bend the pose that the animation has just set.
        game.animators().Advance();
        for (const Handle<BodySolver>& solver : solvers)
            solver->AfterFrame();
    }
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(SeatedDrivers)->ArgName("bends")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

/// The bare work: as many limbs of two bones in an array.
void TwoBoneSolutions(benchmark::State& state)
{
    struct Limb
    {
        Vector3 root, target;
        Quaternion upper, lower;
    };
    // Two arms and two legs for each driver.
    std::array<Limb, Count * 4> limbs;
    for (std::size_t i = 0; i < limbs.size(); ++i)
        limbs[i] = {{float(i), 1, 0}, {float(i) + 0.1f, 0.8f, 0.4f}, {}, {}};
    for (auto _ : state)
    {
        for (Limb& limb : limbs)
        {
            const Vector3 way = limb.target - limb.root;
            // The bones are 0.26 long and reach 0.52 together. The cap of 0.5 keeps `ahead` at
            // 0.25 or less, so the root below stays real: 0.0676 - 0.0625 = 0.0051.
            const float distance = std::min(Length(way), 0.5f);
            const Vector3 line = Normalized(way);
            const Vector3 out = Normalized(ProjectOnPlane(Vector3::Up * -1, line));
            // Equal bones put the joint over the middle of the line. Here the way is about 0.458
            // long, so the joint lies 0.229 along it and 0.123 to the side.
            const float ahead = distance / 2;
            const Vector3 joint = line * ahead + out * std::sqrt(0.26f * 0.26f - ahead * ahead);
            // Stands upright on the plane of the bend and serves both bones as their up direction,
            // so they turn about one axis.
            const Vector3 hinge = Cross(line, out);
            limb.upper = LookRotation(joint, hinge);
            limb.lower = LookRotation(line * distance - joint, hinge);
        }
        benchmark::DoNotOptimize(limbs);
    }
}
BENCHMARK(TwoBoneSolutions)->Unit(benchmark::kMicrosecond);

} // namespace
