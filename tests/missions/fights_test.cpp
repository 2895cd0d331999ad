/*
 * Plays fighting, vehicle, hostage and race missions in a small story and checks what they tell,
 * whom they spawn and where they lead the player. A test writes mission data, places its points,
 * calls Begin, then acts as the player and lets time pass with Run. Told gives the events gathered
 * since it was last called, so its place in a test matters. Units of a failed run may stay as long
 * as they are in view, so SeeAsFarAs and LookAway decide whether the next run meets them again.
 */
#include "core/words.h"
#include "flow/damage/damage_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "missions/kinds/fighting_missions.h"
#include "missions/kinds/mission_checkpoints.h"
#include "missions/kinds/mission_hostage.h"
#include "missions/kinds/mission_steal_vehicle.h"
#include "platform/ways/navmesh.h"
#include "tests/missions/story.h"
#include "world/units/spawn_manager.h"

using namespace game;

namespace
{

/// Places of the story on the test's ground, the player far off to the south.
struct Fights : Story
{
    // With no least life and no least time out of view, distance alone decides when a unit that is
    // let go disappears.
    Fights()
    {
        data.enemiesReleaseSettings->minLifeTime = 0;
        data.enemiesReleaseSettings->minOutOfViewTime = 0;
        Stand({0, 0.1f, -45});
    }
    void Stand(Vector3 place) { root->playerHandler().PlayerTeleport(place, {}); }
    // Moves the scene point called name and returns the asset of the same name, by which mission
    // data refers to it. A second call with that name moves the same point.
    WorldId& Place(const std::string& name, Vector3 position)
    {
        At("FightPlaces/" + name).SetPosition(position);
        return game.assets().Get<WorldId>(name);
    }
    // The pool also holds units that are not spawned and units of other kinds, so both are
    // filtered out; kinds are compared by the address of their settings. The result is a snapshot
    // in the pool's order: a unit's index may change once others leave.
    template <class T>
    std::vector<T*> Spawned(const UnitManager<T>& pool, const std::string& kind)
    {
        std::vector<T*> found;
        for (const std::unique_ptr<T>& unit : pool.All())
        {
            if (unit->isSpawned() && unit->Template() == &game.assets().Get<UnitSettings>(kind))
                found.push_back(unit.get());
        }
        return found;
    }
    std::vector<HumanBotUnit*> Bullies() { return Spawned(root->spawnManager().Npc, "BullyUnit"); }
    std::vector<CarUnit*> Vans() { return Spawned(root->spawnManager().Car, "DeliveryVanUnit"); }
    BotSpawnSettings Bully(const std::string& place, Vector3 position)
    {
        return {.npc = &game.assets().Get<UnitSettings>("BullyUnit"), .placeId = &Place(place, position), .health = 60};
    }
    VehicleSpawnSettings Van(const std::string& place, Vector3 position)
    {
        return {.vehicle = &game.assets().Get<UnitSettings>("DeliveryVanUnit"), .placeId = &Place(place, position)};
    }
    std::string Title() { return handler.GetCurrentMission()->GetTitle().text(); }
    /// Whoever is sent away has been seen for the last time.
    void LookAway() { SeeAsFarAs(0); }
    void SeeAsFarAs(float distance)
    {
        // Vehicles have the same.
        UnitReleaseSettings& settings = *data.enemiesReleaseSettings;
        settings.frontOutOfViewDistance = settings.backOutOfViewDistance = distance;
    }
};

} // namespace

