#include "bench/allocations.h"
#include "platform/cars/raycastcar.h"
#include "platform/game.h"

#include <benchmark/benchmark.h>
#include <btBulletDynamicsCommon.h>

using namespace platform;

namespace
{

constexpr int Cars = 30;
constexpr int Tiles = 12;
constexpr float Step = 0.02f;

/// Each on its own circle.
Vector3 PlaceOfCar(int i) { return {float(i % 6) * 45 + 25, 0.6f, float(i / 6) * 45 + 25}; }

void StepOfDrivingCars(benchmark::State& state)
{
    Game game{{.assets = ASSETS_FOLDER}};
    game.clock().SetStepLength(Step);
    for (int i = 0; i < Tiles * Tiles; ++i)
    {
        Object& tile = game.world().Create("tile");
        tile.SetPosition({float(i % Tiles) * 25, -0.5f, float(i / Tiles) * 25});
        tile.Add<BoxCollider>().size = {25, 1, 25};
    }
    for (int i = 0; i < Cars; ++i)
    {
        Object& car = game.world().Instantiate(*game.assets().FindTemplate("Sedan"), PlaceOfCar(i), {});
        RaycastVehicle& vehicle = *car.Find<RaycastVehicle>();
        car.Find<Motor>()->ignition = true;
        vehicle.holdsHandBrakeWhenParked = false;
        vehicle.accelerator = 0.3f;
        vehicle.steering = 0.7f;
    }
    game.Frames(150, double(Step));
    World& world = game.world();
    const std::size_t before = Allocations();
    for (auto _ : state)
    {
        game.clock().SetInStep(true);
        world.Run(Phase::Step);
        game.physics().Step(Step);
        game.clock().SetInStep(false);
    }
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(StepOfDrivingCars)->Unit(benchmark::kMicrosecond)->Iterations(3000);

void StepOfBareBoxesAndRays(benchmark::State& state)
{
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world(&dispatcher, &broadphase, &solver, &configuration);
    btBoxShape ground({12.5f, 0.5f, 12.5f});
    btBoxShape hull({0.9f, 0.56f, 2.15f});
    std::vector<std::unique_ptr<btRigidBody>> bodies;
    const auto add = [&](btCollisionShape& shape, Vector3 place, float mass) -> btRigidBody& {
        btVector3 inertia(0, 0, 0);
        if (mass > 0)
            shape.calculateLocalInertia(mass, inertia);
        auto& body = bodies.emplace_back(std::make_unique<btRigidBody>(mass, nullptr, &shape, inertia));
        body->setWorldTransform(btTransform(btQuaternion::getIdentity(), {place.x, place.y, place.z}));
        world.addRigidBody(body.get());
        return *body;
    };
    for (int i = 0; i < Tiles * Tiles; ++i)
        add(ground, {float(i % Tiles) * 25, -0.5f, float(i / Tiles) * 25}, 0);
    std::vector<btRigidBody*> cars;
    for (int i = 0; i < Cars; ++i)
    {
        cars.push_back(&add(hull, PlaceOfCar(i), 1400));
        cars.back()->setActivationState(DISABLE_DEACTIVATION);
    }
    for (auto _ : state)
    {
        for (btRigidBody* const car : cars)
        {
            for (int wheel = 0; wheel < 4; ++wheel)
            {
                const btVector3 from =
                    car->getWorldTransform() * btVector3(wheel % 2 ? 0.8f : -0.8f, 0, wheel / 2 ? 1.3f : -1.3f);
                const btVector3 to = from - btVector3(0, 0.9f, 0);
                btCollisionWorld::ClosestRayResultCallback hit(from, to);
                hit.m_collisionFilterMask = btBroadphaseProxy::StaticFilter;
                world.rayTest(from, to, hit);
                benchmark::DoNotOptimize(hit.m_hitPointWorld);
            }
        }
        world.stepSimulation(Step, 0);
    }
}
BENCHMARK(StepOfBareBoxesAndRays)->Unit(benchmark::kMicrosecond)->Iterations(3000);

} // namespace
