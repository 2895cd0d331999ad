/*
 * Times the game without drawing: its start, saving and loading, a frame of the city and a frame
 * of a crowded crossing. Start builds a new Game in each iteration, while the others build one
 * City first and reach the running game through it or through the Instance pointers. The frame
 * benchmarks let the scene settle before they read Allocations(), so that the counter tells what a
 * running frame allocates.
 */
#include "app/tools/play_script/without_film.h"
#include "bench/allocations.h"
#include "bench/city.h"
#include "core/saving/save_machine.h"
#include "core/start/bootstrapper.h"
#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "platform/interface/input.h"
#include "platform/interface/interface.h"
#include "tests/temporary_folder.h"
#include "world/city_module.h"
#include "world/streets/pedestrians_settings.h"
#include "world/streets/riders_handler.h"
#include "world/units/spawn_manager.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace
{

/// From nothing to the report of the game's start, with data on disk.
void Start(benchmark::State& state)
{
    // One folder serves all iterations, so what an earlier start has written there is found by the
    // later ones.
    const TemporaryFolder data;
    for (auto _ : state)
    {
        Game game({.assets = ASSETS_FOLDER, .data = data.path()});
        LeaveOutFilm(game);
        Bootstrapper::BeforeSceneLoadedExecute(game);
        // The number of frames is not fixed: they run until the log holds this entry, and the time
        // for all of them counts as the start.
        while (!game.log().Has(LogKind::Info, "game_start"))
            game.Frame(1.0 / 30);
    }
}
BENCHMARK(Start)->Unit(benchmark::kMillisecond);

void SaveAll(benchmark::State& state)
{
    City city;
    for (auto _ : state)
    {
        // Otherwise there is nothing to write.
        ProviderContainer::Instance->inventoryMachine().ChangeMoneyAmount(1);
        ProviderContainer::Instance->saveMachine().SaveAll();
    }
}
BENCHMARK(SaveAll)->Unit(benchmark::kMillisecond);

void LoadAll(benchmark::State& state)
{
    City city;
    SaveMachine& saves = ProviderContainer::Instance->saveMachine();
    // Written once before the timing, so that LoadAll has saves to read.
    saves.SaveAll();
    for (auto _ : state)
    {
        saves.LoadAll();
        saves.UpdateAll();
    }
}
BENCHMARK(LoadAll)->Unit(benchmark::kMillisecond);

/// A frame of the city without drawing, the player at rest or walking in circles.
void Frame(benchmark::State& state)
{
    City city;
    const bool walks = state.range(0) != 0;
    Input& fingers = city.game.input();
    Vector2 look{900, 300};
    if (walks)
    {
        const Vector2 stick = city.game.interface().FindTouchable("Joystick")->placement().center();
        fingers.FingerDown(1, stick);
        fingers.FingerDown(2, look);
        // A frame passes between the press and the drag, so that the game meets the finger at the
        // middle of the stick before it moves away.
        city.game.Frame(1.0 / 60);
        fingers.FingerMoved(1, stick + Vector2{0, 500});
    }
    city.game.Frames(60, 1.0 / 60);
    const std::size_t before = Allocations();
    for (auto _ : state)
    {
        // The steady drag of 10 per frame keeps the view turning, which bends the walk into
        // circles.
        look.x += 10;
        fingers.FingerMoved(2, look);
        city.game.Frame(1.0 / 60);
    }
    // kAvgIterations divides the difference by the number of iterations, which gives the
    // allocations of one frame.
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(Frame)->ArgName("walks")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

/// A crossing with more people and cars than the game lets come, at the levels that it gives them.
void FrameOfABusyStreet(benchmark::State& state)
{
    constexpr int People = 60;
    constexpr int Cars = 30;
    City city([](Assets& assets) {
        auto& pedestrians = assets.Get<PedestriansSettings>("PedestriansSettings");
        pedestrians.totalSpawnLimit = People;
        pedestrians.minSpawnDelay = pedestrians.maxSpawnDelay = 0;
        pedestrians.playerMaxHoldingTime = 0;
        pedestrians.minDistanceBetweenSpawns = 2;
        auto& riders = assets.Get<RidersSettings>("RidersSettings");
        riders.totalCount = Cars;
        riders.playerMaxHoldingTime = 0;
        riders.minDistanceBetweenSpawns = 8;
    });
    const GamePlayHandler& root = *GamePlayHandler::Instance;
    root.playerHandler().PlayerTeleport({203, 0.3f, 203}, AngleAxis(45, Vector3::Up));
    // The list may also hold units that are not spawned, so its size alone would not do.
    const auto count = [](const auto& units) {
        return std::ranges::count_if(units.All(), [](const auto& unit) { return unit->isSpawned(); });
    };
    const auto people = [&] { return count(root.spawnManager().Npc); };
    const auto cars = [&] { return int(root.city().ridersHandler().riders().size()); };
    // Waits until both numbers are reached, but for 60 * 240 = 14400 frames at most, which is 240
    // seconds of game time. After that the measurement goes on with whoever has come.
    for (int i = 0; i < 60 * 240 && (people() < People || cars() < Cars); ++i)
        city.game.Frame(1.0 / 60);
    const std::size_t before = Allocations();
    for (auto _ : state)
        city.game.Frame(1.0 / 60);
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
    // Counted after the loop, so these show whether the crossing was still full at the end.
    state.counters["people"] = double(people());
    state.counters["cars"] = double(cars());
}
BENCHMARK(FrameOfABusyStreet)->Unit(benchmark::kMillisecond)->Iterations(1200);

} // namespace
