/*
 * Checks the physics of the game through its public calls: bodies, contacts, volumes, queries,
 * joints, friction and mesh colliders. The fixture makes boxes and bodies, and the tests advance
 * the world in frames of 1/60 second. Ears added to objects write down what they are told as a
 * short text, so a test can compare both which events came and in what order. Most expected
 * numbers follow from the sizes and speeds in the test itself.
 */
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/picture/mesh.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

// All bits set, so the queries leave out no layer.
constexpr int All = -1;

// Notes each event first and then calls the test's handler, which may destroy one of the objects
// involved. The field last holds the latest beginning only; an end is written to the text but
// leaves it alone.
class Ear : public Component, public ContactListener, public VolumeListener
{
public:
    void OnContactBegin(const Contact& contact) override
    {
        last = contact;
        heard += "begin ";
        // Most tests set no handler, and calling an empty std::function throws.
        if (onBegin)
            onBegin(contact);
    }
    void OnContactEnd(const Contact& contact) override
    {
        heard += "end ";
        if (onEnd)
            onEnd(contact);
    }
    void OnVolumeEnter(const Visitor& visitor) override { heard += "+" + visitor.transform->name() + " "; }
    void OnVolumeExit(const Visitor& visitor) override { heard += "-" + visitor.transform->name() + " "; }

    // Empties the text as it returns it, so each check sees only what has happened since the one
    // before.
    std::string Taken() { return std::exchange(heard, {}); }
    std::string heard;
    Contact last;
    std::function<void(const Contact&)> onBegin;
    std::function<void(const Contact&)> onEnd;
};

class PhysicsTest : public testing::Test
{
public:
    Object& Box(std::string_view name, Vector3 position, Vector3 size)
    {
        Object& object = game.world().Create(name);
        object.SetPosition(position);
        object.Add<BoxCollider>().size = size;
        return object;
    }
    Body& Falling(std::string_view name, Vector3 position, float mass = 1)
    {
        Object& object = Box(name, position, {1, 1, 1});
        Body& body = object.Add<Body>();
        body.SetMass(mass);
        return body;
    }
    // With the default step length one such frame is one physics step, which lets tests count
    // steps.
    void Steps(int count) { game.Frames(count, 1.0 / 60); }

    Game game;
    Physics& physics = game.physics();
};

TEST_F(PhysicsTest, ABodyFallsAndComesToRestOnTheGround)
{
    Box("ground", {0, -0.5f, 0}, {20, 1, 20});
    Body& crate = Falling("crate", {0, 3, 0});
    Steps(30);
    // Half a second at 9.81 m/s² gives 4.9 m/s. It has fallen only about 1.2 of the 2.5 m, so the
    // ground has not slowed it yet.
    EXPECT_NEAR(crate.velocity().y, -4.9f, 0.1f);
    Steps(200);
    EXPECT_NEAR(crate.object().position().y, 0.5f, 0.02f);
    EXPECT_TRUE(crate.sleeping());
    // The body is asleep. The placement has to show in the next query, before any step, and also
    // wake the body so that it falls again.
    crate.object().SetPosition({5, 4, 0});
    EXPECT_TRUE(physics.Ray({5, 6, 0}, {0, -1, 0}, 2, All)) << "the next query sees a placement";
    Steps(1);
    EXPECT_LT(crate.object().position().y, 4);
}

TEST_F(PhysicsTest, ContactsTellTheVelocitiesFromBeforeTheSolver)
{
    // A car breaks a fence: the handler removes the fence and gives the car back its speed.
    const Handle<Object> fence(Box("fence", {3, 0.5f, 0}, {0.2f, 1, 4}));
    Body& car = Falling("car", {0, 0.5f, 0}, 1000);
    car.SetUsesGravity(false);
    car.SetVelocity({10, 0, 0});
    Ear& ear = car.object().Add<Ear>();
    // ownVelocity is the speed before the collision was solved. By the time the handler runs the
    // solver has already slowed the car, so setting it back is what makes the fence cost no speed.
    ear.onBegin = [&](const Contact& contact) {
        contact.transform->Destroy();
        car.SetVelocity(contact.ownVelocity);
    };
    Steps(40);
    // No end follows, although the fence is gone: the handler destroyed it itself.
    EXPECT_EQ(ear.heard, "begin ");
    EXPECT_NEAR(ear.last.ownVelocity.x, 10, 0.01f);
    EXPECT_LT(ear.last.normal.x, -0.9f);
    EXPECT_NEAR(car.velocity().x, 10, 0.01f);
    EXPECT_FALSE(fence);
}

