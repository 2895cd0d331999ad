/*
 * Tries damage from its cause to what the player sees of it, inside the gameplay scene that the
 * base fixture starts. A test builds boxes, vehicles or figures, sends hits, contacts or blasts
 * through the handlers of the scene's root, and reads the result from health, velocity, floating
 * numbers or particles. Random outcomes are fixed by queueing draws right before a hit. Pushes,
 * timers and effects need frames to pass, so the frames between a cause and its check are part of
 * the test.
 */
#include "flow/damage/damage_handler.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"

#include "flow/damage/damage.h"
#include "flow/damage/destructible.h"
#include "flow/damage/effects_handler.h"
#include "flow/damage/explosion_observer.h"
#include "flow/damage/physics_handler.h"
#include "flow/damage/unit_damage_receiver.h"
#include "flow/world_markers.h"
#include "jobs/driving/mini_game_client.h"
#include "jobs/mini_game_machine.h"
#include "platform/effects/floatingnumber.h"
#include "platform/effects/particles.h"
#include "platform/people/ragdoll.h"
#include "platform/picture/render.h"
#include "platform/scene/layers.h"
#include "tests/flow/game_play.h"
#include "vehicles/jobs/specialized_vehicles.h"

#include <algorithm>

using namespace game;

namespace
{

constexpr Color White{1, 1, 1, 1};
constexpr Color Yellow{1, 235.0f / 255, 4.0f / 255, 1};
constexpr Color Red{1, 0, 0, 1};

struct Damages : GamePlay
{
    DamageHandler& handler = root->damageHandler();
    FloatingNumber& numbers = *game.world().Find<FloatingNumber>();
    Handle<Object> attacker = root->playerHandler().GetAttacker();

    // Runs after the body of a test, while the game in the base still exists, so that a failure
    // logged on the way fails a test whose own checks passed.
    ~Damages() override { EXPECT_EQ(game.log().failures(), 0); }

    /// A box that can be hurt, pushed or broken.
    Object& AddBox(Vector3 position, float mass)
    {
        Object& box = game.world().Create("Box");
        box.SetPosition(position);
        box.Add<BoxCollider>();
        // A mass of zero leaves out the body, which makes an unmoving wall. Tests that look up the
        // Body must pass a positive mass.
        if (mass > 0)
            box.Add<Body>().SetMass(mass);
        return box;
    }
    /// A figure with a chest that can be hit.
    Npc& AddPerson(Vector3 position)
    {
        Object& person = game.world().Create("Person");
        // The figure stays inactive while it is put together: ragdoll, chest muscle and settings
        // are in place before it is switched on.
        person.SetActive(false);
        person.SetPosition(position);
        person.Add<Ragdoll>();
        Object& chest = person.AddChild("Chest");
        chest.SetLocalPosition({0, 1.1f, 0});
        chest.Add<Body>().SetKinematic(true);
        chest.Add<Muscle>().bone = HumanBone::Chest;
        chest.Add<BoxCollider>().size = {0.3f, 0.4f, 0.2f};
        Npc& npc = game.world().Instantiate(*game.assets().FindTemplate("Figure"), &person).Add<Npc>();
        npc.settings = &game.assets().Add<NpcSettings>("Somebody");
        person.SetActive(true);
        game.Frames(2, Frame);
        return npc;
    }
    // Goes from the bone to its muscle and takes the collider of that object. It needs a ragdoll
    // with a chest muscle, as AddPerson makes it.
    Collider& Chest(const Npc& npc) { return *npc.ragdoll()->MuscleOf(HumanBone::Chest)->object().Find<Collider>(); }
    void Hit(Collider& target, int damage)
    {
        // No attacker is passed, and yet the npc is expected to name the player's attacker
        // afterwards: a weapon hit counts as his.
        handler.TryDamageByWeapon(target, damage, 0, Vector3::Forward, target.object().position(),
                                  EffectName::PunchHit);
    }
};

} // namespace