TEST_F(Fights, EnemiesHelpWhoIsNearAndComeAnewWithEachRun)
{
    MissionKillingData& fight = Write<MissionKillingData>("fight");
    fight.title = WordIDs::mission_beat_bullies;
    fight.failOnDeath = true;
    // The first two stand 19 apart and the third 40 from the first. When the first is hit by the
    // player, the second joins in and the third does not.
    fight.killingTargets = {Bully("CourtNorth", {0, 0.1f, -5}), Bully("CourtMiddle", {0, 0.1f, 14}),
                            Bully("CourtSouth", {0, 0.1f, 35})};
    Begin({&fight});
    ASSERT_EQ(Bullies().size(), 3u);
    const Handle<Object> player = root->playerHandler().GetAttacker();
    // A body falls on him, of which nobody is guilty.
    Bullies()[0]->brain()->Damage(1, std::nullopt, Bullies()[2]->brain()->bodyParts().front()->object());
    EXPECT_FALSE(Bullies()[1]->brain()->target());
    Bullies()[0]->brain()->Damage(10, TargetType::Player, player);
    EXPECT_TRUE(Bullies()[1]->brain()->target() == player);
    EXPECT_FALSE(Bullies()[2]->brain()->target());

    // Lets the old bullies go once the mission fails, so that three are found below and not six.
    LookAway();
    root->machine().Kill();
    Run(data.startupMissionDelay + 1);
    EXPECT_EQ(Told(), "begin fight failed fight begin fight ");
    ASSERT_EQ(Bullies().size(), 3u);
    // The first one had been dealt 1 + 10 damage before, so 60 shows that the new run starts with
    // full health.
    EXPECT_EQ(Bullies()[0]->brain()->health(), 60);
    Bullies()[0]->Kill();
    EXPECT_EQ(Title(), "Beat the bullies <color=yellow>1/3</color>");
    // A dead one may leave before the others.
    Run(1);
    EXPECT_EQ(Bullies().size(), 2u);
    // The loop walks a list of its own, so killing inside it does not change what is walked
    // through. The one killed earlier still counts, though he has gone.
    for (HumanBotUnit* const bully : Bullies())
        bully->Kill();
    EXPECT_EQ(Told(), "done fight ");
    Run(1);
    EXPECT_TRUE(Bullies().empty());
}

TEST_F(Fights, WhomTheMissionHasLetGoLetsThePlayerBeUntilItNeedsHimAgain)
{
    game.world().Create("Ways").Add<NavMeshes>();
    // Longer than the 8 seconds run after the failure, so the walk away is seen before the next
    // run; the 2 seconds after them make 10 and start it.
    data.startupMissionDelay = 9;
    MissionKillingData& fight = Write<MissionKillingData>("fight");
    fight.killingTargets = {Bully("CourtNorth", {0, 0.1f, 5}), Bully("CourtMiddle", {0, 0.1f, 14})};
    Stand({0, 0.1f, 0});
    SeeAsFarAs(1000);
    Begin({&fight});
    const Handle<Object> player = root->playerHandler().GetAttacker();
    HumanBotUnit& old = *Bullies().at(0);
    old.Teleport({0, 0.1f, 4}, {});
    old.brain()->OverrideTarget(player);
    Run(5);
    EXPECT_LT(Distance(old.position(), player->position()), 2);
    handler.FireMissionFail();
    Run(8);
    EXPECT_GT(Distance(old.position(), player->position()), 5) << "walks off";

    // The next run needs one: nobody else comes, and the other one stays out of it.
    fight.killingTargets.pop_back();
    Run(2);
    ASSERT_EQ(Bullies().size(), 2u);
    // Found by address, as either index may hold the old one.
    HumanBotUnit& other = *Bullies()[Bullies()[0] == &old ? 1 : 0];
    // Three units away is nearer than the 19 at which a bully helped in the test above, so
    // distance is not what keeps him out.
    other.Teleport(old.position() + Vector3{3, 0, 0}, {});
    old.brain()->Damage(10, TargetType::Player, player);
    EXPECT_FALSE(other.brain()->target());
    Told();
    // He alone was taken into the new run, so his death completes it.
    old.Kill();
    EXPECT_EQ(Told(), "done fight ");
}

