#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "player/interaction/pickups.h"
#include "player/weapons/item_manager.h"
#include "tests/flow/game_play.h"

using namespace game;

namespace
{

struct Pickups : GamePlay
{
    InventoryObject& inventory = game.assets().Get<InventoryObject>("Inventory");
    std::vector<std::pair<ItemObject*, int>> picked;

    Pickups()
    {
        services.eventMachine().OnItemPicked.AddFor(
            root->life(), [this](ItemObject* item, int amount) { picked.emplace_back(item, amount); });
    }
    ~Pickups() override { EXPECT_EQ(game.log().failures(), 0); }
    PickupItem& Place(const char* name)
    {
        return *game.world().Instantiate(*game.assets().FindTemplate(name)).Find<PickupItem>();
    }
};

} // namespace

TEST_F(Pickups, GiveAsMuchAsTheyHold)
{
    ItemObject& rounds = game.assets().Get<ItemObject>("LightRounds");
    PickupItem& box = Place("LightRoundsPickup");
    box.SetTotalAmount(45);
    for (const auto& [amount, isLeft] : {std::pair(30, true), {15, false}})
    {
        box.Interact();
        EXPECT_EQ(picked.back(), std::pair(&rounds, amount));
        EXPECT_EQ(box.object().active(), isLeft);
    }
    EXPECT_EQ(inventory.GetSlot(rounds)->amount(), 45);
}

TEST_F(Pickups, PutANewWeaponIntoTheHands)
{
    const ItemObject& bat = game.assets().Get<ItemObject>("Bat");
    Place("BatPickup").Interact();
    game.Frames(30, Frame);
    EXPECT_EQ(view().itemManager->GetWeapon(), &bat);
    PickupItem& second = Place("BatPickup");
    second.Interact();
    EXPECT_TRUE(second.object().active()) << "he has one";
    EXPECT_EQ(picked.size(), 1u);
}

TEST_F(Pickups, DoorsAndDrawersOpenAndClose)
{
    for (const auto& [name, opened] : {std::pair("ToolShed", Vector3{-0.26f, 0, 0.97f}), {"Cabinet", Vector3{1, 0, 0}}})
    {
        SCOPED_TRACE(name);
        Openable& openable = *game.world().Instantiate(*game.assets().FindTemplate(name)).FindDown<Openable>();
        const Vector3 place = openable.object().position();
        for (const bool isOpen : {true, false, true})
        {
            openable.Interact();
            game.Frames(60, Frame);
            EXPECT_LT(Distance(openable.object().right(), isOpen ? opened : Vector3::Right), 0.02f);
            EXPECT_NEAR(Distance(openable.object().position(), place), isOpen && opened.x == 1 ? 0.36f : 0, 0.001f);
        }
    }
}