TEST_F(Damages, HitsInARowOnOnePersonGrow)
{
    Npc& npc = AddPerson({0, 0.1f, 6});
    // The row takes 110 + 112 + 110 + 144 + 110 = 586, so he lives through it with 414 left.
    npc.SetHealth(1000);
    game.clock().SetUnixTime(1000000);
    struct Case
    {
        double extra;
        // The draw that decides on a critical hit, and the same value can go either way. 1.45
        // leaves the third hit at 110 in white, but makes the fourth a red 144, because the
        // coefficient has grown in between.
        double roll;
        int total;
        Color color;
    };
    int health = 1000;
    // The coefficient grows with each, and with it the chance of a critical hit.
    for (const Case& hit : {Case{10, 2, 110, White},
                            {10, 1.25, 112, Yellow},
                            {10, 1.45, 110, White},
                            {10, 1.45, 144, Red},
                            {10, 2, 110, Red}})
    {
        // The handler draws the extra first and the critical roll second, so the queue must be
        // filled in that order. An extra of 10 becomes a draw of 0.1 and turns 100 into 110.
        game.random().Queue(hit.extra / 100);
        game.random().Queue(hit.roll);
        Hit(Chest(npc), 100);
        ASSERT_FALSE(numbers.numbers().empty());
        EXPECT_EQ(numbers.numbers().back().value, hit.total);
        EXPECT_EQ(numbers.numbers().back().color, hit.color);
        EXPECT_EQ(numbers.numbers().back().hasSecondText, hit.color != White);
        health -= hit.total;
        EXPECT_EQ(npc.health(), health);
        EXPECT_EQ(npc.lastAttacker(), attacker);
    }
    EXPECT_FALSE(npc.ragdoll()->balanced());
    // 150 frames are 2.5 seconds. The draws that made the second hit yellow are then queued again,
    // and this time they give a plain white number, as for a first hit.
    game.Frames(150, Frame);
    game.random().Queue(0.1);
    game.random().Queue(1.25);
    Hit(Chest(npc), 100);
    EXPECT_EQ(numbers.numbers().back().color, White) << "two seconds later the row has ended";
}

TEST_F(Damages, CollisionsHurtPeopleByTheirForce)
{
    struct Case
    {
        float speed;
        int damage;
    };
    Npc& npc = AddPerson({0, 0.1f, 6});
    Object& car = AddBox({0, 0.5f, -20}, 1200);
    // The virtual mass counts here and not the 1200 of the body: 5 times 100 gives 50 and 0.6
    // times 100 gives 6, a tenth of the product. 0.4 would give 4, but so weak a push does
    // nothing.
    car.Add<VirtualMass>().mass = 100;
    for (const Case& hit : {Case{5, 50}, {0.4f, 0}, {0.6f, 6}})
    {
        npc.SetHealth(100);
        Collider& chest = Chest(npc);
        // Filled in by hand: the car stands 26 away from him and does not touch him.
        Contact contact;
        contact.own = &chest;
        contact.otherBody = car.Find<Body>().get();
        contact.transform = &car;
        contact.otherVelocity = {0, 0, hit.speed};
        handler.TryDamageByPhysics(contact, chest.object());
        EXPECT_EQ(100 - npc.health(), hit.damage) << hit.speed;
        EXPECT_EQ(npc.lastAttacker(), Handle<Object>(car));
    }
    root->playerHandler().OwnItem(car);
    EXPECT_EQ(handler.GetAttacker(car).TargetType, TargetType::Player);
    EXPECT_EQ(handler.GetAttacker(car).Target, attacker);
}

TEST_F(Damages, VehiclesOfAJobSpareItsClients)
{
    Npc& npc = AddPerson({0, 0.1f, 6});
    Object& taxi = AddBox({0, 0.5f, -20}, 100);
    taxi.SetActive(false);
    taxi.Add<TaxiVehicle>();
    Collider& chest = Chest(npc);
    Contact contact;
    contact.own = &chest;
    contact.otherBody = taxi.Find<Body>().get();
    contact.transform = &taxi;
    contact.otherVelocity = {0, 0, 5};
    const auto damage = [&] {
        npc.SetHealth(100);
        handler.TryDamageByPhysics(contact, chest.object());
        return 100 - npc.health();
    };
    TaxiState& job = root->jobs().miniGameMachine().taxiState();
    job.OnEnterState();
    EXPECT_EQ(damage(), 50) << "a bystander";
    npc.object().Add<MiniGameClientMarker>();
    EXPECT_EQ(damage(), 0);
    // He still has the marker; the end of the job alone takes his protection away.
    job.OnExitState();
    EXPECT_EQ(damage(), 50) << "nobody works";
}