TEST_F(PhysicsTest, AGlancingBlowIsHeard)
{
    const auto car = [&](Vector3 place) -> Body& {
        Object& object = Box("car", place, {1.8f, 1, 4.3f});
        Object& wheel = object.AddChild("wheel");
        // The wheel sticks out 0.15 beyond the side of the box. With the cars 1.85 to 1.94 apart
        // their boxes pass each other, while the parked one's wheel reaches 1 to 10 cm into the
        // path of the other.
        wheel.SetLocalPosition({-0.8f, 0, -1.3f});
        wheel.Add<SphereCollider>().radius = 0.25f;
        Body& body = object.Add<Body>();
        body.SetMass(1400);
        body.SetUsesGravity(false);
        return body;
    };
    int blows = 0;
    for (int i = 0; i < 300; ++i)
    {
        // The corner of one meets the other's wheel, and is past it in the next step.
        Body& parked = car({1.85f + float(i % 10) * 0.01f, 0, 6});
        // At 15 m/s a step covers 0.25 m. Shifting the start by a millimetre each round, 0.3 m in
        // all, tries every phase in which the corner can meet the wheel.
        Body& fast = car({0, 0, float(i) * 0.001f});
        fast.SetVelocity({0, 0, 15});
        const Ear& ear = fast.object().Add<Ear>();
        Steps(40);
        // A changed velocity proves that the solver saw a touch, so the ear must have been told of
        // it.
        if (Distance(fast.velocity(), {0, 0, 15}) > 0.1f)
        {
            ++blows;
            EXPECT_FALSE(ear.heard.empty()) << i;
        }
        parked.object().Destroy();
        fast.object().Destroy();
    }
    // Guards the test itself: without enough blows the check in the loop would never have run.
    EXPECT_GT(blows, 10);
}

TEST_F(PhysicsTest, TouchesOfOneStepAreToldInTheOrderOfCreation)
{
    Box("ground", {0, -0.5f, 0}, {100, 1, 100});
    std::vector<int> told;
    for (int i = 0; i < 20; ++i)
    {
        // Equal heights make all balls land in the same step, so only the order of telling is left
        // to differ.
        Body& ball = Falling("ball", {float(i) * 2, 1, 0});
        ball.object().Add<Ear>().onBegin = [&told, i](const Contact&) { told.push_back(i); };
        // As many lives in between as a picture may begin.
        for (int life = 0; life < i * 7; ++life)
            OwnLife();
    }
    Steps(60);
    EXPECT_EQ(told.size(), 20u);
    EXPECT_TRUE(std::ranges::is_sorted(told));
}

TEST_F(PhysicsTest, BodiesMoveEvenlyInFramesOfAnyLength)
{
    Body& car = Falling("car", {0, 0, 0});
    car.SetUsesGravity(false);
    car.SetVelocity({20, 0, 0});
    const Object& object = car.object();
    game.Frame(1.0 / 60);
    for (int i = 0; i < 200; ++i)
    {
        // Frames shorter than a step and longer than two, 0.0069 and 0.04 seconds against 0.0167.
        // Moving in whole steps would show nothing in some frames and a double jump in others; at
        // 20 m/s the shortest must show 0.138 m.
        const double seconds = std::array{0.012, 0.0167, 0.021, 0.0069, 0.04}[std::size_t(i % 5)];
        const float before = object.position().x;
        game.Frame(seconds);
        ASSERT_NEAR((object.position().x - before) / float(seconds), 20, 0.1f) << i;
    }
    // Where the game puts it, it goes on from.
    car.object().SetPosition({-5, 0, 0});
    game.Frame(0.01);
    // Blending from the old place would show the car somewhere on its way back. From -5 it may
    // only have gone on by 20 * 0.01 = 0.2 m.
    EXPECT_NEAR(object.position().x, -4.8f, 0.2f);
}