TEST_F(Fights, EachRunHasItsVehiclesWhateverIsLeftOfTheLast)
{
    MissionExplodeVehicleData& blast = Write<MissionExplodeVehicleData>("blast");
    blast.vehicles = {Van("CourtNorth", {-10, 0.1f, 20}), Van("CourtMiddle", {10, 0.1f, 20})};
    const auto destroy = [&](CarUnit& van) {
        van.damage()->DoDamage(100000, root->playerHandler().GetAttacker(), false);
    };
    // Expects the events of one restart and nothing else, so whatever was told before it must have
    // been read with Told already.
    const auto failAndBeginAnew = [&] {
        handler.FireMissionFail();
        Run(data.startupMissionDelay + 1);
        EXPECT_EQ(Told(), "failed blast begin blast ");
    };
    // He sees all that happens.
    SeeAsFarAs(1000);
    Begin({&blast});
    EXPECT_EQ(Told(), "begin blast ");
    const std::vector<CarUnit*> first = Vans();
    ASSERT_EQ(first.size(), 2u);
    destroy(*first[0]);
    failAndBeginAnew();
    EXPECT_EQ(Vans(), first) << "none is replaced before his eyes";
    EXPECT_FALSE(first[0]->IsDead());

    // Moves it 30 units off its place. The new run wants a van there, so a third one appears: 2
    // needed and 1 left over.
    first[1]->transform()->SetPosition({10, 0.1f, -10});
    failAndBeginAnew();
    EXPECT_EQ(Vans().size(), 3u) << "what stands elsewhere goes when he looks away";
    LookAway();
    Run(1);
    const std::vector<CarUnit*> vans = Vans();
    ASSERT_EQ(vans.size(), 2u);

    const TargetListPointer targets = handler.GetCurrentMission()->GetTargets();
    // Moved first, so that the target can be told apart from the place where the van was spawned.
    vans[1]->transform()->SetPosition({30, 0.1f, -10});
    destroy(*vans[0]);
    ASSERT_EQ(targets->GetVisibleTargets().size(), 1u) << "nobody is led to a wreck";
    EXPECT_TRUE(targets->GetVisibleTargets()[0].target == vans[1]->transform()) << "nor to where one stood";
    destroy(*vans[1]);
    EXPECT_EQ(Told(), "done blast ");
}

TEST_F(Fights, OneGoodThrowBlowsUpALoadedVan)
{
    MissionExplodeVehicleData& blast = Write<MissionExplodeVehicleData>("blast");
    blast.vehicles = {Van("CourtNorth", {0, 0.1f, 20})};
    // One grenade 3 units from the van's position, z 17 against 20, has to do it; no time runs
    // between the blast and the check.
    blast.vehicles[0].vehicle = &game.assets().Get<UnitSettings>("LoadedVanUnit");
    Begin({&blast});
    // Before its bumper.
    root->damageHandler().TryDamageByExplosion({0, 0.2f, 17}, root->playerHandler().GetAttacker(),
                                               ExplosionType::Grenade);
    EXPECT_EQ(Told(), "begin blast done blast ");
}

TEST_F(Fights, StolenVehiclesAreHuntedUntilTheyAreParked)
{
    MissionStealVehicleData& theft = Write<MissionStealVehicleData>("theft");
    // Each van is paired with the point where it has to be parked, 20 units south of it.
    theft.vehicles = {{Van("CourtNorth", {-10, 0.1f, 20}), &Place("Court", {-10, 0.1f, 0})},
                      {Van("CourtMiddle", {10, 0.1f, 20}), &Place("CourtSouth", {10, 0.1f, 0})}};
    std::vector<std::string> stages;
    const Subscription updated =
        handler.OnUpdatedEvent.Subscribe([&](const MissionPtr&, const std::string& stage) { stages.push_back(stage); });
    Begin({&theft});
    const std::vector<CarUnit*> vans = Vans();
    ASSERT_EQ(vans.size(), 2u);
    // Stands 3 units beside the van before getting in, and the 2 seconds let him finish; leave
    // waits as long.
    const auto drive = [&](CarUnit& van) {
        Stand(van.position() + Vector3{-3, 0, 0});
        root->playerMachine().TryEnterVehicle(van.enterableVehicle());
        Run(2);
    };
    const auto leave = [&] {
        root->playerMachine().TryLeaveVehicle(VehicleExitReason::PlayerInput);
        Run(2);
    };
    const TargetListPointer targets = handler.GetCurrentMission()->GetTargets();
    // Asks again at each call, since the visible targets change: the parking place while he
    // drives, the vans while he is on foot.
    const auto shown = [&] { return targets->GetVisibleTargets(); };
    drive(*vans[0]);
    EXPECT_EQ(root->machine().wantedState().level(), 3);
    ASSERT_EQ(shown().size(), 1u);
    EXPECT_TRUE(shown()[0].target == Handle<Object>(At("FightPlaces/Court")));
    leave();
    EXPECT_EQ(shown().size(), 2u);
    drive(*vans[0]);
    EXPECT_EQ(root->machine().wantedState().level(), 3);
    std::string said;
    const Subscription message = root->providerContainer().eventMachine().OnQuickMessage.Subscribe(
        [&](const Phrase& text) { said += text.text(); });
    // 3 units from the parking point is near enough. The mission then tells him to get out, and
    // the van counts as parked once he has left it.
    vans[0]->transform()->SetPosition({-10, 0.1f, 3});
    Run(1);
    EXPECT_EQ(said, "Get out");
    leave();
    EXPECT_EQ(stages, std::vector<std::string>{"parked_1"});
    EXPECT_FALSE(vans[0]->enterableVehicle()->CanEnter());
    ASSERT_EQ(shown().size(), 1u);
    EXPECT_TRUE(shown()[0].target == vans[1]->transform());
    drive(*vans[1]);
    EXPECT_EQ(root->machine().wantedState().level(), 3);
    vans[1]->transform()->SetPosition({10, 0.1f, -2});
    leave();
    EXPECT_EQ(Told(), "begin theft done theft ");
}

