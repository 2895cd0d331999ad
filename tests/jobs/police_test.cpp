/*
 * Drives a police car until a hunter call comes, then takes it or lets it lapse. DriveUntilCalled
 * leaves the state waiting for an answer. Accepting turns the call into an order with one target
 * for each current criminal, and KillAll completes it, or withdraws the call if nobody has
 * accepted.
 */
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "tests/jobs/job_in_city.h"
#include "world/units/human_bot_unit.h"

using namespace game;

namespace
{

struct Police : JobInCity
{
    HunterState& hunter() { return machine().hunterState(); }
    const std::vector<Handle<Prisoner>>& criminals() { return root().jobs().prisonersHandler().currentGroup(); }
    /// Until the first call.
    Object& DriveUntilCalled()
    {
        Object& car = Drive("PoliceCar");
        EXPECT_TRUE(hunter().isActive());
        FramesUntil(1000, [&] { return hunter().IsWaitingAcceptance(); });
        EXPECT_TRUE(hunter().IsWaitingAcceptance());
        game.Frames(5, 0.02);
        return car;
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
    Object& car = DriveUntilCalled();
    const Object& title = *root().jobs().object().FindChild("HunterScreen/Area/IncomeCall/Title");
    EXPECT_EQ(title.Find<Label>()->text(), hunter().order()->Title);
    machine().HunterAcceptDecision();
    ASSERT_TRUE(hunter().IsOrder());
    ASSERT_EQ(criminals().size(), hunter().order()->Targets.size());
    bool isInZone = false;
    // The subscription has to stay in scope: the flag is checked once before the car is moved to
    // the order's place and once after.
    const Subscription entered = hunter().OnEnterSearchingZoneEvent.Subscribe([&] { isInZone = true; });
    game.Frames(30, 0.02);
    EXPECT_FALSE(isInZone);
    EXPECT_GT(hunter().remainingDistance(), 0);
    Put(car, *hunter().order()->Order);
    game.Frames(30, 0.02);
    EXPECT_TRUE(isInZone);

    // The player is named as the killer, yet he is not wanted afterwards: these kills belong to
    // the job.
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
    DriveUntilCalled();
    // No killer is given and no order was accepted, so the state goes back to waiting for a call
    // and nothing is paid.
    KillAll({});
    EXPECT_TRUE(hunter().IsWaitingCall());
    EXPECT_TRUE(paid.empty());
    EXPECT_EQ(game.log().failures(), 0);
}