TEST_F(PhysicsTest, PartsOfABodyHearTheirOwnTouches)
{
    Box("ground", {0, -0.5f, 0}, {20, 1, 20});
    Body& figure = Falling("figure", {0, 3, 0}, 80);
    Object& foot = figure.object().AddChild("foot");
    foot.SetLocalPosition({0, -1.5f, 0});
    foot.Add<SphereCollider>();
    Object& head = figure.object().AddChild("head");
    head.SetLocalPosition({0, 1.5f, 0});
    head.Add<SphereCollider>();
    Ear& ofFoot = foot.Add<Ear>();
    Ear& ofHead = head.Add<Ear>();
    Ear& ofBody = figure.object().Add<Ear>();
    Steps(40);
    EXPECT_EQ(ofFoot.Taken(), "begin ");
    EXPECT_EQ(&ofFoot.last.own->object(), &foot);
    EXPECT_LT(ofFoot.last.ownVelocity.y, -3);
    // The body's own object hears the touch of its foot as well, while the head, a part that
    // touched nothing, hears none.
    EXPECT_EQ(ofBody.Taken(), "begin ");
    EXPECT_EQ(ofHead.Taken(), "");
    figure.object().SetPosition({0, 9, 0});
    Steps(2);
    EXPECT_EQ(ofFoot.Taken(), "end ");
}

TEST_F(PhysicsTest, AFastBodyStopsAtAThinWall)
{
    Box("wall", {30, 0, 0}, {0.1f, 10, 10});
    Object& bullet = game.world().Create("bullet");
    bullet.Add<SphereCollider>().radius = 0.05f;
    Body& body = bullet.Add<Body>();
    // At 200 m/s a step covers 3.3 m, so a wall 0.1 thick can lie wholly between two positions.
    // Continuous detection looks at the way between them.
    body.SetContinuous(true);
    body.SetUsesGravity(false);
    body.SetVelocity({200, 0, 0});
    Steps(30);
    EXPECT_LT(bullet.position().x, 30);
}

TEST_F(PhysicsTest, CastsMeetTheNearestAndSkipWhereTheyStart)
{
    Object& house = Box("house", {0, 0, 10}, {4, 4, 2});
    Box("start", {0, 0, 0}, {1, 1, 1});
    Object& door = Box("door", {0, 0, 5}, {2, 2, 0.1f});
    door.Find<BoxCollider>()->SetTrigger(true);
    // The ray starts inside the box at the origin, which is therefore no hit, and passes the door
    // because triggers are left out unless asked for. The house's face is at 10 - 1 = 9.
    const RayHit hit = physics.Ray({}, Vector3::Forward, 20, All);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit.transform, &house);
    EXPECT_NEAR(hit.distance, 9, 0.001f);
    EXPECT_EQ(hit.normal, -Vector3::Forward);
    EXPECT_EQ(physics.Ray({}, Vector3::Forward, 20, All, Triggers::Included).transform, &door);
    EXPECT_FALSE(physics.Ray({}, Vector3::Forward, 8, All));
    EXPECT_EQ(physics.SphereCast({}, 0.4f, Vector3::Forward, 20, All).transform, &house);
    // The distance is how far the centre travels: 9 less the radius of 0.4.
    EXPECT_NEAR(physics.SphereCast({}, 0.4f, Vector3::Forward, 20, All).distance, 8.6f, 0.01f);
    // Starting right at the surface still counts as a hit, at distance 0, unlike starting inside.
    EXPECT_NEAR(physics.SphereCast({0, 0, 8.6f}, 0.4f, Vector3::Forward, 20, All).distance, 0, 0.01f);
    EXPECT_TRUE(physics.LineBlocked({0, 0, 3}, {0, 0, 20}, All));

    std::array<RayHit, 4> hits;
    // From z = -5 the ray starts outside the first box, so this time both are met, the nearer one
    // first.
    ASSERT_EQ(physics.RayAll({0, 0, -5}, Vector3::Forward, 30, All, hits), 2);
    EXPECT_EQ(hits[1].transform, &house);
    std::array<Collider*, 8> touching;
    // The sphere spans z = 0.5 to 9.5: it reaches into the house and just touches the face of the
    // box at the origin. The door is counted only with triggers included.
    ASSERT_EQ(physics.OverlapSphere({0, 0, 5}, 4.5f, All, touching), 2);
    EXPECT_EQ(&touching[0]->object(), &house);
    EXPECT_EQ(physics.OverlapSphere({0, 0, 5}, 4.5f, All, touching, Triggers::Included), 3);

    // A collider scaled to nothing is no longer found, and it comes back with the next scale.
    // Doubled in depth, the house begins at 10 - 2 = 8.
    house.SetLocalScale({0, 0, 0});
    EXPECT_FALSE(physics.Ray({}, Vector3::Forward, 20, All));
    house.SetLocalScale({1, 1, 2});
    EXPECT_NEAR(physics.Ray({}, Vector3::Forward, 20, All).distance, 8, 0.001f);
}

