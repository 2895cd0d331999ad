/*
 * Lets npcs walk, flee, fight and follow in a game of 60 frames a second and checks where they end
 * up, whom they hit and which events they raise. The fixture lays a flat ground with navigation;
 * Make puts an npc there and MakePlayer somebody to notice or attack. A test gives its orders,
 * calls Run to let time pass and then looks at the results. Places are compared with some slack,
 * since only the outcome matters and not the exact path. Each test also requires that the game
 * logged no failure.
 */
#include "platform/people/npc.h"

#include "platform/game.h"
#include "platform/people/ragdoll.h"
#include "platform/physics/physics.h"
#include "platform/ways/navmesh.h"

#include <gtest/gtest.h>

#include <functional>

using namespace platform;

namespace
{

/// Somebody to fight, who keeps count.
struct Victim : Component, IAttackable
{
    // The callback comes last, when damage and attacker are already noted, because it may change
    // the fight it is called from.
    bool DoDamage(int amount, const Handle<Object>& from, bool) override
    {
        damage += amount;
        attacker = from;
        if (onHit)
            onHit();
        return true;
    }
    // Set by the tests alone: no amount of damage kills a victim.
    bool IsDead() const override { return dead; }
    int damage = 0;
    bool dead = false;
    Handle<Object> attacker;
    std::function<void()> onHit;
};

struct Npcs : testing::Test
{
    // A fixed seed, so that wandering and fights do not depend on the run.
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};

    Npcs()
    {
        Object& ground = game.world().Create("Ground");
        // The box is 1 high, so its top lies at height 0. It reaches 40 to each side, which limits
        // how far the tests may run.
        ground.SetPosition({0, -0.5f, 0});
        ground.Add<BoxCollider>().size = {80, 1, 80};
        game.world().Create("Ways").Add<NavMeshes>();
    }
    ~Npcs() override { EXPECT_EQ(game.log().failures(), 0); }

    Npc& Make(Vector3 position, const char* settings = "Civilian")
    {
        Object& whole = game.world().Instantiate(*game.assets().FindTemplate("Npc"), position, {});
        // The Npc sits below the root of its template. Whoever wants to remove or switch off the
        // whole must go through object().parent().
        Npc& npc = *whole.FindDown<Npc>();
        npc.settings = &game.assets().Get<NpcSettings>(settings);
        // Comes after the settings, so that the npc starts out with the chosen ones.
        npc.Reset();
        return npc;
    }
    Victim& MakePlayer(Vector3 position)
    {
        Object& player = game.world().Create("Player");
        player.SetPosition(position);
        player.Add<AiTarget>();
        return player.Add<Victim>();
    }
    // Rounded, since a product such as 0.6 * 60 need not be exactly 36 in floating point.
    void Run(float seconds) { game.Frames(RoundToInt(seconds * 60), 1.0 / 60); }
    static float Apart(const Component& a, Vector3 b) { return Length(a.object().position() - b); }
};

TEST_F(Npcs, WalkWaypointsInTheirOrderAndGoWhereTheyAreSent)
{
    Npc& npc = Make({0, 0, 0});
    npc.SetWanderType(WanderType::Waypoints);
    npc.SetWaypoints({{0, 0, 4}, {4, 0, 4}, {4, 0, 0}}, WaypointsType::Reverse);
    std::vector<int> seen;
    // Thirty seconds for about 20 m: the sixth entry appears once he has been at five waypoints,
    // turning round at the last one. Only changes of the index are noted.
    for (int i = 0; i < 1800; ++i)
    {
        game.Frame(1.0 / 60);
        if (seen.empty() || seen.back() != npc.waypointIndex())
            seen.push_back(npc.waypointIndex());
    }
    // Must stop the test here: resize would fill a shorter list with zeros.
    ASSERT_GE(seen.size(), 6u);
    seen.resize(6);
    EXPECT_EQ(seen, (std::vector{0, 1, 2, 1, 0, 1}));

    npc.SetDestination({-5, 0, -5});
    npc.SetWanderType(WanderType::Stationary);
    npc.SetMovementState(MovementState::Run);
    Run(5);
    EXPECT_LT(Apart(npc, {-5, 0, -5}), 0.7f);
    EXPECT_TRUE(npc.reachedDestination());
    npc.StopMovement();
    // A destination given while he is stopped is kept: he stays for two seconds and sets out for
    // it after ResumeMovement.
    npc.SetDestination({5, 0, 5});
    Run(2);
    EXPECT_LT(Apart(npc, {-5, 0, -5}), 0.7f);
    npc.ResumeMovement();
    Run(6);
    EXPECT_LT(Apart(npc, {5, 0, 5}), 0.7f);
}

