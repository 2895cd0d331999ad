/*
 * Measures the game loop and the making of objects: frames over 10000 components or waiting
 * routines, copies of a template and the load of a large scene. VirtualCalls is the floor for
 * FrameWithHooks, as it calls the same EachFrame on as many components without the loop around
 * them.
 */
#include "bench/allocations.h"
#include "platform/base/files.h"
#include "platform/game.h"
#include "tests/temporary_folder.h"

#include <benchmark/benchmark.h>

using namespace platform;

namespace
{

constexpr int Count = 10000;

// Overrides no hook, so frames over these show what a component costs by merely being there.
class Idle : public Component
{
};

class Framed : public Component
{
public:
    void EachFrame() override { benchmark::DoNotOptimize(this); }
};

void VirtualCalls(benchmark::State& state)
{
    Game game;
    std::vector<Component*> components;
    for (int i = 0; i < Count; ++i)
        components.push_back(&game.world().Create("object").Add<Framed>());
    for (auto _ : state)
    {
        for (Component* const component : components)
            component->EachFrame();
    }
}
BENCHMARK(VirtualCalls);

template <class T>
void FrameOver(benchmark::State& state)
{
    Game game;
    for (int i = 0; i < Count; ++i)
        game.world().Create("object").Add<T>();
    // The first frame after the components were added stays out of the time and the count.
    game.Frame(1.0 / 60);
    const std::size_t before = Allocations();
    for (auto _ : state)
        game.Frame(1.0 / 60);
    // This is the total of the run, not divided by the iterations, so even a single allocation
    // shows.
    state.counters["allocations"] = double(Allocations() - before);
}
BENCHMARK(FrameOver<Framed>)->Name("FrameWithHooks");
BENCHMARK(FrameOver<Idle>)->Name("FrameWithoutHooks");

void FrameWithWaitingRoutines(benchmark::State& state)
{
    Game game;
    Idle& host = game.world().Create("host").Add<Idle>();
    // A billion seconds is over thirty years, so no routine wakes up during the run.
    const auto wait = []() -> Routine { co_await Seconds(1e9f); };
    for (int i = 0; i < Count; ++i)
        host.StartRoutine(wait());
    for (auto _ : state)
        game.Frame(1.0 / 60);
}
BENCHMARK(FrameWithWaitingRoutines);

void CopyTemplateOfTwentyObjects(benchmark::State& state)
{
    Game game;
    Object& original = game.world().CreateTemplate("template");
    // Nineteen children and their parent make the twenty objects.
    for (int i = 0; i < 19; ++i)
        original.AddChild("child").Add<Idle>();
    for (auto _ : state)
    {
        benchmark::DoNotOptimize(&game.world().Instantiate(original));
        // Clears the scene outside the timing, since the copies would otherwise pile up for as
        // long as the benchmark runs.
        if (game.world().rootCount() == 1000)
        {
            state.PauseTiming();
            game.world().DestroyScene();
            game.Frame(0);
            state.ResumeTiming();
        }
    }
}
BENCHMARK(CopyTemplateOfTwentyObjects);

void LoadSceneOfFiveThousandObjects(benchmark::State& state)
{
    const TemporaryFolder folder;
    WriteFileSafely(folder.path() / "templates/Lamp.json",
                    R"({"name": "Lamp", "components": [{"type": "Component"}], "children": [{"name": "Bulb"}]})");
    // The first object stands without a comma, so that the lamps can each bring their own. With
    // 2500 lamps of two objects each the scene has 5001.
    std::string scene = R"({"objects": [{"name": "First"})";
    for (int i = 0; i < 2500; ++i)
        scene += R"(, {"template": "Lamp", "name": "Lamp)" + std::to_string(i) +
                 R"(", "position": [1.5, 0, 2.5], "rotation": [0, 90, 0]})";
    WriteFileSafely(folder.path() / "scenes/Street.json", scene + "]}");
    Game game({.assets = folder.path()});
    for (auto _ : state)
        game.scenes().LoadNow("Street");
}
BENCHMARK(LoadSceneOfFiveThousandObjects)->Unit(benchmark::kMillisecond);

} // namespace