TEST_F(PhysicsTest, ACompoundBodyKeepsItsPartsApart)
{
    Body& car = Falling("car", {0, 0, 0}, 500);
    car.SetUsesGravity(false);
    Object& trailer = car.object().AddChild("trailer");
    trailer.SetLocalPosition({0, 0, 4});
    trailer.Add<SphereCollider>();
    const RayHit hit = physics.Ray({5, 0, 4}, {-1, 0, 0}, 10, All);
    ASSERT_TRUE(hit);
    EXPECT_EQ(&hit.collider->object(), &trailer);
    // A hit names the part in its collider, but the whole in its body and transform.
    EXPECT_EQ(hit.body, &car);
    EXPECT_EQ(hit.transform, &car.object());
    EXPECT_NEAR(hit.distance, 4.5f, 0.01f);
    trailer.SetActive(false);
    EXPECT_FALSE(physics.Ray({5, 0, 4}, {-1, 0, 0}, 10, All));
    car.object().SetActive(false);
    EXPECT_FALSE(physics.Ray({5, 0, 0}, {-1, 0, 0}, 10, All));
    car.object().SetActive(true);
    trailer.SetActive(true);
    EXPECT_TRUE(physics.Ray({5, 0, 4}, {-1, 0, 0}, 10, All));
    // Shapes have been taken off and put back, which must not recompute the mass that was set.
    EXPECT_EQ(car.mass(), 500);
}

TEST_F(PhysicsTest, EndsNameAPartOfTheBodyThatIsStillThere)
{
    Box("ground", {0, -0.5f, 0}, {20, 1, 20});
    Body& crate = Falling("crate", {0, 2.1f, 0});
    Object& foot = crate.object().AddChild("foot");
    foot.SetLocalPosition({0, -1.5f, 0});
    foot.Add<SphereCollider>();
    Ear& ear = crate.object().Add<Ear>();
    // The foot starts 0.1 above the ground and falls about 0.15 in ten steps, so it has just
    // touched.
    Steps(10);
    ASSERT_EQ(ear.Taken(), "begin ");
    EXPECT_EQ(&ear.last.own->object(), &foot);
    const Collider* named = nullptr;
    // The foot is destroyed before the end is told, so the contact must name another collider of
    // the body rather than one that no longer exists.
    ear.onEnd = [&](const Contact& contact) { named = contact.own; };
    foot.Destroy();
    Steps(2);
    EXPECT_EQ(ear.Taken(), "end ");
    EXPECT_EQ(named, crate.object().Find<BoxCollider>().get());
}

TEST_F(PhysicsTest, VolumesSeeABodyOnceHoweverItComesAndGoes)
{
    Object& zone = Box("zone", {0, 0, 0}, {4, 4, 4});
    zone.Find<BoxCollider>()->SetTrigger(true);
    Ear& ear = zone.Add<Ear>();
    Body& car = Falling("car", {10, 0, 0});
    car.SetKinematic(true);
    // Two colliders in the same place, to show that the volume counts bodies and not colliders.
    car.object().AddChild("trailer").Add<SphereCollider>();
    Steps(1);
    EXPECT_EQ(ear.Taken(), "");
    car.object().SetPosition({0, 0, 0});
    Steps(2);
    EXPECT_EQ(ear.Taken(), "+car ") << "a frozen body by teleport, with two colliders";
    car.object().SetPosition({0, 10, 0});
    Steps(1);
    EXPECT_EQ(ear.Taken(), "-car ");
    zone.SetActive(false);
    // The car is moved in while the volume is off, so no movement can trigger the entry when it is
    // switched on again.
    car.object().SetPosition({0, 0, 0});
    Steps(1);
    zone.SetActive(true);
    Steps(1);
    EXPECT_EQ(ear.Taken(), "+car ") << "a volume switched on around it";
    // Shrunk to nothing the volume loses the car without telling an exit, yet tells a new entry
    // when it grows back.
    zone.SetLocalScale({0, 0, 0});
    Steps(1);
    zone.SetLocalScale({1, 1, 1});
    Steps(1);
    EXPECT_EQ(ear.Taken(), "+car ");
    car.object().Destroy();
    Steps(1);
    // A body destroyed inside leaves without an exit, so whoever counts visitors by these events
    // has to allow for that.
    EXPECT_EQ(ear.Taken(), "");
}

