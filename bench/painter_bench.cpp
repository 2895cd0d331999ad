/*
 * Measures what the painter costs the processor, once for 5000 things that stand still and once
 * for 100 animated walkers. Both switch the driver to drawing nothing, then make the window, the
 * painter, a camera and a sun, and draw before the loop so that the first preparations are not
 * timed. The counters give the allocations of a frame and the draw calls of the last one.
 */
#include "bench/allocations.h"
#include "platform/game.h"
#include "platform/painter/painter.h"
#include "platform/people/animation.h"
#include "platform/picture/camera.h"
#include "platform/picture/window.h"

#include <benchmark/benchmark.h>

#include <list>

using namespace platform;

namespace
{

constexpr int Things = 5000;
constexpr int Kinds = 40;

void AddSun(Game& game)
{
    Light& sun = game.world().Create("Sun").Add<Light>();
    sun.kind = LightKind::Directional;
    sun.shadows = LightShadows::Hard;
    sun.object().SetRotation(FromEuler({50, 0, 0}));
}

/// The layer's own share of a frame in which nothing has changed.
void DrawStillThings(benchmark::State& state)
{
    // Mesa's drivers then draw nothing.
    setenv("GALLIUM_NOOP", "1", 1);
    Game game;
    // Made before the painter and so destroyed after it, which keeps the GL context there for the
    // painter's whole life.
    const Window window("", 64, 64, true);
    Painter painter(std::string(ASSETS_FOLDER) + "/shaders");
    game.screen().SetSize(16, 9, false);
    game.world().Create("Eye").Add<Camera>();
    AddSun(game);
    // The renderers keep plain pointers to these meshes and materials, and the elements of a
    // std::list stay where they are.
    std::list<Mesh> meshes;
    std::list<Material> materials;
    for (int i = 0; i < Kinds; ++i)
    {
        meshes.emplace_back().parts = {{.shape = Shape::Plane}};
        meshes.back().Build();
        materials.emplace_back();
    }
    for (int i = 0; i < Things; ++i)
    {
        Object& object = game.world().Create("Thing");
        // Rows of 50 going away from the origin: thing 123 stands at x = 23 - 25 = -2 and z = 2 +
        // 60 = 62.
        object.SetPosition({float(i % 50) - 25, -2, float(i / 50) + 60});
        MeshRenderer& renderer = object.Add<MeshRenderer>();
        // Mesh and material take the same index, so there are 40 pairs and not 40 * 40, each
        // shared by 5000 / 40 = 125 things.
        renderer.mesh = &*std::next(meshes.begin(), i % Kinds);
        renderer.material = &*std::next(materials.begin(), i % Kinds);
        renderer.Refresh();
    }
    const UiDrawing interface;
    const UiAtlas atlas{1, 1, {255}, 1};
    painter.Draw(game, interface, atlas);
    const std::size_t before = Allocations();
    for (auto _ : state)
        painter.Draw(game, interface, atlas);
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
    state.counters["draw calls"] = painter.drawCalls();
}
BENCHMARK(DrawStillThings)->Unit(benchmark::kMillisecond);

/// Frames of a crowd on foot, with its animation.
void DrawWalkers(benchmark::State& state)
{
    // Set before the window is made, because the driver reads it when it starts. It stays set for
    // the rest of the process, which is why DrawCity refuses to run after it.
    setenv("GALLIUM_NOOP", "1", 1);
    Game game({.assets = ASSETS_FOLDER});
    const Window window("", 64, 64, true);
    Painter painter(std::string(ASSETS_FOLDER) + "/shaders");
    game.screen().SetSize(16, 9, false);
    game.world().Create("Eye").Add<Camera>();
    AddSun(game);
    const Object& figure = *game.assets().FindTemplate("Figure");
    for (int i = 0; i < 100; ++i)
    {
        const Vector3 place{float(i % 10) - 5, -2, float(i / 10) + 12};
        game.world().Instantiate(figure, place, {}).Find<Animator>()->SetFloat("Speed", 1);
    }
    const UiDrawing interface;
    const UiAtlas atlas{1, 1, {255}, 1};
    // The game's frame is part of the measurement here, as it moves the animation on before the
    // painter draws the new poses.
    const auto draw = [&] {
        game.Frame(0.02);
        painter.Draw(game, interface, atlas);
    };
    // Twenty frames of 0.02 s give the walkers 0.4 s before the count begins.
    for (int i = 0; i < 20; ++i)
        draw();
    const std::size_t before = Allocations();
    for (auto _ : state)
        draw();
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
    state.counters["draw calls"] = painter.drawCalls();
}
BENCHMARK(DrawWalkers)->Unit(benchmark::kMillisecond);

} // namespace