TEST_F(Damages, NumbersAreNotSeenThroughWalls)
{
    const Vector3 eyes = game.screen().mainCamera()->object().position();
    Object& wall = AddBox(eyes + Vector3::Forward * 5, 0);
    numbers.Spawn(eyes + Vector3::Forward * 10, 12);
    game.Frame(Frame);
    EXPECT_FALSE(numbers.numbers()[0].isHidden) << "small things do not matter";
    wall.SetActive(false);
    // The wall stood at 5 between the eyes and the number at 10 all along; it is the layer that
    // makes it hide things.
    wall.SetLayer(game.layers().Number("SecondaryBuildings"));
    wall.SetActive(true);
    game.Frame(Frame);
    EXPECT_TRUE(numbers.numbers()[0].isHidden);
}

TEST_F(Damages, ExplosionsFadeAndSpareThePlayer)
{
    const Vector3 place = player().position();
    // The player's damage falls evenly from 20 to nothing at about 6: at 3 half is left, 20 * (1 -
    // 3 / 6) = 10, and at 5.9 a third of a point, which counts as 0.
    for (const auto& [distance, damage] : {std::pair(0.0f, 20), {3.0f, 10}, {5.9f, 0}})
    {
        root->playerHandler().Heal(100, EffectName::None);
        handler.TryDamageByExplosion(place + Vector3::Up * distance, attacker, ExplosionType::Grenade);
        EXPECT_EQ(100 - root->playerHandler().GetHealth(), damage) << distance;
    }
    const Object& camera = root->playerHandler().GetCurrentCamera()->object();
    const Vector3 still = camera.localPosition();
    game.Frames(3, Frame);
    EXPECT_GT(Distance(camera.localPosition(), still), 0.02f) << "his view shakes";

    Object& car = AddBox({10, 0.6f, 3}, 100);
    UnitDamageReceiver& receiver = car.Add<UnitDamageReceiver>();
    receiver.startingHealth = 90;
    receiver.ResetHealth();
    // The door has a collider but no body of its own, so the blast meets the car twice and must
    // count it once.
    Object& second = car.AddChild("Door");
    second.Add<BoxCollider>();
    Object& guarded = AddBox({10, 0.6f, -3}, 100);
    guarded.Add<UnitDamageReceiver>();
    guarded.Add<Immortal>();
    game.Frame(Frame);
    handler.TryDamageByExplosion({10, 0.6f, 0}, nullptr, ExplosionType::Grenade);
    EXPECT_EQ(receiver.GetHealth(), 0) << "once for each body";
    // The number tells the whole damage and not the 90 that were left. At the same distance of 3
    // the player lost 10, a tenth of this.
    EXPECT_NEAR(numbers.numbers().back().value, 100, 2);
    EXPECT_EQ(numbers.numbers().back().color, Yellow);
    EXPECT_EQ(guarded.Find<UnitDamageReceiver>()->GetHealth(), 100);
    game.Frame(Frame);
    EXPECT_GT(car.Find<Body>()->velocity().z, 1);
    EXPECT_NEAR(guarded.Find<Body>()->velocity().z, 0, 0.01f);
}

