/*
 * Sets one walking person before the player and checks how he reacts to looks, vehicles, thrown
 * things, doors and damage. The fixture builds him from a template and keeps his Npc and IDamage
 * parts, through which the tests read his health, balance and last attacker. Most tests set
 * something moving, run frames at 60 a second and then look at the outcome. Tests that hit him
 * several times heal him, stand him up and wait before each new hit, so that no result carries
 * over.
 */
#include "flow/damage/damage.h"
#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "flow/world_markers.h"
#include "platform/people/npc.h"
#include "platform/people/ragdoll.h"
#include "platform/scene/layers.h"
#include "platform/ways/navmesh.h"
#include "player/controls/input_manager.h"
#include "player/controls/joysticks.h"
#include "tests/flow/game_play.h"
#include "vehicles/ai/driver_settings.h"
#include "world/interactions/interactive_door.h"
#include "world/npc/npc_location_based_damage_extension.h"
#include "world/npc/npc_reaction_extension.h"
#include "world/npc/vehicle_npc_damage_collider.h"

using namespace game;

namespace
{

/// Somebody five metres before the player, eye to eye with him.
struct Somebody : GamePlay
{
    Object& whole = game.world().Instantiate(*game.assets().FindTemplate("Npc"), Place(), Facing());
    Npc& npc = *whole.FindDown<Npc>();
    IDamage& damage = *npc.object().Find<IDamage>();

    // The player's view is flattened before it is normalised, so looking up or down does not
    // change the five metres. The 0.9 leads from the player's own position down to the height
    // where the person is put.
    Vector3 Place()
    {
        const Vector3 ahead = root->playerHandler().GetDirection();
        return player().position() - Vector3{0, 0.9f, 0} + Normalized(Vector3{ahead.x, 0, ahead.z}) * 5;
    }
    Quaternion Facing()
    {
        const Vector3 back = player().position() - Place();
        return LookRotation({back.x, 0, back.z});
    }
    // Runs after each test, so an error in the log fails even a test whose own checks pass.
    ~Somebody() override { EXPECT_EQ(game.log().failures(), 0); }
};

} // namespace

TEST_F(Somebody, StopsForALookSaysSomethingAndWalksOn)
{
    ReactionsSettings& settings = game.assets().Get<ReactionsSettings>("Reactions");
    settings.detectReactionChance = 1;
    float length = 0;
    Handle<Object> head;
    services.eventMachine().OnMessageBubble.AddFor(npc.life(), [&](const MessageBubbleData& bubble) {
        length = bubble.Duration;
        head = bubble.Transform;
    });
    // Returns the seconds until the condition holds. It gives up after 600 frames and then returns
    // 10, which is outside the limits used for the first two waits.
    const auto waitFor = [&](auto condition) {
        int frames = 0;
        for (; frames < 600 && !condition(); ++frames)
            game.Frame(Frame);
        return float(frames) / 60;
    };
    EXPECT_LT(waitFor([&] { return npc.stopped(); }), 1.5f);
    EXPECT_NEAR(waitFor([&] { return length > 0; }), 1, 0.1f);
    // He stands for as long as the bubble lasts, so the wait is compared with the Duration that
    // the bubble itself brought.
    EXPECT_NEAR(waitFor([&] { return !npc.stopped(); }), length, 0.1f);
    npc.object().SetPosition(npc.object().position() + Vector3{6, 0, 0});
    game.Frames(10, Frame);
    EXPECT_LT(Distance(npc.object().position(), head->position()), 2) << "the bubble goes with him";
}

TEST_F(Somebody, WithoutReactionsHasNothingToRemark)
{
    NpcReactionExtension& reactions = *npc.object().Find<NpcReactionExtension>();
    reactions.reactionSettings = nullptr;
    // Without settings both calls must simply return. The test has no check of its own; the
    // fixture looks for errors in the log at the end.
    reactions.PlayPositiveReaction();
    reactions.PlayNegativeReaction();
}