TEST_F(PhysicsTest, ASpringHoldsLightAndHeavyBodiesWithoutExploding)
{
    // On 1 kg this spring swings about five times a second, so a step of 0.02 is a tenth of a
    // swing. That is where a simple integration starts to overshoot; 15 kg swing far more slowly.
    for (const float step : {0.01f, 0.02f})
    {
        for (const float mass : {1.0f, 15.0f})
        {
            game.clock().SetStepLength(step);
            Body& crate = Falling("crate", {0, 0, 0}, mass);
            crate.SetUsesGravity(false);
            crate.SetDrag(10);
            SpringJoint& joint = crate.object().Add<SpringJoint>();
            joint.connectedAnchor = {0, 0, 3};
            joint.spring = 1000;
            joint.damper = 10;
            // 1.5 seconds, which are 150 frames or 75, each as long as one step.
            game.Frames(int(1.5f / step), double(step));
            EXPECT_LT(Distance(crate.object().position(), {0, 0, 3}), 0.1f) << step << " " << mass;
            crate.object().Destroy();
        }
    }
}

TEST_F(PhysicsTest, PushesGatherForTheNextStepAndPlacementsGiveNoVelocity)
{
    Body& crate = Falling("crate", {0, 0, 0}, 2);
    crate.SetUsesGravity(false);
    crate.SetAngularDrag(0);
    crate.AddForce({120, 0, 0});
    // A plain force only takes effect in the next step, where 120 N on 2 kg over 1/60 second give
    // 1 m/s. Changes of velocity and impulses, below, can be read at once.
    EXPECT_EQ(crate.velocity(), Vector3::Zero);
    Steps(1);
    EXPECT_NEAR(crate.velocity().x, 1, 0.001f);
    crate.AddForce({0, 3, 0}, ForceMode::VelocityChange);
    EXPECT_NEAR(crate.velocity().y, 3, 0.001f);
    crate.SetVelocity({});
    crate.AddExplosion(100, {0, -2.5f, 0}, 4, 0, ForceMode::Impulse);
    // The distance is taken to the nearest point of the crate, at -0.5, so it is 2 of 4 and leaves
    // 50 of the 100. Measured to its middle it would be 2.5, and the speed only 18.75.
    EXPECT_NEAR(crate.velocity().y, 25, 0.5f) << "half the strength at half the radius, on 2 kg";

    Body& lift = Falling("lift", {50, 0, 0});
    lift.SetKinematic(true);
    lift.MoveTo({50, 0.5f, 0});
    Steps(1);
    // Moving 0.5 m in 1/60 second is 30 m/s. Without another MoveTo the next step sets the
    // velocity back to zero, and a plain placement never gives one.
    EXPECT_NEAR(lift.velocity().y, 30, 0.01f);
    EXPECT_EQ(lift.object().position(), Vector3(50, 0.5f, 0));
    Steps(1);
    EXPECT_EQ(lift.velocity(), Vector3::Zero);
    lift.object().SetPosition({60, 0, 0});
    Steps(1);
    EXPECT_EQ(lift.velocity(), Vector3::Zero);
}

TEST_F(PhysicsTest, AColliderThatIsOffMayGoBeforeTheNextStep)
{
    Object& crate = Box("crate", {}, {1, 1, 1});
    crate.Find<Collider>()->SetEnabled(false);
    crate.Add<Body>();
    crate.Destroy();
    // Frees the objects before any step has run, so the query after it must not come across a
    // collider that was noted but is already gone.
    game.world().FreeDestroyed();
    EXPECT_FALSE(physics.Ray({0, 5, 0}, {0, -1, 0}, 10, All));
}

TEST_F(PhysicsTest, ARayCanLeaveOutOneBodyWithAllItsColliders)
{
    Body& car = Falling("car", {0, 1, 0});
    // The collider's centre is a metre below the car's middle, so it fills the space from -0.5 to
    // 0.5 under the car's own box. Both have to be left out for the ray to reach the road's top at
    // -1.5.
    car.object().AddChild("bumper").Add<BoxCollider>().center = {0, -1, 0};
    Object& road = Box("road", {0, -2, 0}, {10, 1, 10});
    EXPECT_EQ(physics.Ray({0, 3, 0}, {0, -1, 0}, 10, All).transform, &car.object());
    EXPECT_EQ(physics.Ray({0, 3, 0}, {0, -1, 0}, 10, All, car).transform, &road);
}