TEST_F(Damages, AWreckExplodesUnlessItIsRepairedInTime)
{
    Object& car = AddBox({20, 0.6f, 0}, 1000);
    car.SetActive(false);
    UnitDamageReceiver& receiver = car.Add<UnitDamageReceiver>();
    ExplosionObserver& observer = car.Add<ExplosionObserver>();
    ParticleStyle& style = game.assets().Add<ParticleStyle>("car smoke");
    style.rate = 10;
    for (Handle<ParticleSystem>* const particles : {&observer.smokeParticles, &observer.fireParticles})
    {
        *particles = car.AddChild("Particles").Add<ParticleSystem>();
        (*particles)->style = &style;
    }
    MaterialPairsCatalog& burned = game.assets().Add<MaterialPairsCatalog>("burned");
    std::vector<MeshRenderer*> painted;
    for (const char* const paint : {"RedLacquer", "BlueLacquer"})
    {
        burned.materials.push_back({&game.assets().Get<Material>(paint), &game.assets().Get<Material>("Asphalt")});
        painted.push_back(&car.AddChild("Paint").Add<MeshRenderer>());
        painted.back()->material = burned.materials.back().primary;
    }
    observer.burnedMaterialsMap = &burned;
    car.SetActive(true);
    int explosions = 0;
    handler.OnExplosionEvent.AddFor(car.life(), [&](const ExplosionEvent&) { ++explosions; });

    // With 100 health, smoke starts at 30 left: 69 leaves 31, and one more is enough. The next 30
    // bring it to 0 and light the fire.
    receiver.DoDamage(69, attacker, false);
    EXPECT_FALSE(observer.smokeParticles->playing());
    receiver.DoDamage(1, attacker, false);
    EXPECT_TRUE(observer.smokeParticles->playing());
    receiver.DoDamage(30, attacker, false);
    EXPECT_TRUE(observer.fireParticles->playing());
    game.Frames(60, Frame);
    // The repair comes one second after the fire began, and the second that follows would show a
    // blast that had not been called off. Below, 80 frames without a repair are enough for it.
    receiver.ResetHealth();
    game.Frames(60, Frame);
    EXPECT_EQ(explosions, 0);

    receiver.DoDamage(100, attacker, false);
    EXPECT_FALSE(receiver.DoDamage(1, attacker, false)) << "the dead take nothing";
    game.Frames(80, Frame);
    EXPECT_EQ(explosions, 1);
    for (const MeshRenderer* const renderer : painted)
        EXPECT_EQ(renderer->material, burned.materials[0].secondary);
    // Both paints burned to the same Asphalt, so the way back cannot be told from the burned
    // material; each renderer has to get its own paint again.
    receiver.ResetHealth();
    EXPECT_EQ(painted[0]->material, burned.materials[0].primary);
    EXPECT_EQ(painted[1]->material, burned.materials[1].primary);
}

TEST_F(Damages, ThingsBreakOrArePushed)
{
    PhysicsHandler& physics = root->physicsHandler();
    DestructibleMaterial& wood = game.assets().Add<DestructibleMaterial>("wood");
    Handle<Object> actor;
    physics.OnObjectDestroyed.AddFor(root->life(), [&](const Handle<Object>& who, Destructible&) { actor = who; });

    Object& crate = AddBox({0, 0.6f, 20}, 8);
    crate.Add<Destructible>().destructibleMaterial = &wood;
    game.Frames(10, Frame);
    // Half of the force reaches it, and a good third of that breaks things.
    wood.breakingForce = 100;
    const Vector3 source = crate.position() - Vector3{0, 0, 5};
    physics.TryExplode(*crate.Find<Collider>(), source, 500, 10);
    EXPECT_TRUE(crate.active());
    game.Frame(Frame);
    EXPECT_GT(crate.Find<Body>()->velocity().z, 1);
    // Of 500 at a distance of 5 within a radius of 10, 250 arrive. A limit of 100 is 0.4 of that
    // and held; 87.5 is 0.35 of it and gives way. The source is measured anew below, since the
    // first push has moved the crate.
    wood.breakingForce = 87.5f;
    physics.TryExplode(*crate.Find<Collider>(), crate.position() - Vector3{0, 0, 5}, 500, 10);
    EXPECT_FALSE(crate.active());
    EXPECT_EQ(actor, Handle<Object>(player()));
    // A force of 0 is no reason to break; true here means that it is broken already.
    EXPECT_TRUE(crate.Find<Destructible>()->Destruct(0, {}, nullptr)) << "broken stays broken";
}

TEST_F(Damages, ACarGoesOnThroughAFenceAndStopsAtALamp)
{
    for (const auto& [scenery, speed, breaks] :
         {std::tuple("PicketFence", 8.0f, true), {"StreetLamp", 8.0f, false}, {"StreetLamp", 18.0f, true}})
    {
        SCOPED_TRACE(testing::Message() << scenery << " at " << speed);
        Object& thing = game.world().Instantiate(*game.assets().FindTemplate(scenery), {-2.5f, 0.1f, 30}, {});
        if (std::string(scenery) == "StreetLamp")
            thing.SetPosition({0, 0.1f, 30});
        Object& car = AddBox({0, 0.7f, 26}, 1200);
        car.Add<VirtualMass>().mass = 80;
        car.Add<Destructor>();
        Body& body = *car.Find<Body>();
        body.SetUsesGravity(false);
        game.Frame(Frame);
        body.SetVelocity({0, 0, speed});
        // Time enough for 6 units at the starting speed, about 45 frames at 8 and 20 at 18. That
        // takes a car that is not stopped from 26 past the thing at 30.
        game.Frames(int(6 / speed / Frame), Frame);
        EXPECT_EQ(thing.active(), !breaks);
        EXPECT_NEAR(body.velocity().z, breaks ? speed : 0, breaks ? 0.1f : 3);
        car.Destroy();
        thing.Destroy();
        game.Frame(Frame);
    }
}

