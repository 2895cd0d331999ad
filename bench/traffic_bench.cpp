/*
 * Measures fifteen drivers in traffic, first their thinking alone and then with the frame that
 * moves their cars. Traffic sets up the ground, the cars and their routes and gets them going.
 * Think updates the drivers by hand and has to come before each Frame, so that the cars move by
 * fresh decisions.
 */
#include "bench/allocations.h"
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "vehicles/ai/car_driver_brain.h"

#include <benchmark/benchmark.h>
#include <memory>

using namespace game;

namespace
{

constexpr int Cars = 15;
constexpr float Step = 0.02f;

/// Every driver goes round a block of 40 m by himself.
struct Traffic
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    std::vector<std::unique_ptr<CarDriverBrain>> drivers;

    Traffic()
    {
        // The same 0.02 s goes to the clock, the drivers and the frames, which keeps them in step.
        game.clock().SetStepLength(Step);
        Object& ground = game.world().Create("ground");
        ground.SetPosition({120, -0.5f, 80});
        ground.Add<BoxCollider>().size = {400, 1, 300};
        const DriverSettings& settings = game.assets().Get<DriverSettings>("TrafficDriver");
        for (int i = 0; i < Cars; ++i)
        {
            // Blocks start 60 m apart and are 40 wide, so routes stay 20 m from each other: car 7
            // starts at x = 120, z = 60.
            const Vector3 corner{float(i % 5) * 60, 0.6f, float(i / 5) * 60};
            Object& car = game.world().Instantiate(*game.assets().FindTemplate("Sedan"), corner, {});
            CarDriverBrain& driver = *drivers.emplace_back(std::make_unique<CarDriverBrain>(settings));
            driver.EnterVehicle(car.Find<IEnterableVehicle>());
            // The last point is the corner where the car starts, which closes the round.
            driver.SetWaypoints(
                {corner + Vector3{0, 0, 40}, corner + Vector3{40, 0, 40}, corner + Vector3{40, 0, 0}, corner}, true,
                false);
        }
        // Three seconds of driving, 150 * 0.02, before anything is measured.
        for (int i = 0; i < 150; ++i)
        {
            Think();
            game.Frame(double(Step));
        }
    }
    void Think()
    {
        for (const std::unique_ptr<CarDriverBrain>& driver : drivers)
            driver->Update(Step);
    }
};

// No frame runs in the loop, so the cars stay where they are and the drivers think about the same
// scene again and again.
void ThoughtsOfDrivers(benchmark::State& state)
{
    Traffic traffic;
    const std::size_t before = Allocations();
    for (auto _ : state)
        traffic.Think();
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(ThoughtsOfDrivers)->Unit(benchmark::kMicrosecond)->Iterations(3000);

void FrameOfTraffic(benchmark::State& state)
{
    Traffic traffic;
    for (auto _ : state)
    {
        traffic.Think();
        traffic.game.Frame(double(Step));
    }
}
BENCHMARK(FrameOfTraffic)->Unit(benchmark::kMicrosecond)->Iterations(3000);

} // namespace