TEST_F(PhysicsTest, EachColliderOfABodyHasItsOwnFriction)
{
    Box("ground", {0, -0.5f, 0}, {200, 1, 20});
    struct Case
    {
        float underneath;
        float onTop;
        bool slides;
    };
    // Only the lower box touches the ground, so its friction alone must decide. The case with
    // friction only on top would stop as well if the body used one value for all its colliders.
    for (const Case& each : {Case{0.6f, 0, false}, {0, 0.6f, true}, {0, 0, true}})
    {
        Object& sledge = game.world().Create("sledge");
        sledge.SetPosition({0, 0.5f, 0});
        BoxCollider& runner = sledge.Add<BoxCollider>();
        runner.SetFriction(each.underneath);
        BoxCollider& load = sledge.Add<BoxCollider>();
        load.center = {0, 1, 0};
        load.SetFriction(each.onTop);
        Body& body = sledge.Add<Body>();
        body.SetAngularDrag(0);
        body.SetVelocity({4, 0, 0});
        Steps(120);
        EXPECT_NEAR(body.velocity().x, each.slides ? 4 : 0, 0.2f) << each.underneath << " " << each.onTop;
        // Clears the track for the next sledge, which starts in the same place.
        sledge.Destroy();
    }
}

TEST_F(PhysicsTest, ABodyOfManyPartsRestsFarFromTheOriginToo)
{
    // At 640 neighbouring floats are about 0.00006 apart, and the odd angles keep the parts from
    // lining up with the axes. Rounding that makes the contacts tremble would keep the body from
    // falling asleep.
    const Vector3 place{640, 0, 480};
    Box("ground", place - Vector3{0, 0.5f, 0}, {20, 1, 20});
    Body& table = Falling("table", place + Vector3{0, 1, 0});
    table.object().SetRotation(FromEuler({0, 57, 0}));
    for (const float side : {-1.0f, 1.0f})
    {
        Object& leg = table.object().AddChild("leg");
        leg.SetLocalPosition({side, 0.1f, 0.3f});
        leg.SetLocalRotation(FromEuler({0, 20, 0}));
        leg.Add<BoxCollider>();
    }
    Steps(300);
    EXPECT_TRUE(table.sleeping());
}

TEST_F(PhysicsTest, AnOverlapIsPushedApartAsFastAsTheBodyAllows)
{
    Box("ground", {0, -5, 0}, {20, 10, 20});
    // Returns how far a body rises in a single step when it starts wholly sunk, with its top level
    // with the ground at 0. The third solver value limits the speed of pushing out: at 1 m/s that
    // is 1/60 m.
    const auto rise = [&](float pushSpeed) {
        Body& body = Falling("stuck", {0, -0.5f, 0});
        body.SetSolver({10, 10, pushSpeed});
        Steps(1);
        const float height = body.object().position().y + 0.5f;
        body.object().Destroy();
        return height;
    };
    EXPECT_NEAR(rise(1), 1.0f / 60, 0.004f);
    EXPECT_GT(rise(30), 0.1f);
}

TEST_F(PhysicsTest, MeshesAreSolid)
{
    Mesh& ramp = game.assets().Add<Mesh>("Ramp");
    ramp.parts = {{.shape = Shape::Ramp, .size = {4, 2, 4}}};
    ramp.Build();
    // The same ray has to meet the slanted face either way, as triangles and as a convex hull.
    for (const bool convex : {false, true})
    {
        Object& object = game.world().Create("ramp");
        MeshCollider& collider = object.Add<MeshCollider>();
        collider.mesh = &ramp;
        collider.convex = convex;
        const RayHit hit = physics.Ray({0, 5, 0}, {0, -1, 0}, 10, All);
        ASSERT_TRUE(hit) << convex;
        // The ramp is 2 high around its middle, so halfway along the slope lies at y = 0; a box
        // around it would be hit at 1. Rising 2 over 4, the face has a normal of about (0, 0.89,
        // -0.45).
        EXPECT_NEAR(hit.point.y, 0, 0.03f);
        EXPECT_GT(hit.normal.y, 0.8f);
        EXPECT_LT(hit.normal.z, -0.4f);
        object.Destroy();
    }
}

} // namespace