TEST_F(Npcs, WhoComesBackElsewhereForgetsWhereHeWent)
{
    Npc& npc = Make({0, 0, 0});
    npc.SetWanderRadius(3);
    npc.SetWanderCenter({0, 0, 30});
    Run(2);
    const Vector3 place{-25, 0, 0};
    // Taken away in the middle of his walk to the old centre, which is now 39 m off. If he still
    // remembered it, he would soon leave the 6 m allowed below.
    npc.agent()->Warp(place);
    npc.Reset();
    npc.SetWanderRadius(3);
    npc.SetWanderCenter(place);
    for (int i = 0; i < 10; ++i)
    {
        Run(1);
        EXPECT_LT(Apart(npc, place), 6);
    }
}

TEST_F(Npcs, CowardsRunFromWhoHurtsThemAndTheBraveFightBack)
{
    Victim& player = MakePlayer({2, 1, 0});
    Npc& coward = Make({0, 0, 0});
    Npc& brave = Make({0, 0, 3}, "Ruffian");
    // Passive only means that he does not begin: once hurt he strikes back.
    brave.SetBehaviour(NpcBehaviour::Passive);
    int flights = 0;
    coward.OnFlee.AddFor(player.life(), [&] { ++flights; });
    // He sits on a bench with a drink.
    coward.SetMoving(false);
    coward.PlayEmoteLoop(4);
    coward.PlayEmote(1);
    const Object& hips = *coward.object().FindChild("Hips");
    Run(1);
    // Low hips mean that he sits; above 0.8 further down he has got up to run, although he had
    // been told not to move.
    EXPECT_LT(hips.localPosition().y, 0.6f);
    coward.Damage(10, TargetType::Player, player.object());
    coward.Damage(10, TargetType::Player, player.object());
    brave.Damage(10, TargetType::Player, player.object());
    // The second blow meets somebody already in flight and does not start another.
    EXPECT_EQ(flights, 1);
    Run(4);
    EXPECT_GT(hips.localPosition().y, 0.8f);
    EXPECT_GT(Apart(coward, player.object().position()), 12);
    EXPECT_LT(Apart(brave, player.object().position()), 2.2f);
    EXPECT_GT(player.damage, 0);
    EXPECT_EQ(player.attacker, Handle<Object>(brave.object()));
    player.dead = true;
    Run(0.5f);
    EXPECT_FALSE(brave.inCombat());
}

TEST_F(Npcs, StrikeWhoStandsAndWhoRunsFromThem)
{
    for (const char* const kind : {"Ruffian", "Policeman", "ArmedPoliceman"})
    {
        // Also long frames, down to about 14 a second, in which a strike must not be skipped.
        for (const double frame : {1.0 / 60, 1.0 / 30, 0.07})
        {
            SCOPED_TRACE(testing::Message() << kind << " " << frame);
            Victim& player = MakePlayer({-30, 1, 0});
            Npc& npc = Make({-34, 0, 0}, kind);
            npc.SetMovementState(MovementState::Run);
            // Only 0.5 m/s faster than the player below, so he gains 5 m in the ten seconds of the
            // chase.
            npc.SetRunSpeed(6.5f);
            npc.OverrideTarget(player.object());
            game.Frames(RoundToInt(4 / frame), frame);
            // Sets the count back to zero, so that the check after the chase sees only blows
            // struck while running.
            EXPECT_GT(std::exchange(player.damage, 0), 0) << "stands";
            // Ten seconds at 6 m/s lead from -30 to 30, still on the ground.
            for (double time = 0; time < 10; time += frame)
            {
                player.object().SetPosition(player.object().position() + Vector3{6 * float(frame), 0, 0});
                game.Frame(frame);
            }
            EXPECT_GT(player.damage, 0) << "runs";
            EXPECT_LT(Apart(npc, player.object().position()), 3);
            // Both go before the next round, or its npc and player would meet those of this one.
            npc.object().parent()->Destroy();
            player.object().Destroy();
        }
    }
}

TEST_F(Npcs, ACompanionKeepsUpWithWhoRuns)
{
    Npc& npc = Make({});
    Object& friendOfHis = game.world().Create("Friend");
    npc.SetBehaviour(NpcBehaviour::Companion);
    npc.SetFollowTarget(friendOfHis);
    // The friend covers 0.1 m a frame, 6 m/s, and passes the npc after five seconds. The other six
    // are for catching up, and the end at nearly 36 is still on the ground.
    for (int i = 0; i < 60 * 11; ++i)
    {
        // As fast as the player.
        friendOfHis.SetPosition({0, 0, -30 + 0.1f * float(i)});
        game.Frame(1 / 60.0);
    }
    EXPECT_LT(Distance(npc.object().position(), friendOfHis.position()), 8);
}

