/*
 * Runs the clothes shop that the skin customization event opens: trying on, buying, leaving, walls
 * around the camera and the death of the player. The fixture fires the event, presses points of
 * the interface and lets frames pass, since screens and the player's states follow later. Tests
 * compare the room with what stays outside it: money, unlocked skins and the clothes he wears. The
 * last test uses the plain scene to save and load what he owns.
 */
#include "core/saving/save_machine.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "platform/interface/interface.h"
#include "platform/scene/layers.h"
#include "player/figures/player_skin.h"
#include "player/health/health_manager.h"
#include "shop/player_provider.h"
#include "shop/skins/skin_provider.h"
#include "tests/flow/game_play.h"

using namespace game;

namespace
{

/// The player before a rack of clothes.
struct DressingRoom : GamePlay
{
    InventoryMachine& inventory = services.inventoryMachine();

    ~DressingRoom() override { EXPECT_EQ(game.log().failures(), 0); }

    // Rounded, because 0.1 seconds divided by a frame may come out just below 6 and would lose
    // one.
    void Run(float seconds) { game.Frames(RoundToInt(seconds / float(Frame)), Frame); }
    void Open()
    {
        services.eventMachine().FireSkinCustomizationStart({{{0, 0, 3}, {}}});
        Run(0.1f);
    }
    // Presses the middle of the control through the interface, so the control must be shown and
    // within reach there.
    void Click(const Object& control)
    {
        const Vector2 place = control.Find<Element>()->placement().center();
        game.interface().PointerDown(1, place);
        game.interface().PointerUp(1);
        Run(0.1f);
    }
    // Looked up at each call, because the screen is there just while the room is open; it must not
    // be called outside that time.
    const Object& rack() { return *game.world().FindObject("SkinCustomizer/Screen/Area"); }
    /// On the list of the open tab.
    const Object& Offer(int number)
    {
        return rack().FindChild("Shop/SoftShopCategories/List/SoftShopList/Items")->child(number);
    }
    bool Wears(const char* id)
    {
        const auto ids =
            services.skinProvider().SerializeConfiguration(*root->playerHandler().GetPlayerSkin().configuration());
        return std::ranges::find(ids, id) != ids.end();
    }
};

} // namespace

TEST_F(DressingRoom, SellsWhatIsTriedOnAndDressesWhoLeaves)
{
    // The amount is a change and not a total, so this leaves exactly 100. The shirt costs 150:
    // later 200 becomes 50.
    inventory.ChangeMoneyAmount(100 - inventory.GetMoneyAmount());
    Open();
    ASSERT_TRUE(root->playerMachine().cutSceneState().isActive());
    const Object& buy = *rack().FindChild("BuyButton");
    EXPECT_FALSE(buy.active());
    Click(Offer(1));
    ASSERT_TRUE(buy.active());
    const Object& lowBalance = *buy.FindChild("LowBalance");
    EXPECT_TRUE(lowBalance.active());
    int notices = 0;
    const Subscription told = services.eventMachine().OnFailNotify().Subscribe([&](const Phrase&) { ++notices; });
    Click(buy);
    EXPECT_FALSE(services.skinProvider().IsUnlocked("shirt_teal")) << "he has too little";
    EXPECT_EQ(notices, 0) << "he reads it here, and not again outside";

    inventory.ChangeMoneyAmount(100);
    Click(Offer(1));
    EXPECT_FALSE(lowBalance.active());
    Click(buy);
    EXPECT_TRUE(services.skinProvider().IsUnlocked("shirt_teal"));
    EXPECT_EQ(inventory.GetMoneyAmount(), 50);
    EXPECT_FALSE(buy.active());
    // Only tried on.
    Click(Offer(2));
    Click(*rack().FindChild("CloseButton"));
    Run(0.5f);
    EXPECT_TRUE(root->playerMachine().explorationState().isActive());
    EXPECT_FALSE(root->playerHandler().IsCutSceneActive());
    EXPECT_FALSE(game.world().FindObject("SkinCustomizer"));
    // He leaves with what he bought, though the second offer was tried on after it.
    EXPECT_TRUE(Wears("shirt_teal"));
    EXPECT_TRUE(services.playerProvider().IsEquipped("shirt_teal"));
}

TEST_F(DressingRoom, ShowsHimWholeBeforeWalls)
{
    const Vector3 chest{0, 1.2f, 3};
    // Right ahead, and in a corner.
    for (const Vector3 place : {Vector3{0, 1.5f, 3.85f}, Vector3{0.85f, 1.5f, 3}})
    {
        // The first wall stays for the second round, and the two together make the corner. Each
        // has its face 0.35 from him, as 3.85 - 0.5 - 3.
        Object& wall = game.world().Create("Wall");
        wall.SetLayer(game.layers().Number("SecondaryBuildings"));
        wall.SetPosition(place);
        wall.Add<BoxCollider>().size = place.x == 0 ? Vector3{9, 3, 1} : Vector3{1, 3, 9};
        game.Frame(Frame);
        Open();
        const Vector3 eye = root->mainCamera->object().position();
        EXPECT_GT(Distance(eye, chest), 2);
        EXPECT_FALSE(game.physics().Ray(chest, Normalized(eye - chest), Distance(eye, chest))) << "the wall hides him";
        Click(*rack().FindChild("CloseButton"));
        Run(0.5f);
    }
}

TEST_F(DressingRoom, ClosesWhenThePlayerDies)
{
    Open();
    // A second start while it is open must not leave a second room behind.
    Open();
    root->playerHandler().GetHealthManager()->Damage(1000, {});
    Run(0.1f);
    EXPECT_FALSE(game.world().FindObject("SkinCustomizer"));
    EXPECT_TRUE(root->playerMachine().hospitalState().isActive());
    EXPECT_TRUE(root->playerHandler().IsCutSceneActive());
    Open();
    EXPECT_FALSE(game.world().FindObject("SkinCustomizer"));
}

TEST_F(GamePlay, WhatThePlayerOwnsComesBack)
{
    InventoryMachine& inventory = services.inventoryMachine();
    const char* const things[] = {"BeachHouse", "HomeRoom", "LostCamera", "HomeGiftMarker", "Bat", "MotorbikeItem"};
    for (const char* const name : things)
        inventory.AddItem(game.assets().Get<ItemObject>(name), 1);
    // UpdateAfterLoad belongs after Load. The fixture was given no folder, so this save stays in
    // memory.
    root->Save();
    root->Load();
    root->UpdateAfterLoad();
    for (const char* const name : things)
        EXPECT_TRUE(inventory.HasPersistentItem(game.assets().Get<ItemObject>(name))) << name;
}
