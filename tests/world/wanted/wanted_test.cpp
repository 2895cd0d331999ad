/*
 * Plays crimes, chases, arrests and escapes in the gameplay scene and checks the wanted level and
 * the police. Apart from a first test that reads the rules alone, tests mostly begin with
 * Configure, which sends a remote configuration with small numbers; Kill then makes the player a
 * murderer, and frames run until something is due. Results are read from the wanted state and from
 * the handler's lists of police on foot and in cars, with their reserves. Chases on foot need a
 * navmesh, which those tests create before the first kill.
 */
#include "core/configuration/config_provider.h"
#include "flow/damage/damage_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/player_handler.h"
#include "platform/people/ragdoll.h"
#include "platform/scene/layers.h"
#include "platform/ways/navmesh.h"
#include "platform/ways/pointgraph.h"
#include "player/interaction/pickups.h"
#include "player/observers/player_kills_observer.h"
#include "player/observers/player_lifetime_observer.h"
#include "player/observers/player_trigger.h"
#include "player/player_module.h"
#include "player/records.h"
#include "tests/core/configured_game.h"
#include "tests/flow/game_play.h"
#include "world/paths/path_handler.h"
#include "world/units/characters_catalog.h"
#include "world/units/spawn_manager.h"
#include "world/wanted/police_roles.h"
#include "world/wanted/wanted_handler.h"
#include "world/wanted/wanted_remote_config.h"
#include "world/wanted/wanted_rules.h"
#include "world/wanted/zombie_handler.h"

#include <algorithm>

using namespace game;

namespace
{

/// The gameplay scene with small numbers: level 1 and those after it last as long as the player lets them.
struct Wanted : GamePlay
{
    // Left open inside npcList: Configure adds the police and then closes list and rule. Text
    // passed as police may therefore close the list itself and begin another.
    static constexpr const char* Level = R"({"expireTime":5,"score":4,"totalScore":5,"vanishDistance":30,"vanishTime":2,
        "pursuitRadius":20,"arrestDistance":5,"arrestTime":2,"vanishMinReward":100,"vanishMaxReward":100,
        "dynamicRespawnTime":3,"npcList":[)";

    WantedState& law = root->machine().wantedState();

    /// A remote configuration arrives, with these police at every level.
    void Configure(std::string police, std::string numbers = R"("wantedForceKillsCount":9)")
    {
        const std::string level = Level + police + "]}";
        // The rule for level 0 has an expiry only; five copies of Level follow, which makes six in
        // all.
        std::string rules = R"({"expireTime":5})";
        for (int i = 0; i < 5; ++i)
            rules += "," + level;
        // The numbers come first and a comma follows them, so they can't be empty.
        const std::string config = "{" + numbers + R"(,"minStartingRunSpeed":8,"maxStartingRunSpeed":8,
            "minStandardRunSpeed":6,"maxStandardRunSpeed":6,"minDecreasingRunSpeedDistance":5,
            "maxDecreasingRunSpeedDistance":5,"rules":[)" +
                                   rules + "]}";
        // The answer has to be there before loading starts. Loading is a routine, hence the frames
        // after it.
        game.remoteConfig().answer = RemoteValues{{"wanted_config", RemoteValue(config)}};
        root->StartRoutine(services.configProvider().LoadConfig());
        game.Frames(6, Frame);
        // A failed assertion leaves only this helper, not the test that called it.
        ASSERT_EQ(ConfigProvider::config()->WantedConfig->rules.size(), 6u);
    }
    UnitSettings& Kind(const char* name) { return game.assets().Get<UnitSettings>(name); }
    // Lets a frame pass after spawning, so each Put and each Kill also takes a little of the
    // level's time.
    HumanBotUnit& Put(const char* name, Vector3 place)
    {
        HumanBotUnit& unit = root->spawnManager().Npc.Pool(Kind(name), place, {});
        game.Frame(Frame);
        return unit;
    }
    void Kill(const char* name)
    {
        // The damage names the player as attacker, which makes the death his; brain()->Kill()
        // alone names nobody.
        Put(name, {8, 0.1f, 8}).brain()->Damage(1000, TargetType::Player, root->playerHandler().GetAttacker());
    }
    // Cut to whole frames, so a wait may end a frame early; the expected times leave room for
    // that.
    void Wait(float seconds) { game.Frames(int(seconds / Frame), Frame); }
};

} // namespace