TEST_F(Fights, AStolenVehicleLeftInTheSeaIsLost)
{
    MissionStealVehicleData& theft = Write<MissionStealVehicleData>("theft");
    theft.vehicles = {{Van("CourtNorth", {-10, 0.1f, 20}), &Place("Court", {-10, 0.1f, 0})}};
    Begin({&theft});
    CarUnit& van = *Vans().at(0);
    Stand(van.position() + Vector3{-3, 0, 0});
    root->playerMachine().TryEnterVehicle(van.enterableVehicle());
    Run(2);
    // Four units below ground level. The mission fails as he leaves the van there, without any
    // time passing.
    van.transform()->SetPosition({-10, -4, 30});
    root->playerMachine().TryLeaveVehicle(VehicleExitReason::PlayerInput);
    EXPECT_EQ(Told(), "begin theft failed theft ");
}

TEST_F(Fights, AHostageFollowsWhoHasFreedHim)
{
    MissionHostageData& rescue = Write<MissionHostageData>("rescue");
    rescue.title = WordIDs::mission_free_coach;
    rescue.rescueTitle = WordIDs::mission_lead_coach;
    rescue.hostageCharacter = MissionCharacterId::Trainer;
    rescue.hostageStartPointId = &Place("CourtMiddle", {0, 0.1f, 10});
    rescue.hostageDestinationPointId = &Place("Court", {0, 0.1f, -40});
    rescue.hostageGuards = {Bully("CourtNorth", {3, 0.1f, 12})};
    Begin({&rescue});
    MissionCharacter& coach = handler.GetCharacterController().GetCharacter(MissionCharacterId::Trainer);
    // 5 units away, yet the coach does not follow him while the guard lives.
    Stand({0, 0.1f, 5});
    Run(1);
    EXPECT_FALSE(coach.GetBot().brain()->followTarget());
    Bullies()[0]->Kill();
    EXPECT_EQ(Title(), "Take the coach home");
    Run(1);
    EXPECT_TRUE(coach.GetBot().brain()->followTarget() == root->playerHandler().GetAttacker());
    const auto isLedToHim = [&] {
        const auto shown = handler.GetCurrentMission()->GetTargets()->GetVisibleTargets();
        return shown.size() == 1 && shown[0].target == Handle<Object>(coach.GetBot().brain()->object());
    };
    EXPECT_FALSE(isLedToHim());
    Stand({-45, 0.1f, 50});
    Run(0.6f);
    EXPECT_TRUE(isLedToHim()) << "lost him";
    Stand({0, 0.1f, 5});
    Run(0.6f);
    EXPECT_FALSE(isLedToHim());
    // 10 units short of the destination while the player stays at z 5, so it is the hostage's
    // arrival that counts.
    coach.GetBot().Teleport({0, 0.1f, -30}, {});
    Run(1);
    EXPECT_EQ(Told(), "begin rescue done rescue ");
    EXPECT_FALSE(coach.IsPlayingRole() || coach.icon);
}

