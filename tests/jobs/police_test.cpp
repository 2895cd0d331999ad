#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/machines/game_machine.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "tests/in_city.h"
#include "world/units/human_bot_unit.h"

using namespace game;

namespace
{

struct Police : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 3}};
    std::vector<OrderCompleteData> paid;
    Subscription finished;

    GamePlayHandler& root() { return *GamePlayHandler::Instance; }
    MiniGameMachine& machine() { return root().jobs().miniGameMachine(); }
    HunterState& hunter() { return machine().hunterState(); }
    const std::vector<Handle<Prisoner>>& criminals() { return root().jobs().prisonersHandler().currentGroup(); }
    /// With the player at the wheel, until the first call.
    Object& Drive()
    {
        StartInCity(game);
        finished = root().providerContainer().eventMachine().OnOrderComplete.Subscribe(
            [this](const OrderCompleteData& order) { paid.push_back(order); });
        Object& car = game.world().Instantiate(*game.assets().FindTemplate("PoliceCar"), {326, 0.9f, 57}, {});
        game.Frames(20, 0.02);
        root().playerMachine().TryEnterVehicle(car.Find<IEnterableVehicle>());
        EXPECT_TRUE(hunter().isActive());
        WaitForCall();
        return car;
    }
    void WaitForCall()
    {
        for (int i = 0; i < 1000 && !hunter().IsWaitingDecision(); ++i)
            game.Frame(0.02);
        ASSERT_TRUE(hunter().IsWaitingDecision());
        game.Frames(5, 0.02);
    }
    void KillAll(const Handle<Object>& killer)
    {
        // A copy: the last one ends the order.
        for (const Handle<Prisoner>& criminal : std::vector(criminals()))
            criminal->humanBotUnit().brain()->Damage(1000, TargetType::Player, killer);
    }
};

} // namespace

TEST_F(Police, IsPaidForCriminalsWhoAreNoMurders)
{
    Object& car = Drive();
    machine().HunterAcceptDecision();
    ASSERT_TRUE(hunter().IsOrder());
    ASSERT_EQ(criminals().size(), hunter().order()->Targets.size());
    bool isInZone = false;
    const Subscription entered = hunter().OnEnterSearchingZoneEvent.Subscribe([&] { isInZone = true; });
    game.Frames(30, 0.02);
    EXPECT_FALSE(isInZone);
    EXPECT_GT(hunter().remainingDistance(), 0);
    const Vector3 scene = hunter().order()->Order->Destination.Transform->position();
    car.Find<Body>()->MoveTo(scene + Vector3{0, 0.9f, 0}, {});
    game.Frames(30, 0.02);
    EXPECT_TRUE(isInZone);

    KillAll(root().playerHandler().GetAttacker());
    game.Frames(5, 0.02);
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(paid[0].MiniGameType, MiniGameType::Hunter);
    EXPECT_EQ(paid[0].Stars, 4);
    EXPECT_FALSE(root().machine().wantedState().isActive());
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Police, WithdrawCallsWhenNobodyIsLeftToCatch)
{
    Drive();
    KillAll({});
    EXPECT_TRUE(hunter().IsWaitingCall());
    EXPECT_TRUE(paid.empty());
    EXPECT_EQ(game.log().failures(), 0);
}