TEST_F(Somebody, IsHurtByWhatRunsIntoHimOnceASecond)
{
    Object& car = game.world().Create("Car");
    car.Add<VirtualMass>().mass = 80;
    Object& front = car.AddChild("Front");
    front.Add<BoxCollider>().size = {2, 1.4f, 0.4f};
    front.SetLayer(game.layers().Number("Vehicles"));
    const Vector3 place = npc.object().position() + Vector3{0, 0.8f, 0};
    const Vector3 side = npc.object().right();
    car.SetPose(place - side * 4, LookRotation(side));
    game.Frames(10, Frame);
    // The car is switched off while the damage part is added, so that its target is set before it
    // starts to work.
    car.SetActive(false);
    car.Add<VehicleNpcDamageCollider>().target = front;
    car.SetActive(true);
    // Steps of 5/60 metre make 5 m/s. The front goes from 4 metres on one side of him to 2 on the
    // other in about 72 frames, and may cost him only one hit, about 40 of 100.
    for (float way = 0; way < 6; way += 5 / 60.0f)
    {
        car.SetPosition(place + side * (way - 4));
        game.Frame(Frame);
    }
    // 80 kg at 5 m/s, however many parts of him it touches.
    EXPECT_NEAR(damage.GetHealth(), 60, 1);
    EXPECT_FALSE(npc.ragdoll()->balanced());
    EXPECT_EQ(damage.GetLastAttacker(), Handle<Object>(car));
}

TEST_F(Somebody, IsRunOverByEveryKindOfVehicle)
{
    for (const char* const kind : {"Sedan", "DeliveryVan", "SportsCar", "OldSaloon", "Motorbike"})
    {
        SCOPED_TRACE(kind);
        npc.SetHealth(100);
        npc.ragdoll()->Stand();
        // He needs time to get up, and his right side is read only afterwards, since a fall may
        // have turned him. At 12 m/s the five metres take about 25 frames, so the 40 below are
        // enough.
        game.Frames(70, Frame);
        const Vector3 side = npc.object().right();
        Object& car =
            game.world().Instantiate(*game.assets().FindTemplate(kind),
                                     npc.object().position() + Vector3{0, 0.65f, 0} - side * 5, LookRotation(side));
        game.Frames(2, Frame);
        car.Find<Body>()->SetVelocity(side * 12);
        game.Frames(40, Frame);
        EXPECT_LT(damage.GetHealth(), 100);
        EXPECT_FALSE(npc.ragdoll()->balanced());
        car.Destroy();
    }
}

TEST_F(Somebody, StopsWhoWalksOnlyWhileHeStandsAndDriversAlsoWhenHeLies)
{
    game.world().Find<DovrenJoystickProxy>()->SetEnabled(false);
    InputManager& input = *root->playerHandler().GetPlayerInputManager();
    const int drivers = game.assets().Get<DriverSettings>("TrafficDriver").giveWayMask();
    for (const bool lies : {false, true})
    {
        if (lies)
            npc.ragdoll()->SetState(RagdollState::Dead);
        input.SetMoveInput({0, 0});
        game.Frames(60, Frame);
        const Vector3 place = npc.object().position();
        root->playerHandler().PlayerTeleport(place + Vector3{0, 1, -3}, {});
        std::array<Collider*, 8> seen;
        // Drivers must find exactly one collider of his, standing or lying.
        EXPECT_EQ(game.physics().OverlapSphere(place + Vector3::Up, 0.5f, drivers, seen), 1) << lies;
        input.SetMoveInput({0, 1});
        game.Frames(60, Frame);
        // The player starts 3 metres before him and walks for a second. He gets more than a metre
        // past him only if the person lies, so the result must equal lies.
        EXPECT_EQ(player().position().z > place.z + 1, lies);
    }
}

TEST_F(Somebody, StaysWhereACarIsPutOnHim)
{
    const Vector3 start = npc.object().position();
    Object& car = game.world().Instantiate(*game.assets().FindTemplate("Sedan"), start + Vector3{20, 0.65f, 0}, {});
    game.Frames(30, Frame);
    // The car is moved onto him without any speed, which must neither hurt him nor fling him away.
    car.SetPosition(start + Vector3{0, 0.65f, 0});
    game.Frames(60, Frame);
    EXPECT_LT(Distance(npc.object().position(), start), 3);
    EXPECT_EQ(damage.GetHealth(), 100);
}

