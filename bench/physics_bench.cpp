/*
 * Compares rays cast through the layer's Physics with rays in a bare Bullet world, and times
 * frames of a street with walkers and crates. Street builds the ground and the houses for the
 * layer, and RaysOfTheLibrary repeats them by hand. Only PlaceOfHouse and Houses are shared, so
 * any other change to the street has to be made in both.
 */
#include "bench/allocations.h"
#include "platform/game.h"
#include "platform/physics/character.h"

#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>

using namespace platform;

namespace
{

constexpr int Houses = 200;

// Houses stand in pairs on both sides of the street, a pair every 12 metres: house 5 is at x = 12
// and z = 2 * 12 = 24. Being 10 high, they stand on height 0 with their centre at 5.
Vector3 PlaceOfHouse(int i) { return {i % 2 == 0 ? -12.0f : 12.0f, 5, float(i / 2) * 12}; }

class Street
{
public:
    Street()
    {
        // The 26 slabs reach from z = -25 to 1275, past the last pair of houses at 99 * 12 = 1188.
        for (int i = 0; i < 26; ++i)
            Box({0, -0.5f, float(i) * 50}, {50, 1, 50});
        for (int i = 0; i < Houses; ++i)
            Box(PlaceOfHouse(i), {10, 10, 10});
    }
    // Returns the object so that the caller can add to it, as the crates below get their Body.
    Object& Box(Vector3 position, Vector3 size)
    {
        Object& box = game.world().Create("box");
        box.SetPosition(position);
        box.Add<BoxCollider>().size = size;
        return box;
    }
    Game game;
};

void RaysOfTheLayer(benchmark::State& state)
{
    Street street;
    Physics& physics = street.game.physics();
    for (auto _ : state)
    {
        for (int i = 0; i < 1000; ++i)
            benchmark::DoNotOptimize(physics.Ray({0, 1, float(i)}, {i % 2 ? 1.0f : -1.0f, 0, 0.3f}, 30, -1));
    }
}
BENCHMARK(RaysOfTheLayer);

void RaysOfTheLibrary(benchmark::State& state)
{
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase broadphase;
    btCollisionWorld world(&dispatcher, &broadphase, &configuration);
    // Bullet takes half the size: 5 for a house of 10, and 25 by 0.5 for a slab of 50 by 1.
    btBoxShape house({5, 5, 5});
    btBoxShape ground({25, 0.5f, 25});
    std::vector<std::unique_ptr<btCollisionObject>> objects;
    const auto add = [&](btCollisionShape& shape, Vector3 position) {
        auto& object = objects.emplace_back(std::make_unique<btCollisionObject>());
        object->setCollisionShape(&shape);
        // Set before the object joins the world, which takes its bounds from the transform at that
        // moment. No step runs here that would refresh them for the rays.
        object->setWorldTransform(btTransform(btQuaternion::getIdentity(), {position.x, position.y, position.z}));
        world.addCollisionObject(object.get());
    };
    for (int i = 0; i < 26; ++i)
        add(ground, {0, -0.5f, float(i) * 50});
    for (int i = 0; i < Houses; ++i)
        add(house, PlaceOfHouse(i));
    for (auto _ : state)
    {
        for (int i = 0; i < 1000; ++i)
        {
            const btVector3 from(0, 1, float(i));
            // Bullet wants an end point and not a direction, so the direction, about 1.04 long, is
            // brought to length one and then stretched to 30.
            const btVector3 to = from + btVector3(i % 2 ? 1.0f : -1.0f, 0, 0.3f).normalized() * 30;
            btCollisionWorld::ClosestRayResultCallback hit(from, to);
            world.rayTest(from, to, hit);
            benchmark::DoNotOptimize(hit.m_hitPointWorld);
        }
    }
}
BENCHMARK(RaysOfTheLibrary);

// Walks straight ahead at 1.4 metres per second, whatever the frame's length. It needs a
// CharacterController on its object, as it uses what it finds without a check.
class Walker : public Component
{
public:
    void EachFrame() override
    {
        CharacterController& character = *object().Find<CharacterController>();
        character.Move(object().forward() * (1.4f * game().clock().frameTime()));
    }
};

void FrameOfWalkersAndLooseBodies(benchmark::State& state)
{
    Street street;
    for (int i = 0; i < 60; ++i)
    {
        Object& walker = street.game.world().Create("walker");
        // Headings differ by 30 degrees from one walker to the next, so some follow the street and
        // others run into the houses.
        walker.SetPose({float(i % 6) - 3, 1.03f, float(i) * 4}, FromEuler({0, float(i) * 30, 0}));
        walker.Add<CharacterController>();
        walker.Add<Walker>();
    }
    for (int i = 0; i < 30; ++i)
    {
        Object& crate = street.Box({float(i % 5) - 2, 3, float(i) * 8 + 2}, {0.5f, 0.5f, 0.5f});
        crate.Add<Body>();
    }
    street.game.Frames(30, 1.0 / 60);
    const std::size_t before = Allocations();
    for (auto _ : state)
        street.game.Frame(1.0 / 60);
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameOfWalkersAndLooseBodies)->Unit(benchmark::kMicrosecond)->Iterations(3000);

} // namespace
