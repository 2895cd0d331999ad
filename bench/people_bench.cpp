/*
 * Measures people with ragdolls, and sets the step of the layer against one of Bullet alone.
 * StepOfFigures and StepOfAsManyPartsInTheLibrary share the numbers, the places and the rhythm of
 * blows, so a change to the load of one belongs in the other too. Both run the physics step by
 * itself, while FrameOfAStreetOfPeople runs whole frames of the game with people at different
 * levels of detail.
 */
#include "bench/allocations.h"
#include "platform/game.h"
#include "platform/people/npc.h"
#include "platform/people/ragdoll.h"
#include "platform/ways/navmesh.h"

#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>
#include <benchmark/benchmark.h>
#include <btBulletDynamicsCommon.h>

using namespace platform;

namespace
{

constexpr int Glued = 60;
constexpr int Loose = 5;
// The bodies of one figure in the Bullet version. It is not read from the ragdolls, so it has to
// be kept equal to theirs by hand.
constexpr int Parts = 11;
constexpr float Step = 1.0f / 60;
/// The loose ones are thrown up again and again, so that they never sleep.
constexpr int StepsBetweenBlows = 60;

// A grid of eight in a row, two metres apart: figure 13 stands at x = 5 * 2 - 8 = 2 and z = 1 * 2
// = 2.
Vector3 PlaceOf(int i) { return {float(i % 8) * 2 - 8, 0, float(i / 8) * 2}; }

// Ground of 80 by 80 metres whose top lies at height 0, as the box is 1 high and its centre is at
// -0.5. The fixed seed gives each run the same random numbers.
class Square
{
public:
    Square()
    {
        Object& ground = game.world().Create("Ground");
        ground.SetPosition({0, -0.5f, 0});
        ground.Add<BoxCollider>().size = {80, 1, 80};
    }
    Object& Put(const char* name, int i)
    {
        return game.world().Instantiate(*game.assets().FindTemplate(name), PlaceOf(i), {});
    }
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
};

void StepOfFigures(benchmark::State& state)
{
    Square square;
    std::vector<Ragdoll*> ragdolls;
    for (int i = 0; i < Glued + Loose; ++i)
        ragdolls.push_back(square.Put("Person", i).Find<Ragdoll>().get());
    square.game.Frames(2, double(Step));
    for (int i = 0; i < Loose; ++i)
        ragdolls[std::size_t(i)]->SetState(RagdollState::Dead);
    const std::size_t before = Allocations();
    int step = 0;
    for (auto _ : state)
    {
        // The step is tested in the loop's condition, so the loose figures are hit at steps 0, 60,
        // 120 and so on, once per second of simulated time, and the loop ends at once at the other
        // steps.
        for (int i = 0; i < Loose && step % StepsBetweenBlows == 0; ++i)
            ragdolls[std::size_t(i)]->MuscleOf(HumanBone::Chest)->Hit(0, {0, 20000, 0}, {});
        ++step;
        // Called by hand, since no frame of the game runs here: the time covers the ragdolls' own
        // work and the physics step.
        for (Ragdoll* const ragdoll : ragdolls)
            ragdoll->AfterFrame();
        square.game.physics().Step(Step);
    }
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(StepOfFigures)->Unit(benchmark::kMicrosecond)->Iterations(3000);

// The same load made from bare Bullet objects: 65 figures of 11 capsules are 715 bodies. The first
// 55 are dynamic and joined into chains, the other 660 are kinematic and are moved from outside,
// like figures led by their animation.
void StepOfAsManyPartsInTheLibrary(benchmark::State& state)
{
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world(&dispatcher, &broadphase, &solver, &configuration);
    // Bullet then refreshes the bounds of active bodies only, and not of all bodies at each step.
    world.setForceUpdateAllAabbs(false);
    btBoxShape ground({40, 0.5f, 40});
    btCapsuleShape limb(0.07f, 0.1f);
    btVector3 inertia;
    // Worked out once for a mass of 6, which all dynamic bodies here share along with the shape.
    // Bodies without mass get zero inertia instead.
    limb.calculateLocalInertia(6, inertia);
    std::vector<std::unique_ptr<btRigidBody>> bodies;
    std::vector<std::unique_ptr<btTypedConstraint>> joints;
    const auto add = [&](float mass, btCollisionShape& shape, const btVector3& place, int group, int mask) {
        auto& body = bodies.emplace_back(std::make_unique<btRigidBody>(
            btRigidBody::btRigidBodyConstructionInfo(mass, nullptr, &shape, mass > 0 ? inertia : btVector3(0, 0, 0))));
        body->setWorldTransform(btTransform(btQuaternion::getIdentity(), place));
        world.addRigidBody(body.get(), group, mask);
        return body.get();
    };
    // Bullet lets two bodies collide only if the group of each is in the mask of the other. The
    // ground (1, 2) thus meets the loose parts (2, 1), while loose parts pass through one another
    // and the glued ones (2, 0) touch nothing.
    add(0, ground, {0, -0.5f, 0}, 1, 2);
    std::vector<btRigidBody*> parts;
    for (int i = 0; i < (Glued + Loose) * Parts; ++i)
    {
        const Vector3 place = PlaceOf(i / Parts);
        const bool isLoose = i < Loose * Parts;
        btRigidBody* const part =
            add(isLoose ? 6 : 0, limb, {place.x, 0.1f + float(i % Parts) * 0.16f, place.z}, 2, isLoose ? 1 : 0);
        if (!isLoose)
        {
            part->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
            // Without this a kinematic body could fall asleep and drop out of the work of a step.
            part->setActivationState(DISABLE_DEACTIVATION);
        }
        else if (i % Parts > 0)
        {
            // Joins a part to the one before it, which is still the last in the list because the
            // new part is added further down. The anchors at 0.08 above and below meet halfway
            // between centres 0.16 apart. The first part of a figure has no joint, so the figures
            // stay separate.
            auto joint = std::make_unique<btGeneric6DofSpring2Constraint>(
                *parts.back(), *part, btTransform(btQuaternion::getIdentity(), {0, 0.08f, 0}),
                btTransform(btQuaternion::getIdentity(), {0, -0.08f, 0}));
            // About 29 degrees each way. The linear limits keep their default of zero, so the
            // joint turns but does not stretch.
            joint->setAngularLowerLimit({-0.5f, -0.5f, -0.5f});
            joint->setAngularUpperLimit({0.5f, 0.5f, 0.5f});
            joint->setOverrideNumSolverIterations(15);
            world.addConstraint(joint.get(), true);
            joints.push_back(std::move(joint));
        }
        parts.push_back(part);
    }
    int step = 0;
    for (auto _ : state)
    {
        for (int i = 0; i < Loose && step % StepsBetweenBlows == 0; ++i)
        {
            // An impulse does not wake a sleeping body in Bullet, so the middle part, 11 / 2 = 5,
            // is woken first. The impulse is a force of 20000 over one step, about 333.
            parts[std::size_t(i * Parts + Parts / 2)]->activate(true);
            parts[std::size_t(i * Parts + Parts / 2)]->applyCentralImpulse({0, 20000 * Step, 0});
        }
        ++step;
        // Starts behind the 55 loose parts. The shift of one centimetre changes its sign from step
        // to step, so the glued parts keep moving without drifting away.
        for (std::size_t i = Loose * Parts; i < parts.size(); ++i)
        {
            btTransform place = parts[i]->getWorldTransform();
            place.getOrigin() += btVector3(step % 2 ? 0.01f : -0.01f, 0, 0);
            parts[i]->setWorldTransform(place);
        }
        // With zero substeps Bullet makes one step of just this length, without gathering time or
        // interpolating.
        world.stepSimulation(Step, 0);
    }
}
BENCHMARK(StepOfAsManyPartsInTheLibrary)->Unit(benchmark::kMicrosecond)->Iterations(3000);

/// Sixty people who wander: a few near the player, some farther away, most of them switched down.
void FrameOfAStreetOfPeople(benchmark::State& state)
{
    Square square;
    square.game.world().Create("Ways").Add<NavMeshes>();
    for (int i = 0; i < 60; ++i)
    {
        Object& person = square.Put("Npc", i);
        Ragdoll& ragdoll = *person.Find<Ragdoll>();
        Npc& npc = *person.FindDown<Npc>();
        // Persons 0 to 7 are active, 8 to 24 kinematic and 25 to 59 disabled.
        ragdoll.SetMode(i < 8 ? RagdollMode::Active : i < 25 ? RagdollMode::Kinematic : RagdollMode::Disabled);
        // With the argument 25 the disabled ones are not activated either; with 60 everyone is,
        // which shows what the far people cost.
        npc.SetActivated(i < 25 || state.range(0) == 60);
    }
    square.game.Frames(120, double(Step));
    const std::size_t before = Allocations();
    for (auto _ : state)
        square.game.Frame(double(Step));
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameOfAStreetOfPeople)->ArgName("awake")->Arg(25)->Arg(60)->Unit(benchmark::kMicrosecond)->Iterations(3000);

} // namespace