TEST_F(Somebody, IsHurtByWhatIsHurledAtHimFromAnySide)
{
    for (const float side : {0.0f, 90.0f, 180.0f, 270.0f})
    {
        SCOPED_TRACE(side);
        npc.SetHealth(100);
        npc.ragdoll()->Stand();
        game.Frames(70, Frame);
        const Vector3 from = AngleAxis(side, Vector3::Up) * npc.object().forward();
        Object& crate = game.world().Instantiate(*game.assets().FindTemplate("LooseCrate"),
                                                 npc.object().position() + from * 2 + Vector3::Up * 1.2f, {});
        game.Frames(2, Frame);
        // At 10 m/s the crate covers its two metres in 12 frames, well within the 30 that follow.
        crate.Find<Body>()->SetVelocity(from * -10);
        game.Frames(30, Frame);
        EXPECT_LT(npc.health(), 95);
        crate.Destroy();
    }
}

TEST_F(Somebody, WalksRoundAParkedCarAndKeepsHisFeet)
{
    game.world().Create("Ways").Add<NavMeshes>();
    const Vector3 start = npc.object().position();
    const Vector3 side = npc.object().right();
    const Object& car = game.world().Instantiate(*game.assets().FindTemplate("Sedan"),
                                                 start + side * 5 + Vector3{0, 0.65f, 0}, LookRotation(side));
    game.Frames(120, Frame);
    const Vector3 goal = start + side * 11;
    npc.SetDestination(goal);
    float nearest = 100;
    for (int i = 0; i < 1200 && !npc.reachedDestination(); ++i)
    {
        game.Frame(Frame);
        const Vector3 place = car.ToLocalPoint(npc.object().position());
        // The distance from the car's outline, taken as a box 1.8 wide and 4.3 long, negative
        // inside it. A point 1.2 to the side of its middle gives max(0.3, -2.15) = 0.3, while the
        // middle itself gives -0.9.
        nearest = std::min(nearest, std::max(std::fabs(place.x) - 0.9f, std::fabs(place.z) - 2.15f));
        ASSERT_TRUE(npc.ragdoll()->balanced());
    }
    EXPECT_TRUE(npc.reachedDestination());
    EXPECT_GT(nearest, 0.1f) << "not through it";
}

TEST_F(Somebody, OpensTheDoorBeforeHimAndLeavesItOpen)
{
    Object& frame = game.world().Create("Door");
    frame.SetPosition(npc.object().position() + npc.object().forward() * 2);
    frame.Add<BoxCollider>().size = {1, 4, 0.1f};
    const InteractiveDoor& door = frame.Add<InteractiveDoor>();
    game.Frames(40, Frame);
    // Nobody calls Interact here: he opens the door by himself on his way, and two seconds later
    // it must still be open.
    EXPECT_TRUE(door.IsOpened());
    game.Frames(120, Frame);
    EXPECT_TRUE(door.IsOpened());
}

TEST_F(Somebody, TakesDamageLikeEverythingElseUnlessHeIsImmortal)
{
    damage.SetImmortal(true);
    EXPECT_FALSE(damage.DoDamage(50, player(), false));
    EXPECT_EQ(damage.GetHealth(), 100);
    damage.SetImmortal(false);
    int deaths = 0;
    damage.OnDead().AddFor(npc.life(), [&] { ++deaths; });
    EXPECT_TRUE(damage.DoDamage(150, player(), false));
    EXPECT_EQ(deaths, 1);
    EXPECT_TRUE(damage.IsDead());
    // The player's object was passed in, but the attacker on record is the one that the player's
    // handler names.
    EXPECT_EQ(damage.GetLastAttacker(), root->playerHandler().GetAttacker());
    game.Frames(60, Frame);
    EXPECT_FALSE(npc.ragdoll()->balanced());
}
