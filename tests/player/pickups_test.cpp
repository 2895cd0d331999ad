#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "player/controls/ui_manager.h"
#include "player/interaction/camera_ray_cast.h"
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
    std::string told;
    services.eventMachine().OnQuickMessageWithIcon.AddFor(
        root->life(),
        [&](const Phrase& text, const Sprite* icon) { told += icon == rounds.itemIcon ? text.text() : "?"; });
    for (const auto& [amount, isLeft] : {std::pair(30, true), {15, false}})
    {
        box.Interact();
        EXPECT_EQ(picked.back(), std::pair(&rounds, amount));
        EXPECT_EQ(box.object().active(), isLeft);
    }
    EXPECT_EQ(inventory.GetSlot(rounds)->amount(), 45);
    EXPECT_EQ(told, "+30 Light rounds+15 Light rounds");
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

TEST_F(Pickups, LooseThingsAreCarriedAndHurled)
{
    PlayerHandler& player = root->playerHandler();
    InputManager& input = *player.GetPlayerInputManager();
    const Object& eyes = view().cameraRayCast->object();
    Object& crate = game.world().Instantiate(*game.assets().FindTemplate("LooseCrate"));
    const Body& body = *crate.Find<Body>();
    const auto take = [&] {
        crate.SetPosition(eyes.position() + eyes.forward() * 1.5f);
        game.Frame(Frame);
        input.InteractInputDown();
        game.Frames(90, Frame);
        EXPECT_LT(Distance(crate.position(), eyes.position() + eyes.forward() * 1.6f), 0.3f);
    };
    take();
    player.PlayerTeleport(player.GetPosition(), FromEuler({0, 180, 0}));
    game.Frames(120, Frame);
    EXPECT_LT(Distance(crate.position(), eyes.position() + eyes.forward() * 1.6f), 0.3f);
    EXPECT_EQ(player.GetHealth(), 100) << "it has swung into him";

    input.onThrowInputDown.Raise();
    game.Frames(3, Frame);
    EXPECT_NEAR(Dot(body.velocity(), eyes.forward()), 10, 0.5f);
    EXPECT_EQ(body.drag(), 0);

    take();
    view().object().SetActive(false);
    EXPECT_EQ(body.drag(), 0) << "as he gets into a car";
    EXPECT_TRUE(player.IsOwner(crate));
    game.Frames(330, Frame);
    EXPECT_FALSE(player.IsOwner(crate));
}

TEST_F(Pickups, LowCarsAreEnteredByALookOverThemNotPastTheirCorners)
{
    game.world().Instantiate(*game.assets().FindTemplate("SportsCar"), {0, 0.6f, 5}, {});
    const Object& offer = *view().itemManager->uiReference->vehicleUIs.front();
    const struct
    {
        float along, yaw;
        bool isOffered;
    } looks[] = {{5, 90, true}, {3.3f, 90, true}, {3.3f, 137, false}};
    for (const auto& [along, yaw, isOffered] : looks)
    {
        root->playerHandler().PlayerTeleport({-1.3f, 1, along}, FromEuler({0, yaw, 0}));
        game.Frames(30, Frame);
        EXPECT_EQ(offer.active(), isOffered) << along << " " << yaw;
    }
}
