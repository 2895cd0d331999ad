/*
 * Compares the kitchen panel with the state of the machine: when it is seen, what its ingredient
 * rows show, and how it gives way to the rewards. The machine is driven directly, without anyone
 * handling food in the room.
 */
#include "jobs/kitchen/kitchen_screen.h"

#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/kitchen/kitchen_settings.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "tests/flow/game_play.h"

using namespace game;

namespace
{

struct KitchenPanel : GamePlay
{
    // Both references are taken from root, which the base class must have set up before these
    // members are initialised.
    MiniGameMachine& machine = root->jobs().miniGameMachine();
    Object& panel = root->jobs().kitchenScreen->object();

    bool IsSeen() const { return panel.Find<Canvas>()->activeAndEnabled(); }
    /// One letter for each row: next, done, later.
    std::string Rows() const
    {
        std::string rows;
        // Next is looked at before Done, so a row with both marks on would read as next.
        for (const auto& item : panel.FindAllDown<KitchenIngredientItem>())
            rows += item->object().FindChild("Next")->active()   ? 'n'
                    : item->object().FindChild("Done")->active() ? 'd'
                                                                 : '.';
        return rows;
    }
    void Order()
    {
        const KitchenSettings& settings = game.assets().Get<KitchenSettings>("KitchenSettings");
        const auto order = std::make_shared<KitchenOrder>("kitchen_order", 120);
        order->Difficulty = &settings.orderDifficulties[0];
        // Difficulty and recipe point into the loaded settings; they are not copies.
        order->Recipe = &settings.orderDifficulties[0].recipes[0];
        order->Time = 60;
        machine.KitchenEnterOrder(order);
    }
};

} // namespace

TEST_F(KitchenPanel, FollowsTheOrderAndHandsItToThePayout)
{
    EXPECT_FALSE(IsSeen());
    // The second round shows that a new order starts with fresh rows, although the first was left
    // at "dnd".
    for (const char* const job : {"first", "second"})
    {
        machine.KitchenPlay();
        EXPECT_TRUE(IsSeen()) << job;
        Order();
        EXPECT_EQ(Rows(), "n..");
        machine.KitchenCompleteConstructionIngredient(0);
        EXPECT_EQ(Rows(), "dn.");
        // Completing the last row out of turn leaves the middle one as next.
        machine.KitchenCompleteConstructionIngredient(2);
        EXPECT_EQ(Rows(), "dnd");
        machine.KitchenQuit();
        EXPECT_FALSE(IsSeen()) << job;
    }
    machine.KitchenPlay();
    Order();
    // The phases are passed in their order, since an order still under construction cannot be
    // completed.
    machine.KitchenCooking();
    machine.KitchenPacking();
    machine.KitchenDelivery();
    machine.KitchenCompleteOrder(nullptr);
    EXPECT_TRUE(root->jobs().miniGameHandler().IsRewardsScreenOpened()) << "nobody else tells of the order";
    game.Frames(90, Frame);
    EXPECT_FALSE(IsSeen()) << "below the rewards";
}