TEST_F(Fights, AHostageWalksBackToHisGuardsUntilNobodySeesHim)
{
    MissionHostageData& rescue = Write<MissionHostageData>("rescue");
    rescue.failOnDeath = true;
    rescue.hostageCharacter = MissionCharacterId::Trainer;
    rescue.hostageStartPointId = &Place("CourtMiddle", {0, 0.1f, 48});
    rescue.hostageDestinationPointId = &Place("Court", {40, 0.1f, -45});
    rescue.hostageGuards = {Bully("CourtNorth", {3, 0.1f, 45})};
    Begin({&rescue});
    const MissionCharacter& coach = handler.GetCharacterController().GetCharacter(MissionCharacterId::Trainer);
    const Vector3 onTheWay{0, 0.1f, 0};
    // Puts him 48 units from his start, so that he cannot be back there when his place is checked
    // 5 seconds later.
    coach.GetBot().Teleport(onTheWay, {});
    Stand({0, 0.1f, -5});
    handler.FireMissionFail();
    Run(5);
    ASSERT_EQ(Told(), "begin rescue failed rescue begin rescue ");
    EXPECT_LT(Distance(coach.GetPosition(), onTheWay), 20) << "he vanishes";
    // No distance to the player is asked for any more, so he may be set back at his start at once:
    // he is past z 45 within a second.
    data.minPlayerFrontDistance = data.minPlayerBackDistance = 0;
    Run(1);
    EXPECT_GT(coach.GetPosition().z, 45);
    EXPECT_FALSE(coach.IsArriving());
}

TEST_F(Fights, AHostageIsDrivenHomeAndGetsOutOntoTheGround)
{
    game.world().Create("Ways").Add<NavMeshes>();
    MissionHostageData& rescue = Write<MissionHostageData>("rescue");
    rescue.hostageCharacter = MissionCharacterId::Trainer;
    rescue.hostageStartPointId = &Place("CourtMiddle", {0, 0.1f, 40});
    rescue.hostageDestinationPointId = &Place("Court", {40, 0.1f, -40});
    rescue.hostageGuards = {Bully("CourtNorth", {10, 0.1f, 40})};
    Stand({-3, 0.1f, 40});
    Begin({&rescue});
    Bullies()[0]->Kill();
    // The return type is spelled out: without it the lambda would return the unit by value and not
    // the pooled one itself.
    const auto park = [&](float x, float z) -> CarUnit& {
        return root->spawnManager().Car.Pool(game.assets().Get<UnitSettings>("SedanUnit"), {x, 0.6f, z}, {});
    };
    CarUnit& car = park(-5, 40);
    Run(1);
    root->playerMachine().TryEnterVehicle(car.enterableVehicle());
    Run(3);
    const MissionCharacter& coach = handler.GetCharacterController().GetCharacter(MissionCharacterId::Trainer);
    ASSERT_EQ(coach.GetState(), MissionCharacterState::Passenger);
    // About 46 units from the destination at x 40, z -40, so the rescue is not over and the place
    // is still shown.
    car.transform()->SetPosition({-5, 0.6f, -30});
    Run(1);
    const auto shown = handler.GetCurrentMission()->GetTargets()->GetVisibleTargets();
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_TRUE(shown[0].target == Handle<Object>(At("FightPlaces/Court"))) << "he sits beside the player";

    // One car 2.3 units to either side of his at x -5, close enough to block the doors; the
    // hostage has to end up on the ground and not on a roof.
    park(-7.3f, -30);
    park(-2.7f, -30);
    root->playerMachine().TryLeaveVehicle(VehicleExitReason::PlayerInput);
    Run(3);
    EXPECT_EQ(coach.GetState(), MissionCharacterState::Npc);
    EXPECT_LT(coach.GetPosition().y, 0.5f) << "both doors are blocked";
}