TEST_F(Damages, BulletsDentVehiclesButDoNotTipThem)
{
    for (const char* const name : {"Sedan", "OldSaloon", "Motorbike", "Helicopter"})
    {
        SCOPED_TRACE(name);
        Object& vehicle = game.world().Instantiate(*game.assets().FindTemplate(name), {0, 1, 20}, {});
        // A second and a half to come to rest, or the fall from a height of 1 could show in the
        // velocity below.
        game.Frames(90, Frame);
        const IDamage& receiver = *vehicle.Find<IDamage>();
        const int health = receiver.GetHealth();
        for (int i = 0; i < 3; ++i)
        {
            Hit(*vehicle.Find<Collider>(), 10);
            game.Frames(6, Frame);
        }
        EXPECT_EQ(receiver.GetHealth(), health - 30);
        EXPECT_LT(Length(vehicle.Find<Body>()->velocity()), 0.3f);
        vehicle.Destroy();
    }
}

TEST_F(Damages, EffectsAreReusedInTurnOrGrowInNumber)
{
    EffectsHandler& effects = root->effectsHandler();
    const auto playing = [&](EffectName name) {
        return std::ranges::count_if(effects.FindEffect(name)->Effects,
                                     [](const auto& each) { return each->playing(); });
    };
    // Punches have three places. The fourth, at x = 3, takes the first one, which stood at 0, and
    // the number stays 3.
    for (int i = 0; i < 4; ++i)
        effects.PlayEffect(EffectName::PunchHit, {float(i), 0, 0}, {0, 0, 0, 0});
    const Effect& punches = *effects.FindEffect(EffectName::PunchHit);
    EXPECT_EQ(punches.Effects.size(), 3u);
    EXPECT_EQ(punches.Effects[0]->object().position().x, 3) << "the first begins anew";
    for (int i = 0; i < 2; ++i)
        effects.PlayEffect(EffectName::BigExplosion, {}, {});
    EXPECT_EQ(playing(EffectName::BigExplosion), 2);
    // After five seconds both explosions have ended, so the next one finds a free place and the
    // list stays at 2.
    game.Frames(300, Frame);
    effects.PlayEffect(EffectName::BigExplosion, {}, {});
    EXPECT_EQ(effects.FindEffect(EffectName::BigExplosion)->Effects.size(), 2u);
    EXPECT_TRUE(effects.FindEffect(EffectName::VehicleSparks)) << "crashes ask for it";
    // No check follows these two; a failure in the log would be caught by the destructor of the
    // fixture.
    effects.PlayEffect(EffectName::CarHorn, {}, {});
    effects.PlayEffect(EffectName::None, {}, {});

    ImpactsCatalog& impacts = game.assets().Get<ImpactsCatalog>("ImpactsCatalog");
    for (const auto& [name, effect] : {std::pair("LawnPatch", EffectName::BulletGrassImpact),
                                       {"StreetLamp", EffectName::BulletMetalImpact},
                                       {"GardenWall", EffectName::BulletConcreteImpact}})
        EXPECT_EQ(impacts.GetImpactEffect(ImpactMaterial::Bullet, *game.assets().FindTemplate(name)), effect) << name;
    Object& odd = game.world().Create("Odd");
    odd.SetTag("Odd");
    odd.SetLayer(game.layers().Number("Map"));
    EXPECT_EQ(impacts.GetImpactEffect(ImpactMaterial::Bullet, odd), EffectName::None);
    // Neither tag nor layer led to an effect; a material stored on the object itself does.
    odd.Add<ImpactMaterialStorage>().material = ImpactMaterial::Metal;
    EXPECT_EQ(impacts.GetImpactEffect(ImpactMaterial::Bullet, odd), EffectName::BulletMetalImpact);
}
