/*
 * Checks the inventory window on the hud from the assets. The first test feeds an InventoryMachine
 * and reads the slots under the display's content: which items get one, in what order and with
 * what amount, then opening, picking, scrolling and long amounts. The second runs in a whole game
 * and checks that death and arrest close the window and let the camera turn again.
 */
#include "flow/inventory/inventory_display.h"

#include "flow/inventory/inventory_machine.h"
#include "flow/records.h"
#include "platform/game.h"
#include "platform/interface/scroll_view.h"
#include "platform/interface/widgets.h"
#include "player/controls/input_manager.h"
#include "player/view/camera_look.h"
#include "tests/flow/game_play.h"

using namespace game;

TEST(InventoryDisplay, ListsWhatThePlayerOwns)
{
    Game game({.assets = ASSETS_FOLDER});
    Storage<InventoryData> storage(game, "inventory.storage");
    InventorySettings& settings = game.assets().Get<InventorySettings>("InventorySettings");
    InventoryMachine machine(storage, settings);
    InputManager& input = game.world().Create("Input").Add<InputManager>();
    CameraLook& look = game.world().Create("Look").Add<CameraLook>();
    Object& hud = game.world().Instantiate(*game.assets().FindTemplate("GamePlay")->FindChild("Hud"));
    InventoryDisplay& display = *hud.FindChild("Inventory")->Find<InventoryDisplay>();
    display.Init(input, look, machine);
    display.SetEnabled(true);
    const Object& slots = *display.content;

    // Neither his face nor the mark of a reward.
    for (const char* const hidden : {"FaceBrownItem", "HairLongItem", "BareFaceItem", "WinterFree0Marker"})
        machine.AddItem(game.assets().Get<ItemObject>(hidden), 1);
    machine.ChangeMoneyAmount(30);
    machine.AddItem(*settings.defaultItems[0], 1);
    // Six items were added, but the four hidden ones get no slot, which leaves the weapon and the
    // money.
    ASSERT_EQ(slots.childCount(), 2);
    // The weapon stands before the money that came first.
    EXPECT_EQ(slots.child(0).child(1).Find<Label>()->text(), "");
    // An amount of 1 is left blank, a larger one is written with an x, and a change rewrites the
    // label of the same slot.
    EXPECT_EQ(slots.child(1).child(1).Find<Label>()->text(), "x30");
    machine.ChangeMoneyAmount(-5);
    EXPECT_EQ(slots.child(1).child(1).Find<Label>()->text(), "x25");

    input.ToggleInventoryUI();
    EXPECT_TRUE(display.displayRoot->activeSelf());
    EXPECT_FALSE(look.canRotateCamera);
    ItemObject* shown = nullptr;
    const Subscription shows = settings.inventory->OnShow.Subscribe([&](ItemObject* item) { shown = item; });
    // A click raises OnShow with the item of that slot and closes the window as well.
    slots.child(0).Find<Button>()->onClick.Raise();
    EXPECT_EQ(shown, settings.defaultItems[0]);
    EXPECT_FALSE(display.displayRoot->activeSelf());
    Element& list = *slots.Find<Element>();
    // Puts the list where scrolling would leave it; opening the window must bring it back to the
    // start.
    list.SetAnchoredPosition({-300, 0});
    input.ToggleInventoryUI();
    EXPECT_EQ(list.anchoredPosition(), Vector2::Zero) << "1 is always the same weapon";
    machine.RemoveItemAny(*settings.defaultItems[0]);
    EXPECT_EQ(slots.childCount(), 1);

    // However far he turns the wheel, no amount is cut: 5000 would read 500.
    for (const char* const item : {"Pistol", "Bat", "Shotgun", "Grenade", "LightRounds", "HeavyRounds", "Gold", "Money"})
        machine.AddItem(game.assets().Get<ItemObject>(item), 5000);
    ScrollView& view = *slots.parent()->Find<ScrollView>();
    const Rect seen = view.viewport().placement().ScreenBox();
    for (int notch = 0; notch < 4; ++notch)
    {
        for (int i = 0; i < slots.childCount(); ++i)
        {
            const Placement amount = slots.child(i).child(1).Find<Label>()->placement();
            // Takes the label as 100 units wide and scales half of that to the screen. Both ends
            // must lie inside the view or both outside, so no amount is seen in part.
            const float half = 50 * amount.xAxis.x;
            EXPECT_EQ(seen.Contains(amount.center() - Vector2{half, 0}), seen.Contains(amount.center() + Vector2{half, 0}))
                << i << " after " << notch;
        }
        view.OnWheel({}, {1, 0});
        // 60 frames of 0.02 s give the list 1.2 s to move before the next look.
        game.Frames(60, 0.02);
    }
}

TEST_F(GamePlay, DeathAndArrestPutHisThingsAway)
{
    PlayerMachine& machine = root->playerMachine();
    const InventoryDisplay& display = *game.world().Find<InventoryDisplay>();
    const CameraLook& look = *game.world().Find<CameraLook>();
    // Each fall also recovers, so the next round starts with a player who can open the window
    // again.
    const std::function<void()> falls[] = {[&] { machine.Kill(), machine.Heal(); },
                                           [&] { machine.Arrest(), machine.Release(); },
                                           [&] { machine.Drive(), machine.Kill(), machine.Heal(); }};
    for (const std::function<void()>& fall : falls)
    {
        // This call toggles: it opens the window because the round before left it closed.
        root->playerHandler().GetPlayerInputManager()->ToggleInventoryUI();
        ASSERT_TRUE(display.displayRoot->activeSelf());
        fall();
        EXPECT_FALSE(display.displayRoot->activeSelf());
        EXPECT_TRUE(look.canRotateCamera);
    }
}