TEST_F(Fights, AHostageWhoSinksWithACarComesOutOfTheSeaBehindThePlayer)
{
    game.world().Create("Ways").Add<NavMeshes>();
    Object& seabed = game.world().Create("Seabed");
    seabed.SetPosition({0, -6, 100});
    // 2 high around y -6, so its top is at -5; the car set down at -4.4 is 0.6 above it, as it was
    // above the ground. Along z it reaches from 55 to 145, which takes in the car at 120.
    seabed.Add<BoxCollider>().size = {100, 2, 90};
    MissionHostageData& rescue = Write<MissionHostageData>("rescue");
    rescue.failOnDeath = true;
    rescue.hostageCharacter = MissionCharacterId::Trainer;
    rescue.hostageStartPointId = &Place("CourtMiddle", {0, 0.1f, 40});
    rescue.hostageDestinationPointId = &Place("Court", {40, 0.1f, -45});
    rescue.hostageGuards = {Bully("CourtNorth", {10, 0.1f, 40})};
    Stand({-3, 0.1f, 40});
    Begin({&rescue});
    const MissionCharacter& coach = handler.GetCharacterController().GetCharacter(MissionCharacterId::Trainer);
    Bullies()[0]->Kill();
    CarUnit& car = root->spawnManager().Car.Pool(game.assets().Get<UnitSettings>("SedanUnit"), {-5, 0.6f, 40}, {});
    Run(1);
    root->playerMachine().TryEnterVehicle(car.enterableVehicle());
    Run(3);
    ASSERT_EQ(coach.GetState(), MissionCharacterState::Passenger);
    car.transform()->SetPosition({0, -4.4f, 120});
    Run(1);
    root->playerMachine().TryLeaveVehicle(VehicleExitReason::PlayerInput);
    Run(2);
    EXPECT_LT(coach.GetPosition().y, -2) << "he vanishes beside the player";
    // He faces the sea.
    const Vector3 beach{0, 0.1f, 20};
    Stand(beach);
    Run(0.6f);
    const auto shown = handler.GetCurrentMission()->GetTargets()->GetVisibleTargets();
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_TRUE(shown[0].target == Handle<Object>(At("FightPlaces/Court"))) << "he is led into the sea";
    Run(3);
    EXPECT_GT(coach.GetPosition().y, -0.5f);
    // Smaller z is behind a player who looks out to sea.
    EXPECT_LT(coach.GetPosition().z, beach.z);
    EXPECT_LT(Distance(coach.GetPosition(), beach), 5) << "he stays behind";
}

TEST_F(Fights, ARaceGoesThroughItsGatesInTheirOrder)
{
    MissionCheckpointsData& race = Write<MissionCheckpointsData>("race");
    race.checkpoints = &Place("Court", {0, 0.1f, 0});
    race.loopsCount = 2;
    race.limitedByTimer = true;
    race.timerTime = 100;
    for (int i = 1; i < 4; ++i)
        At("FightPlaces/Court").AddChild("Gate").SetPosition({0, 0.1f, 10.f * float(i)});
    Begin({&race});
    float left = 0;
    const Subscription timer =
        handler.OnTimerUpdatedEvent.Subscribe([&](const MissionPtr&, float seconds) { left = seconds; });
    // Only active gates are found. The return type is needed because an empty handle is returned
    // as {}, from which none can be deduced.
    const auto gate = [&](const std::string& title) -> Handle<TrackCheckpointBinding> {
        for (const Handle<TrackCheckpointBinding>& each : SceneObjects::GetSceneObjects<TrackCheckpointBinding>(game))
        {
            if (each->object().active() && each->title->text() == title)
                return each;
        }
        return {};
    };
    // The assertion leaves only the lambda: a missing gate is reported and the test goes on.
    const auto pass = [&](const std::string& title) {
        const Handle<TrackCheckpointBinding> found = gate(title);
        ASSERT_TRUE(found) << title;
        found->playerTrigger->onPlayerEnter.Raise();
    };
    // Who stands there from the last run has to drive through it anew.
    pass("Start");
    Run(1);
    EXPECT_EQ(left, 0);
    EXPECT_FALSE(gate("Checkpoint 2 of 9"));
    pass("Start");
    Run(1);
    EXPECT_NEAR(left, 99, 0.8f);
    // Not the next one.
    pass("Checkpoint 3 of 9");
    // Start is the first of the 9 and Finish the last, so the loop runs from 2 to 8. Gate 2 is
    // still there, which shows that passing 3 early was ignored.
    for (int i = 2; i < 9; ++i)
        pass("Checkpoint " + std::to_string(i) + " of 9");
    EXPECT_EQ(Told(), "begin race ");
    pass("Finish");
    EXPECT_EQ(Told(), "done race ");
    EXPECT_FALSE(gate("Finish"));
}
