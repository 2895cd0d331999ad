/*
 * Times whole pictures of the city from four views, at two qualities, with and without shadows.
 * DrawCity puts the player at the view, lets the game run for 300 / 30 = 10 seconds and counts the
 * triangles of one picture. In the loop it then takes the time by hand around the drawing alone,
 * reading elapsed time, processor time of the process and that of the drawing thread through
 * SecondsOf.
 */
#include "bench/city.h"
#include "core/settings/settings_provider.h"
#include "core/start/provider_container.h"
#include "flow/player_handler.h"
#include "platform/interface/interface.h"
#include "platform/painter/painter.h"
#include "platform/picture/camera.h"
#include "platform/picture/render.h"
#include "platform/picture/window.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <ctime>
#include <limits>

using namespace game;

namespace
{

// A spot for the player and the way he faces, in degrees around the vertical axis. The name
// becomes the label of the result.
struct View
{
    const char* name;
    Vector3 place;
    float yaw;
};

constexpr View Views[] = {{"home", {310, 0.3f, 73}, 0},
                          {"wall", {310, 0.3f, 73}, 270},
                          {"square", {310, 0.3f, 230}, 0},
                          {"beach", {300, 0.3f, 60}, 180}};

// Joins seconds and nanoseconds: 2 s and 500000000 ns give 2.5. The values are of use only as
// differences on the same clock.
double SecondsOf(clockid_t clock)
{
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

/// Whole pictures of the city with the interface, each until its last pixel is drawn.
void DrawCity(benchmark::State& state)
{
    // The ranges are, in order, the index of the view, the quality and whether there are shadows.
    const View& view = Views[state.range(0)];
    state.SetLabel(view.name);
    // Mesa reads it once for the whole run.
    if (std::getenv("GALLIUM_NOOP"))
        return state.SkipWithError("nothing is drawn after DrawStillThings: run it alone by --benchmark_filter");
    City city;
    Game& game = city.game;
    const Window window("", 64, 64, true);
    Painter painter(std::string(ASSETS_FOLDER) + "/shaders");
    game.screen().SetSize(1280, 720, false);
    SettingsProvider& settings = ProviderContainer::Instance->settingsProvider();
    painter.worldShare = game.rendering().worldShare;
    settings.SetQuality(int(state.range(1)));
    settings.SetShadowsState(state.range(2) != 0);
    GamePlayHandler::Instance->playerHandler().PlayerTeleport(view.place, AngleAxis(view.yaw, Vector3::Up));
    game.Frames(300, 1.0 / 30);

    // GL may return before the work is done, so without glFinish the clocks would stop while the
    // picture is still being drawn.
    const auto draw = [&] {
        painter.Draw(game, game.interface().Draw(), game.interface().atlas());
        glFinish();
    };
    GLuint counter = 0;
    GLuint triangles = 0;
    glGenQueries(1, &counter);
    // One extra picture outside the timing. The query counts the primitives of everything drawn
    // until it ends, seen or not, and asking for the result waits until it is ready.
    glBeginQuery(GL_PRIMITIVES_GENERATED, counter);
    draw();
    glEndQuery(GL_PRIMITIVES_GENERATED);
    glGetQueryObjectuiv(counter, GL_QUERY_RESULT, &triangles);
    glDeleteQueries(1, &counter);
    state.counters["triangles"] = triangles;

    // What other programs do to the mean spares the quickest.
    double least = std::numeric_limits<double>::infinity();
    // Infinity lets the first iteration set all three.
    double leastWork = least;
    double leastOwn = least;
    for (auto _ : state)
    {
        // Moves the city on between pictures, outside the time that is reported.
        game.Frame(1.0 / 30);
        const double start = SecondsOf(CLOCK_MONOTONIC);
        const double work = SecondsOf(CLOCK_PROCESS_CPUTIME_ID);
        const double own = SecondsOf(CLOCK_THREAD_CPUTIME_ID);
        draw();
        const double seconds = SecondsOf(CLOCK_MONOTONIC) - start;
        state.SetIterationTime(seconds);
        least = std::min(least, seconds);
        // Each minimum is kept by itself, so the three may come from different iterations. The
        // process time adds up all threads and can exceed the elapsed time.
        leastWork = std::min(leastWork, SecondsOf(CLOCK_PROCESS_CPUTIME_ID) - work);
        leastOwn = std::min(leastOwn, SecondsOf(CLOCK_THREAD_CPUTIME_ID) - own);
    }
    state.counters["least_ms"] = least * 1000;
    // Of the thread that draws, and of all.
    state.counters["own_ms"] = leastOwn * 1000;
    state.counters["work_ms"] = leastWork * 1000;
}
// 4 * 2 * 2 = 16 runs of 60 pictures each.
BENCHMARK(DrawCity)
    ->ArgNames({"view", "quality", "shadows"})
    ->ArgsProduct({{0, 1, 2, 3}, {0, 2}, {0, 1}})
    ->Iterations(60)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