TEST(WantedRules, ComeFromTheRemoteConfigurationWithNamesOfUnits)
{
    ConfiguredGame host{{.assets = ASSETS_FOLDER, .seed = 1}};
    host.data.wantedSettings.characters = &host.game.assets().Get<CharactersCatalog>("PoliceCatalog");
    host.data.wantedSettings.rules.resize(1);
    host.data.wantedSettings.rules[0].expireTime = 7;
    host.Configure();
    WantedRules rules(host.data.wantedSettings, host.game.log());
    // Before any remote rules the local ones count. Index 3 is beyond the single rule and gets
    // default values, such as an arrest time of 10.
    EXPECT_EQ(rules.GetRule(0).expireTime, 7);
    EXPECT_EQ(rules.GetRule(3).arrestTime, 10);

    // "Nobody" is no known unit: it is left out and logged, while the rest of its entry stays
    // valid.
    host.Update({{"wanted_config", RemoteValue(R"({"wantedChance":0.5,
        "rules":[{"expireTime":4,"npcList":[{"units":["Officer","Nobody"],"count":2}]}],
        "scores":[{"unitType":0,"score":2},{"unitType":0,"score":5},{"unitType":7,"score":9}]})")}});
    // Replaces the local rules with the remote ones just received.
    rules.Update();
    EXPECT_EQ(rules.GetRule(0).expireTime, 4);
    ASSERT_EQ(rules.GetRule(0).npcList.size(), 1u);
    EXPECT_EQ(rules.GetRule(0).npcList[0].count, 2);
    EXPECT_EQ(rules.GetRule(0).npcList[0].units,
              std::vector<UnitSettings*>{&host.game.assets().Get<UnitSettings>("Officer")});
    EXPECT_TRUE(host.game.log().Has(LogKind::Data, "Nobody"));
    EXPECT_EQ(rules.GetRule(1).arrestTime, 10);
    // Of two entries for the same type the first counts, so 2 and not 5. Police have no entry and
    // score 1.
    EXPECT_EQ(rules.GetScore(UnitType::Civilian), 2);
    EXPECT_EQ(rules.GetScore(UnitType::Police), 1);
}

TEST_F(Wanted, KillsOfAStreakAndOfALevelRaiseIt)
{
    Configure("");
    // A death without an attacker counts for nothing, and neither does the player's killing of a
    // zombie.
    Put("Bruno", {8, 0.1f, 8}).brain()->Kill();
    EXPECT_EQ(law.level(), 0);
    Kill("Zombie");
    EXPECT_EQ(law.level(), 0);
    Kill("Bruno");
    EXPECT_EQ(law.level(), 1);

    // The first seconds of a level begin the streak anew each time, but count for the level.
    for (int i = 0; i < 4; ++i)
        Kill("Bruno");
    // Each kill scores 1. Four would fill the streak's score of 4, but it keeps starting again,
    // and the level's total stands at 4 of 5. The fifth fills the total.
    EXPECT_EQ(law.level(), 1);
    Kill("Bruno");
    EXPECT_EQ(law.level(), 2);

    // Now the streak counts too: the fourth kill fills its score of 4, although the level's new
    // total is still one short of 5.
    Wait(3.2f);
    for (int i = 0; i < 3; ++i)
        Kill("Bruno");
    EXPECT_EQ(law.level(), 2);
    Kill("Bruno");
    EXPECT_EQ(law.level(), 3);
}

TEST_F(Wanted, OnlyThePlayersOwnKillsAreHis)
{
    std::vector<ItemObject*> weapons;
    const Subscription kills =
        root->player().lifetimeObserver().OnKillEvent.Subscribe([&](const PlayerKillEvent& kill) {
            EXPECT_EQ(kill.Victim.GetUnitType(), UnitType::Civilian);
            EXPECT_FALSE(kill.IsVehicle);
            weapons.push_back(kill.Weapon);
        });
    // Raises no event for the player, so the list below holds two weapons for three deaths.
    Put("Bruno", {8, 0.1f, 8}).brain()->Kill();
    Kill("Bruno");
    ItemObject& bat = game.assets().Get<ItemObject>("Bat");
    services.inventoryMachine().AddItem(bat, 1);
    services.inventoryMachine().ShowItem(bat);
    // Gives the bat time to be in hand, because the event reports the weapon used.
    Wait(1);
    Kill("Bruno");
    EXPECT_EQ(weapons, (std::vector<ItemObject*>{&game.assets().Get<ItemObject>("BareHands"), &bat}));
    EXPECT_EQ(root->saveMachine().playerStorage().GetData()->GetKillsCount(), 2);
}

TEST_F(Wanted, AfterTheFirstTimesKillsOnlyMayMakeWanted)
{
    // One kill is certain to count, and after that chance decides. With -1 chance never makes him
    // wanted.
    Configure("", R"("wantedForceKillsCount":1,"wantedChance":-1)");
    Kill("Bruno");
    ASSERT_EQ(law.level(), 1);
    root->machine().Vanish();
    Kill("Bruno");
    EXPECT_EQ(law.level(), 0);
}

TEST_F(Wanted, ForbiddenGroundMeansThreeStars)
{
    Configure("");
    Wait(1);
    PlayerTrigger& site = *game.world().FindObject("GamePlay/MissionsModule/StoryPlaces/RestrictedSite")->Find<PlayerTrigger>();
    // Raised directly; the player himself doesn't move.
    site.onPlayerEnter.Raise();
    EXPECT_EQ(law.level(), 3);
    // From 4 stars the site must not take him back to 3: it raises the level to 3 but doesn't
    // lower it.
    root->machine().IncrementWantedLevel(1);
    site.onPlayerEnter.Raise();
    EXPECT_EQ(law.level(), 4);

    // Not for who has been arrested there and gets away right there.
    root->machine().Arrest();
    root->machine().Release();
    site.onPlayerEnter.Raise();
    EXPECT_EQ(law.level(), 0);
    // Being let go protects him only briefly; a little over a second later the site counts again.
    Wait(1.1f);
    site.onPlayerEnter.Raise();
    EXPECT_EQ(law.level(), 3);

    // Nor for who gets out of his vehicle there.
    root->machine().Vanish();
    // Lets such a pause run out, so that getting out of the vehicle is the only reason for the 0
    // below.
    Wait(1.1f);
    root->playerMachine().Drive();
    root->playerMachine().Walk();
    site.onPlayerEnter.Raise();
    EXPECT_EQ(law.level(), 0);
    // Driving in counts at once, without another wait.
    root->playerMachine().Drive();
    site.onPlayerEnter.Raise();
    EXPECT_EQ(law.level(), 3);
}

TEST_F(Wanted, WhoGetsAwayIsPaid)
{
    Configure("");
    Kill("Bruno");
    Wait(1);
    EXPECT_FALSE(law.isVanishActive());
    // 45 m is beyond the vanishDistance of 30, so the escape can begin.
    root->playerHandler().Teleport({45, 1.2f, 0}, {});
    Wait(1.5f);
    EXPECT_TRUE(law.isVanishActive());
    EXPECT_GT(law.vanishPercent(), 0.2f);
    const int money = root->paycheckHandler().GetMoney();
    Wait(8);
    EXPECT_EQ(law.level(), 0);
    // Exactly 100, because the smallest and the largest reward are both 100.
    EXPECT_EQ(root->paycheckHandler().GetMoney(), money + 100);
}

TEST_F(Wanted, PoliceComeFromBehindAndArrest)
{
    game.world().Create("Ways").Add<NavMeshes>();
    Configure(R"({"units":["Officer"],"count":2})");
    Kill("Bruno");
    // The handler's own list, so it follows all changes below.
    const auto& police = root->wantedHandler().pedestrians();
    Wait(0.5f);
    ASSERT_EQ(police.size(), 2u);
    const Handle<Object> camera = root->playerHandler().GetCameraTransform();
    for (const auto& officer : police)
    {
        const Vector3 toOfficer = officer->GetPosition() - camera->position();
        EXPECT_GT(Length(toOfficer), 15);
        // A negative product means that the officer is behind the camera.
        EXPECT_LT(Dot(camera->forward(), toOfficer), 0);
    }
    // The dead are replaced at once.
    police.front()->humanBotUnit().brain()->Kill();
    Wait(1.2f);
    // The dead officer stays in the list: two alive and one dead.
    EXPECT_EQ(police.size(), 3u);

    for (int i = 0; i < 400 && !law.isArrestActive(); ++i)
        game.Frame(Frame);
    ASSERT_TRUE(law.isArrestActive());
    // 5 m is the arrestDistance, and the dead don't arrest.
    const auto isNear = [&](const auto& officer) {
        return !officer->IsDead() && Distance(officer->GetPosition(), player().position()) < 5;
    };
    EXPECT_TRUE(std::ranges::any_of(police, isNear));
    // 1.2 s of the arrestTime of 2 make about 0.6; one more second completes the arrest.
    Wait(1.2f);
    EXPECT_EQ(police.back()->targetMode(), PoliceTargetMode::Chasing);
    EXPECT_GT(law.arrestPercent(), 0.4f);
    Wait(1);
    EXPECT_TRUE(root->machine().arrestedState().isActive());
    EXPECT_TRUE(police.empty());
    // After the arrest the officers are kept in the reserve, and the living ones no longer hunt
    // him.
    for (const auto& officer : root->wantedHandler().pedestriansReserve())
        EXPECT_TRUE(officer->IsDead() || officer->targetMode() == PoliceTargetMode::Neutral);
}

TEST_F(Wanted, WhoLiesBesideThePlayerNeitherArrestsNorLosesHim)
{
    game.world().Create("Ways").Add<NavMeshes>();
    Configure(R"({"units":["Officer"],"count":1})");
    Kill("Bruno");
    for (int i = 0; i < 400 && !law.isArrestActive(); ++i)
        game.Frame(Frame);
    Wait(1);
    ASSERT_GT(law.arrestPercent(), 0.4f);

    Ragdoll& officer = *root->wantedHandler().pedestrians().front()->humanBotUnit().brain()->ragdoll();
    // Long enough that he gets up only when told to.
    officer.lyingTime = 60;
    officer.Fall();
    // Twice the arrest time and twice the vanish time: if either went on while he lies there, the
    // level would be over.
    Wait(4);
    EXPECT_EQ(law.level(), 1);
    EXPECT_FALSE(law.isArrestActive());
    EXPECT_FALSE(law.isVanishActive());
    officer.Stand();
    Wait(1);
    EXPECT_TRUE(law.isArrestActive());
    // A second from zero gives about 0.5. Had the progress been kept, it would be near 1.
    EXPECT_LT(law.arrestPercent(), 0.6f) << "it begins anew";
}

TEST_F(Wanted, OfficersRunSlowerWhileAWallHidesThePlayer)
{
    game.world().Create("Ways").Add<NavMeshes>();
    Configure(R"({"units":["Officer"],"count":1})");
    Kill("Bruno");
    const auto& police = root->wantedHandler().pedestrians();
    // The list is checked for being empty before its front is read.
    for (int i = 0; i < 400 && (police.empty() || police.front()->targetMode() != PoliceTargetMode::Chasing); ++i)
        game.Frame(Frame);
    ASSERT_EQ(police.size(), 1u);
    const PolicePedestrian& officer = *police.front();
    const Npc& mind = *officer.humanBotUnit().brain();
    EXPECT_FLOAT_EQ(mind.runSpeed(), officer.runSpeed());

    Object& wall = game.world().Create("Wall");
    wall.SetLayer(game.layers().Number("ImportantBuildings"));
    const Vector3 way = Flat(officer.GetPosition() - player().position());
    // Halfway to the officer, but at most 2 m from the player: 2 m for an officer 10 m away, 1.5 m
    // for one at 3 m. Turned along the line between them, its broad side blocks the view.
    wall.SetPose(player().position() + Normalized(way) * std::min(Length(way) / 2, 2.0f), LookRotation(way));
    wall.Add<BoxCollider>().size = {20, 10, 0.2f};
    Wait(1.2f);
    EXPECT_LT(mind.runSpeed(), 0.8f * officer.runSpeed());
}

TEST_F(Wanted, OthersComeForThoseLeftBehindAtFirst)
{
    game.world().Create("Ways").Add<NavMeshes>();
    // Without start delays, so the level's own times count from the beginning.
    Configure(R"({"units":["Officer"],"count":2})",
              R"("wantedForceKillsCount":9,"arrestStartDelayTime":0,"vanishStartDelayTime":0)");
    Kill("Bruno");
    Wait(0.5f);
    const auto& police = root->wantedHandler().pedestrians();
    const auto leaveBehind = [](PolicePedestrian& officer, float distance) {
        officer.humanBotUnit().brain()->object().SetPosition({0, 0.1f, -distance});
    };
    const auto countFar = [&] {
        // Only officers who were moved away are this far back, so those who replace them don't
        // count.
        return std::ranges::count_if(police, [](const auto& officer) { return officer->GetPosition().z < -100; });
    };
    ASSERT_EQ(police.size(), 2u);
    // Half a second into the level: the officer left behind is replaced, and the number stays at
    // two.
    leaveBehind(*police.front(), 150);
    Wait(1.5f);
    EXPECT_EQ(police.size(), 2u);
    EXPECT_EQ(countFar(), 0);

    // Brings the level to about 4 s, past the dynamicRespawnTime of 3. Officers left behind from
    // now on stay where they are.
    Wait(2);
    for (const auto& officer : police)
        leaveBehind(*officer, 150);
    Wait(1.5f);
    EXPECT_EQ(countFar(), 2) << "he gets away";
}

TEST_F(Wanted, ResourcesOfTheSameKindAddUp)
{
    game.world().Create("Ways").Add<NavMeshes>();
    // Two entries for the same unit: 1 + 2 officers, not just the larger number.
    Configure(R"({"units":["Officer"],"count":1},{"units":["Officer"],"count":2})");
    Kill("Bruno");
    Wait(1.2f);
    EXPECT_EQ(root->wantedHandler().pedestrians().size(), 3u);
}

TEST_F(Wanted, WhoLiesWhenTheHuntEndsStopsItWhenHeIsUp)
{
    game.world().Create("Ways").Add<NavMeshes>();
    Configure(R"({"units":["Officer"],"count":1})");
    Kill("Bruno");
    Wait(1);
    const WantedHandler& police = root->wantedHandler();
    ASSERT_EQ(police.pedestrians().size(), 1u);
    // Taken before Vanish, which ends the hunt and empties the list of active police.
    Npc& officer = *police.pedestrians()[0]->humanBotUnit().brain();
    officer.ragdoll()->Fall();
    root->machine().Vanish();
    // While he lies there he keeps his old relation; it changes only after he stands.
    EXPECT_EQ(officer.relationToPlayer(), NpcRelation::Enemy);
    officer.ragdoll()->Stand();
    Wait(1.5f);
    EXPECT_EQ(officer.relationToPlayer(), NpcRelation::Neutral);
    EXPECT_FALSE(officer.inCombat());
}

TEST_F(Wanted, CrewsOfPoliceCarsGetOutOfAWreck)
{
    Object& field = game.world().Create("Field");
    field.SetPosition({0, -0.6f, 0});
    field.Add<BoxCollider>().size = {400, 1, 400};
    std::vector<GraphNode> road;
    for (int x = -19; x <= 19; ++x)
    {
        for (int z = -19; z <= 19; ++z)
        {
            // Indices are steps of 10 m, so roads run every 50 m.
            if (x % 5 == 0 || z % 5 == 0)
                road.push_back({.position = {float(x) * 10, 0, float(z) * 10}, .tag = 1});
        }
    }
    game.world().Find<PathHandler>()->pathfinder->SetNodes(road);
    // The leading bracket closes npcList, so no one comes on foot. The vehicles' list stays open
    // for Configure to close.
    Configure(R"(],"vehiclesList":[{"units":["PoliceCarUnit"],"secondaryUnits":["Officer"],"count":1})");
    const WantedHandler& police = root->wantedHandler();
    // The first rider still in action, or null. Wrecked ones stay in the list and are passed over.
    const auto patrol = [&]() -> PoliceRider* {
        const auto found = std::ranges::find_if(police.riders(), [](const auto& rider) { return !rider->IsDead(); });
        return found == police.riders().end() ? nullptr : found->get();
    };
    const auto await = [&] {
        for (int i = 0; i < 900 && !patrol(); ++i)
            game.Frame(Frame);
        return patrol();
    };
    const auto wreck = [](const PoliceRider& rider, const Handle<Object>& attacker = {}) {
        // Takes 95 of 100 parts of the present health, which leaves the car a little. Without an
        // attacker nobody is blamed.
        const Handle<IDamage>& car = rider.carUnit().damage();
        car->DoDamage(int(float(car->GetHealth()) * 0.95f), attacker, false);
    };
    Kill("Bruno");
    PoliceRider* const hunter = await();
    ASSERT_TRUE(hunter);
    const Vector3 start = hunter->GetPosition();
    EXPECT_GT(Distance(start, player().position()), 30);
    Wait(3);
    EXPECT_GT(Distance(hunter->GetPosition(), start), 5);
    wreck(*hunter);
    EXPECT_TRUE(hunter->IsDead());
    ASSERT_EQ(police.pedestrians().size(), 1u);
    // The officer on foot is of the secondaryUnits kind, the crew of the wreck.
    EXPECT_EQ(police.pedestrians()[0]->GetTemplate(), &Kind("Officer"));

    // Another car comes in its place. Once the player is free it only drives about, unless he attacks it.
    ASSERT_TRUE(await());
    root->machine().Vanish();
    EXPECT_TRUE(police.riders().empty());
    // The car that just left the active list is the last one in the reserve.
    const PoliceRider& neutral = *police.ridersReserve().back();
    EXPECT_EQ(neutral.targetMode(), PoliceTargetMode::Neutral);
    wreck(neutral, player());
    EXPECT_EQ(law.level(), 1);
    const auto& drivers = root->spawnManager().Actor.All();
    // Both cars were wrecked, so no driver may be left seated.
    EXPECT_TRUE(std::ranges::none_of(drivers, [](const auto& driver) { return driver->isSpawned(); }));
}

TEST_F(Wanted, WhoSeesAMurderRuns)
{
    const Npc& witness = *Put("Clara", {12, 0.1f, 8}).brain();
    const Npc& farAway = *Put("Dario", {-12, 0.1f, 8}).brain();
    // Only 4 m from the deed, as near as Clara; Dario is 20 m away. Edda stays calm because her
    // unit is locked, not because of the distance.
    HumanBotUnit& needed = Put("Edda", {8, 0.1f, 12});
    needed.LockRelease();
    // With no murderer there is nobody to run from.
    Put("Bruno", {8, 0.1f, 8}).brain()->Kill();
    EXPECT_FALSE(witness.fleeing()) << "from nobody";
    Kill("Bruno");
    EXPECT_TRUE(witness.fleeing());
    EXPECT_FALSE(farAway.fleeing());
    EXPECT_FALSE(needed.brain()->fleeing());
}

TEST_F(Wanted, TheDeadDropMoneyAndCapsulesMakeZombies)
{
    // Adds up the money lying about; inactive pickups don't count.
    const auto pickups = [&] {
        int sum = 0;
        for (const Handle<PickupItem>& item : game.world().FindAll<PickupItem>())
            sum += item->item->assetName() == "Money" && item->object().active() ? item->totalAmount : 0;
        return sum;
    };
    Put("Officer", {10, 0.1f, 10}).brain()->Kill();
    EXPECT_EQ(pickups(), 0);
    Put("Bruno", {10, 0.1f, 10}).brain()->Kill();
    EXPECT_EQ(pickups(), 100);

    HumanBotUnit& clara = Put("Clara", {-12, 0.1f, 0});
    HumanBotUnit& dario = Put("Dario", {-12, 0.1f, 1});
    // Locked units can't be released, so the capsule must leave him as he is although he stands as
    // near to it as Clara.
    dario.LockRelease();
    root->damageHandler().TryDamageByExplosion({-12, 1, 0.5f}, nullptr, ExplosionType::ZombieCapsule);
    EXPECT_FALSE(clara.isSpawned());
    EXPECT_TRUE(dario.isSpawned());
    const auto& people = root->spawnManager().Npc.All();
    // One zombie, for Clara alone.
    EXPECT_EQ(std::ranges::count_if(people, [&](const auto& unit) { return unit->Template() == &Kind("Zombie"); }), 1);
}
