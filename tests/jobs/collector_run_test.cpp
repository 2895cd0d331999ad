/*
 * Plays the collector mini game in the running city, once from entry to return and once with a
 * player who dies on the way in. The fixture's constructor starts the city, so each test begins
 * with a player who has his controls. A test asks the machine to enter the state, lets frames of
 * 0.02 seconds pass, and reads the outcome from the state, the handler and the world. What the
 * finish event carries is copied into the fixture for later checks.
 */
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "navigation/map/mini_map_module.h"
#include "navigation/navigator/navigator_module.h"
#include "navigation/navigator/target_list.h"
#include "player/health/health_manager.h"
#include "tests/in_city.h"

using namespace game;

namespace
{

struct CollectorRun : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 3}};
    CollectorFinishData result;
    Subscription finished;

    CollectorRun()
    {
        // The start must come first, because state() goes through GamePlayHandler::Instance.
        StartInCity(game);
        finished =
            state().OnFinishCollectingEvent.Subscribe([this](const CollectorFinishData& data) { result = data; });
    }
    GamePlayHandler& root() { return *GamePlayHandler::Instance; }
    PlayerHandler& player() { return root().playerHandler(); }
    CollectorState& state() { return root().jobs().miniGameMachine().collectorState(); }
    CollectorHandler& handler() { return root().jobs().collectorHandler(); }
    // Cut down to whole frames: Run(3) passes 150 of them.
    void Run(double seconds) { game.Frames(int(seconds / 0.02), 0.02); }
    void DriveInto(const Object& thing)
    {
        // Sets the car's body just above the thing; the ten frames that follow let the contact
        // take effect.
        player().GetCurrentVehicle()->GetVehicle()->GetRigidBody()->MoveTo(thing.position() + Vector3{0, 0.9f, 0}, {});
        Run(0.2);
    }
};

} // namespace

TEST_F(CollectorRun, CountsStarsAndBringsThePlayerBack)
{
    const Vector3 home = player().GetBodyTransform()->position();
    NavigatorModule& navigator = root().miniMapModule().navigator();
    const TargetListPointer list = std::make_shared<TargetList>("story");
    list->AddTarget(game.world().Create("Friend"));
    navigator.Navigate(list);
    EXPECT_TRUE(navigator.IsEnabled());
    root().jobs().miniGameMachine().TryEnterCollectorState();
    Run(3);
    ASSERT_TRUE(player().IsDriver());
    EXPECT_FALSE(navigator.IsEnabled()) << "nobody is led out of the arena";
    EXPECT_GT(Distance(player().GetPosition(), home), 300);
    EXPECT_FALSE(state().IsCollectingStarted());
    handler().LeaveActivity();
    EXPECT_TRUE(player().IsDriver()) << "nothing can be left before it has begun";
    Run(3);
    ASSERT_TRUE(state().IsCollectingActive());

    // A collected star is moved, not destroyed, so this reference stays good and its new position
    // can be compared with the old one.
    const Object& star = game.world().Find<CollectorCollectible>()->object();
    const Vector3 place = star.position();
    const float time = state().RemainingTime();
    DriveInto(star);
    EXPECT_EQ(state().CollectedCount(), 1);
    // The clock has run on for 0.2 seconds meanwhile, so only added time can bring it above the
    // earlier value.
    EXPECT_GT(state().RemainingTime(), time + 0.5f);
    EXPECT_GT(Distance(star.position(), place), 5);

    const Object& mine = game.world().Find<CollectorObstacle>()->object();
    const Vector3 danger = mine.position();
    DriveInto(mine);
    EXPECT_GT(Distance(mine.position(), danger), 5);
    EXPECT_EQ(player().GetCurrentVehicle()->GetDamageSystem()->GetHealthPercent(), 1);

    const int count = state().CollectedCount();
    handler().LeaveActivity();
    EXPECT_TRUE(player().IsWalker());
    EXPECT_TRUE(result.IsRecord && result.IsLeave);
    // A fixed 200 and 3 for each star: one star pays 203.
    EXPECT_EQ(result.PlayerRewardMoney, 200 + 3 * count);
    EXPECT_EQ(handler().GetRecord(), count);

    handler().FinishActivity();
    Run(4);
    EXPECT_FALSE(state().isActive());
    EXPECT_LT(Distance(player().GetBodyTransform()->position(), home), 0.3f);
    EXPECT_TRUE(player().IsWalker());
    EXPECT_FALSE(player().GetHealthManager()->IsImmortal());
    EXPECT_FALSE(game.world().Find<CollectorMap>());
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(CollectorRun, DoesNotTakeADeadManAlong)
{
    root().jobs().miniGameMachine().TryEnterCollectorState();
    Run(0.3);
    // A living player would be at the wheel in the arena by the end of the 3 seconds below, as the
    // test above shows.
    player().GetHealthManager()->Damage(1000, {});
    Run(3);
    EXPECT_FALSE(state().isActive());
    EXPECT_FALSE(game.world().Find<CollectorMap>());
    EXPECT_EQ(game.log().failures(), 0);
}