TEST_F(Npcs, ABlowMayEndTheirFight)
{
    Victim& player = MakePlayer({1, 1, 0});
    Npc& npc = Make({0, 0, 0}, "Ruffian");
    // Takes the target away from within the npc's own blow; he must get through the rest of it
    // without one.
    player.onHit = [&] { npc.ClearTarget(); };
    npc.OverrideTarget(player.object());
    Run(4);
    EXPECT_GT(player.damage, 0);
}

TEST_F(Npcs, NoticeThePlayerEachTimeHeComesNearAndAttackEnemiesOnly)
{
    Victim& player = MakePlayer({30, 1, 0});
    Npc& npc = Make({0, 0, 0}, "Ruffian");
    npc.SetWanderType(WanderType::Stationary);
    int detections = 0;
    npc.OnPlayerDetected.AddFor(player.life(), [&] { ++detections; });
    npc.SetRelationToPlayer(NpcRelation::Neutral);
    // Near, away, near again: the second coming counts as new, which makes two detections. A
    // neutral npc notices without attacking.
    for (const float x : {10.0f, 30.0f, 10.0f})
    {
        player.object().SetPosition({x, 1, 0});
        Run(0.6f);
    }
    EXPECT_EQ(detections, 2);
    EXPECT_FALSE(npc.inCombat());
    npc.SetRelationToPlayer(NpcRelation::Enemy);
    Run(0.6f);
    EXPECT_EQ(npc.target(), Handle<Object>(player.object()));
    npc.ClearTarget();
    // Still an enemy and still near, but ignored; lifting that alone brings the fight back.
    People::Of(game).Ignore(player.object());
    Run(0.6f);
    EXPECT_FALSE(npc.inCombat());
    People::Of(game).ClearIgnoredTargets();
    Run(0.6f);
    EXPECT_TRUE(npc.inCombat());
}

TEST_F(Npcs, TheLastBlowIsToldWithEverythingInPlace)
{
    Npc& npc = Make({0, 0, 0});
    Object& killer = game.world().Create("Killer");
    Run(0.1f);
    std::string heard;
    const auto note = [&](const char* event) {
        // Read inside the handlers, so it shows what listeners find. At the second blow health is
        // 0 and dead is set before OnDamaged is raised, and OnDied follows.
        heard += event + std::to_string(npc.health()) + (npc.dead() ? "dead " : "alive ");
        EXPECT_EQ(npc.lastAttacker(), Handle<Object>(killer));
    };
    npc.OnDamaged.AddFor(killer.life(), [&] { note("damaged"); });
    npc.OnDied.AddFor(killer.life(), [&] { note("died"); });
    ASSERT_FALSE(npc.bodyParts().empty());
    DamageArea& area = *npc.bodyParts().front()->object().Find<DamageArea>();
    area.Damage(60, {}, killer, 0, false);
    area.Damage(60, {}, killer, 0, false);
    // He is dead already: this blow raises no event and adds nothing to the text.
    area.Damage(60, {}, killer, 0, false);
    EXPECT_EQ(heard, "damaged40alive damaged0dead died0dead ");
}

TEST_F(Npcs, SwitchedOffAndOnAHundredTimesAreTheSame)
{
    Npc& npc = Make({0, 0, 0});
    Object& whole = *npc.object().parent();
    Run(0.2f);
    int detections = 0;
    npc.OnPlayerDetected.AddFor(whole.life(), [&] { ++detections; });
    for (int i = 0; i < 100; ++i)
    {
        whole.SetActive(false);
        // Every tenth time frames pass while he is off; otherwise he is back on before the next
        // frame.
        if (i % 10 == 0)
            Run(0.05f);
        EXPECT_TRUE(npc.initialised());
        whole.SetActive(true);
    }
    MakePlayer({3, 1, 0});
    Run(0.5f);
    // Anything set up again at each switch would be heard or found more than once, here and among
    // the colliders below.
    EXPECT_EQ(detections, 1);
    EXPECT_TRUE(npc.agent()->active());
    std::array<Collider*, 40> near;
    const int count = game.physics().OverlapSphere({0, 1, 0}, 2, ~0, near);
    // Only colliders on the npc's own object count, not those of his body parts. Entries past
    // count are not filled in.
    EXPECT_EQ(std::count_if(near.begin(), near.begin() + count,
                            [&](Collider* collider) { return &collider->object() == &npc.object(); }),
              1);
}

TEST_F(Npcs, DrawChanceOfTheirOwn)
{
    for (int i = 0; i < 10; ++i)
        Make({float(i), 0, 0});
    // Waits in the game's generator for whoever draws next. If an npc took it during the three
    // seconds, the draw below would not return 0.125.
    game.random().Queue(0.125);
    Run(3);
    EXPECT_EQ(game.random().Float(0, 1), 0.125f);
}

} // namespace
