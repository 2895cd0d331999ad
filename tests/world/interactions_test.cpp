/*
 * Plays short scenes with doors, save points, loans, beds, shops, homes, job boards and travel
 * offers, and checks what the player gets, pays and sees. The fixture places templates in the
 * world, moves the player or forces a menu open. The tests then run a fixed number of frames,
 * because many effects show only after some time. Settings and shared assets have to be changed
 * before the thing that reads them is used, and refusals told to the player gather in one list for
 * the test to compare.
 */
#include "core/adverts/consent_provider.h"
#include "core/configuration/config_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "flow/scene_objects.h"
#include "jobs/job_interactions.h"
#include "jobs/jobs_module.h"
#include "jobs/levels/mini_game_handler.h"
#include "navigation/navigator/navigation_helper.h"
#include "platform/interface/interface.h"
#include "platform/services/adverts.h"
#include "player/controls/ui_manager.h"
#include "player/health/health_manager.h"
#include "player/interaction/camera_ray_cast.h"
#include "shop/products/food.h"
#include "shop/products/products.h"
#include "shop/records.h"
#include "shop/rent/rent_service_data.h"
#include "shop/screen/unite_shop_provider.h"
#include "shop/shop_interactions.h"
#include "tests/flow/game_play.h"
#include "tests/tap.h"
#include "ui/interaction_menus/shop_interaction_menus.h"
#include "ui/widgets/shop_discount.h"
#include "world/interactions/interactive_door.h"
#include "world/interactions/interactive_menu.h"
#include "world/interactions/interactive_pickups.h"
#include "world/records.h"

using namespace game;

namespace
{

/// The player among the things of the city that answer him.
struct Interactions : GamePlay
{
    InventoryMachine& inventory = services.inventoryMachine();
    std::vector<std::string> refusals;
    // Declared after refusals, so it is built later and destroyed earlier than the vector that its
    // callback fills.
    Subscription refused = services.eventMachine().OnFailNotify().Subscribe(
        [this](const Phrase& text) { refusals.push_back(text.text()); });

    // The default spot is twenty metres from {0, 0, 0}, where tests send the player to be out of
    // reach. The name must be one that FindTemplate knows, since its result is dereferenced at
    // once.
    Object& Place(const char* name, Vector3 position = {0, 0.1f, 20})
    {
        return game.world().Instantiate(*game.assets().FindTemplate(name), position, Quaternion());
    }
    // Takes a spot on the ground and puts the player a metre above it. The four frames let the
    // things there notice that he has come or gone.
    void GoTo(Vector3 position)
    {
        root->playerHandler().Teleport(position + Vector3{0, 1, 0}, Quaternion());
        game.Frames(4, Frame);
    }
    ItemObject& item(const char* name) { return game.assets().Get<ItemObject>(name); }
    /// As if it had come from afar.
    Config& configuration() { return const_cast<Config&>(*ConfigProvider::config()); }
    UIManager& hud() { return *game.world().Find<UIManager>(); }
    /// What is lent, when its time is over.
    void LetGo()
    {
        EXPECT_TRUE(Tap(game, "CloseButton"));
        game.Frames(40, Frame);
    }
    /// As when the player looks at it.
    template <class Menu>
    Menu& LookAt(Object& object)
    {
        // The ray cast chooses a menu by what the camera really meets, so it is turned off before
        // one is set by hand.
        game.world().Find<CameraRayCast>()->Deactivate();
        hud().SetInteractionMenu(object.Find<IMenuInteractable>());
        game.Frames(2, Frame);
        return *game.world().Find<Menu>();
    }
};

} // namespace

TEST_F(Interactions, ADoorSwingsForWhoMayPass)
{
    Object& door = *Place("Hut").FindChild("Door");
    InteractiveDoor& swing = *door.Find<InteractiveDoor>();
    const Collider& leaf = *door.Find<Collider>();
    swing.Interact();
    game.Frames(6, Frame);
    // The leaf does not collide while it swings. After 6 frames it is under way, after 26 it has
    // arrived and is solid again.
    EXPECT_FALSE(leaf.enabled());
    game.Frames(20, Frame);
    EXPECT_TRUE(leaf.enabled());
    // The closed door is at 0 and swings 100 degrees backwards; -100 reads as 260 here.
    EXPECT_NEAR(door.localEulerAngles().y, 260, 0.01f);
    // Turned back half-way it ends exactly where it was.
    swing.Interact();
    game.Frames(6, Frame);
    // With the call before it, this makes three turns from the open state: closing, opening,
    // closing. The end positions must not depend on the angle at which a swing was broken off.
    swing.Interact();
    game.Frames(6, Frame);
    swing.Interact();
    game.Frames(30, Frame);
    EXPECT_FALSE(swing.IsOpened());
    EXPECT_NEAR(std::remainder(door.localEulerAngles().y, 360), 0, 0.01f);

    Object& home = game.world().Instantiate(*game.assets().FindTemplate("Places")->FindChild("BeachHouse"));
    InteractiveDoor& locked = *home.FindChild("Door")->Find<InteractiveDoor>();
    // The lock holds for both calls, but only Interact tells the player why. Once he owns the
    // home's item, the same call opens the door.
    locked.InteractSilently();
    EXPECT_TRUE(refusals.empty());
    locked.Interact();
    EXPECT_EQ(refusals, std::vector<std::string>{"You have to buy this home first"});
    EXPECT_FALSE(locked.IsOpened());
    inventory.AddItem(item("BeachHouse"), 1);
    locked.Interact();
    EXPECT_TRUE(locked.IsOpened());
}

TEST_F(Interactions, ASavePointSavesOnceForEachVisit)
{
    Object& point = Place("SavePoint");
    const Object& icon = *point.FindChild("Icon");
    int saves = 0;
    const Subscription saved = root->saveMachine().spawnStorage().OnSavedEvent.Subscribe([&] { ++saves; });
    const float height = icon.localPosition().y;
    GoTo({0, 0, 20});
    EXPECT_EQ(saves, 1);
    EXPECT_EQ(root->saveMachine().spawnStorage().GetData()->GetSpawnId(), 1);
    game.Frames(40, Frame);
    EXPECT_GT(icon.localPosition().y, height + 0.21f);
    // Four frames away are too few to count as a new visit, so the count stays at 1. After three
    // more seconds away, 180 frames, coming back saves again.
    GoTo({0, 0, 0});
    GoTo({0, 0, 20});
    EXPECT_EQ(saves, 1);
    GoTo({0, 0, 0});
    game.Frames(180, Frame);
    GoTo({0, 0, 20});
    EXPECT_EQ(saves, 2);
}

TEST_F(Interactions, AWeaponIsLentToWhoStaysUntilItsRingIsFull)
{
    // A free try, since this scene has no adverts.
    configuration().RentWeaponsPremiumActive = true;
    configuration().RentWeaponsPremiumTries = 1;
    game.assets().Get<RentServiceData>("RentServiceData").weaponDuration = 2;
    Object& place = Place("RentedShotgun");
    const Object& ring = *place.FindChild("Progress");
    const Image& share = *place.FindChild("Progress/Share")->Find<Image>();
    GoTo({0, 0, 20});
    // With the four frames of GoTo, 74 frames fill about half the ring, so some 150 fill it.
    // Stepping out empties it at once, and nothing is lent.
    game.Frames(70, Frame);
    EXPECT_TRUE(ring.active());
    EXPECT_NEAR(share.fillAmount(), 0.5f, 0.06f);
    GoTo({0, 0, 0});
    EXPECT_FALSE(ring.active());
    EXPECT_EQ(share.fillAmount(), 0);
    EXPECT_FALSE(inventory.HasAnyItem(item("Shotgun")));

    // Gone without a step out of it.
    GoTo({0, 0, 20});
    // A player who is switched off does not walk out of the place. The 170 frames would fill a
    // ring, so the wait must have ended without that step.
    player().SetActive(false);
    game.Frames(170, Frame);
    EXPECT_FALSE(ring.active());
    EXPECT_FALSE(inventory.HasAnyItem(item("Shotgun")));
    player().SetActive(true);
    GoTo({0, 0, 0});

    GoTo({0, 0, 20});
    game.Frames(150, Frame);
    EXPECT_TRUE(inventory.HasTemporaryItem(item("Shotgun")));
    EXPECT_TRUE(inventory.HasTemporaryItem(item("ShotgunShells")));
    EXPECT_FALSE(place.active());
    // The game waits until the player has seen what he got.
    while (Tap(game, "Continue"))
        game.Frames(60, Frame);
    const Object& counter = *root->object().FindChild("GamePlayScreen/Area/Bars/Rent");
    EXPECT_TRUE(counter.active());
    EXPECT_EQ(counter.FindChild("Title")->Find<Label>()->text(), "Things on loan: 1");
    EXPECT_LT(counter.FindChild("Bar")->Find<Slider>()->value(), 0.9f);
    // 130 frames run past the two seconds of the loan, yet the weapon stays until LetGo taps the
    // close button. Only then does the pickup stand there again.
    game.Frames(130, Frame);
    EXPECT_TRUE(inventory.HasTemporaryItem(item("Shotgun"))) << "the game waits for his decision";
    LetGo();
    EXPECT_FALSE(counter.active());
    EXPECT_FALSE(inventory.HasAnyItem(item("Shotgun")));
    EXPECT_TRUE(place.active());
}

TEST_F(Interactions, ACarIsLentUntilItsTimeIsOverOrItIsHis)
{
    configuration().RentVehiclesPremiumActive = true;
    configuration().RentVehiclesPremiumTries = 1;
    game.assets().Get<RentServiceData>("RentServiceData").vehicleDuration = 2;
    PlayerHandler& driver = root->playerHandler();
    Object& car = Place("RentedSportsCar", {0, 0.7f, 2.5f});
    const Object& icon = *car.FindChild("Promo");
    const Image& button = *hud().vehicleIcon;
    // Puts the player back within reach of the car and raises the enter event directly. The frames
    // before it let the car be noticed, those after it let him get in.
    const auto getIn = [&] {
        driver.PlayerTeleport({0, 1.2f, 0}, Quaternion());
        game.Frames(10, Frame);
        driver.GetPlayerInputManager()->onVehicleEnterInputDown.Raise();
        game.Frames(10, Frame);
    };
    EXPECT_TRUE(icon.active());
    const Sprite* const price = icon.Find<SpriteRenderer>()->sprite;
    getIn();
    EXPECT_EQ(button.sprite(), price);
    EXPECT_TRUE(driver.IsDriver());
    EXPECT_FALSE(icon.active());
    root->playerMachine().TryLeaveVehicle(VehicleExitReason::PlayerInput);
    game.Frames(10, Frame);
    EXPECT_TRUE(icon.active());
    getIn();
    EXPECT_TRUE(driver.IsDriver());
    // The stored number counts the tries used, and the configured one is the limit. Getting in
    // again while the loan runs leaves it at 1.
    EXPECT_EQ(root->saveMachine().rentStorage().GetData()->vehiclesPremiumTries, 1) << "it is lent already";
    EXPECT_NE(button.sprite(), price);
    game.Frames(130, Frame);
    LetGo();
    EXPECT_FALSE(driver.IsDriver());
    getIn();
    EXPECT_FALSE(driver.IsDriver()) << "no try is left";
    EXPECT_FALSE(game.screen().mainCamera()) << "but it can be bought in the shop";
    services.uniteShopProvider().Dispose();

    configuration().RentVehiclesPremiumTries = 2;
    getIn();
    // With the limit at 2, this ride began a second loan. The car becomes his own during it, so
    // 180 frames, longer than the two seconds, do not put him out, and the next ride uses no try.
    inventory.AddItem(item("SportsCarItem"), 1);
    game.Frames(180, Frame);
    EXPECT_TRUE(driver.IsDriver());
    root->playerMachine().TryLeaveVehicle(VehicleExitReason::PlayerInput);
    getIn();
    EXPECT_TRUE(driver.IsDriver());
    EXPECT_EQ(root->saveMachine().rentStorage().GetData()->vehiclesPremiumTries, 2);
}

TEST_F(Interactions, ABedRestsWhoIsHurtAgainAndAgain)
{
    GoTo({0, 0, 0});
    HealthManager& health = *root->playerHandler().GetHealthManager();
    // Right before his eyes.
    const float height = game.screen().mainCamera()->object().position().y;
    const Object& rest = *Place("Bed", {0, height - 0.26f, 2.5f}).FindChild("Rest");
    game.world().Find<CameraRayCast>()->Activate();
    // Returns whether the menu button was there to tap, so false means that the bed offers no rest
    // just now.
    const auto sleeps = [&] {
        game.Frames(4, Frame);
        const bool done = Tap(game, "MenuInteractButton");
        game.Frames(4, Frame);
        return done;
    };
    EXPECT_FALSE(sleeps()) << "he is well";
    health.SetHealth(40);
    EXPECT_TRUE(sleeps());
    EXPECT_EQ(health.health(), 100);
    health.SetHealth(40);
    EXPECT_FALSE(sleeps());
    // 200 steps of 0.3 seconds make a minute of game time, after which the bed can be used again.
    game.Frames(200, 0.3);
    EXPECT_TRUE(rest.active());
    EXPECT_TRUE(sleeps());
}

TEST_F(Interactions, AMissionItemLiesThereAgainWhenItIsLost)
{
    Object& camera = Place("CameraPickup");
    camera.Find<IInteractable>()->Interact();
    EXPECT_TRUE(inventory.HasPersistentItem(item("LostCamera")));
    EXPECT_FALSE(camera.active());
    // No frame runs between the loss and the check, so the pickup must come back within this call.
    inventory.RemoveItemAny(item("LostCamera"));
    EXPECT_TRUE(camera.active());
}

TEST_F(Interactions, MenusShowWhatIsOffered)
{
    Object& cart = Place("FoodCart");
    FoodShopInteractionMenu& food = LookAt<FoodShopInteractionMenu>(cart);
    EXPECT_EQ(food.products[0]->title->text(), "Ice cream");
    EXPECT_EQ(food.products[0]->description->text(), "+15 health");
    EXPECT_EQ(food.products[0]->price->text(), "$8");
    // ChangeMoneyAmount takes a difference, so this leaves exactly 8 dollars, the price of one ice
    // cream. One purchase then gives 50 + 15 = 65 health and leaves nothing for a second.
    inventory.ChangeMoneyAmount(8 - inventory.GetMoneyAmount());
    root->playerHandler().GetHealthManager()->SetHealth(50);
    // The cart leads into the shop, which lies over it until he leaves.
    food.products[0]->buyButton->onClick.Raise();
    game.Frames(30, Frame);
    // ASSERT_TRUE leaves only the lambda. After a missing button the test is marked as failed but
    // goes on.
    const auto press = [&](const char* button) {
        Element* const found = game.interface().FindTouchable(button);
        ASSERT_TRUE(found) << button;
        found->object().Find<Button>()->onClick.Raise();
    };
    press("BuyButton");
    EXPECT_EQ(root->playerHandler().GetHealth(), 65);
    EXPECT_EQ(inventory.GetMoneyAmount(), 0);
    press("TakeButton");
    press("BuyButton");
    EXPECT_EQ(root->playerHandler().GetHealth(), 65);
    EXPECT_FALSE(game.screen().mainCamera());
    press("CloseShop");
    game.Frames(60, Frame);
    EXPECT_TRUE(game.screen().mainCamera());
    // A shorter list leaves places free.
    FoodList& list = *cart.Find<FoodShopInteraction>()->list;
    // The copy puts the full list back after the check. With three products left, place 2 is the
    // last in use and place 3 must hide; the menu is cleared and set again to read the shorter
    // list.
    const std::vector<ProductItemData*> all = list.shopProducts;
    list.shopProducts.resize(3);
    hud().SetInteractionMenu({});
    EXPECT_FALSE(food.object().active());
    LookAt<FoodShopInteractionMenu>(cart);
    EXPECT_TRUE(food.products[2]->object().active());
    EXPECT_FALSE(food.products[3]->object().active());
    list.shopProducts = all;

    // From one menu straight to another: the old one goes a moment later, unless he looks back meanwhile.
    Object& board = Place("SaleBoard");
    // No frame runs before the cart is looked at again, so its menu has not yet been put away. The
    // next change to the board gets two frames, and in them it goes.
    hud().SetInteractionMenu(board.Find<IMenuInteractable>());
    LookAt<FoodShopInteractionMenu>(cart);
    EXPECT_TRUE(food.object().active());
    PropertyInteractionMenu& home = LookAt<PropertyInteractionMenu>(board);
    EXPECT_FALSE(food.object().active());
    EXPECT_EQ(home.price->text(), "$6k");
    EXPECT_FALSE(home.discountPriceItem->active());
    home.simpleBuyButton->onClick.Raise();
    EXPECT_EQ(refusals.back(), "Not enough money");
    inventory.ChangeMoneyAmount(8500 - inventory.GetMoneyAmount());
    EXPECT_TRUE(board.FindChild("Sale")->active());
    // Two clicks cost one price: 8500 - 6000 = 2500.
    home.simpleBuyButton->onClick.Raise();
    home.simpleBuyButton->onClick.Raise();
    EXPECT_FALSE(board.FindChild("Sale")->active());
    EXPECT_TRUE(board.FindChild("Owned")->active());
    EXPECT_EQ(inventory.GetMoneyAmount(), 2500);
    EXPECT_TRUE(home.purchasedItem->activeSelf());
    EXPECT_FALSE(home.simplePriceItem->activeSelf());
    EXPECT_TRUE(root->playerMachine().cutSceneState().isActive()) << "it shows itself to its new owner";
}

TEST_F(Interactions, AHomeStaysCheaperForWhoLeavesTheAdvertAndIsPaidOnce)
{
    services.consentProvider().RequireConsent();
    game.Frames(10, Frame);
    Object& board = Place("SaleBoard");
    PropertyInteractionMenu& home = LookAt<PropertyInteractionMenu>(board);
    const Label& sign = *board.FindDown<ShopDiscount>()->minPriceText;
    inventory.ChangeMoneyAmount(20000 - inventory.GetMoneyAmount());
    ASSERT_TRUE(home.discountPriceItem->active());
    const std::string cheaper = sign.text();
    // The lower price goes away as soon as the advert is asked for, both in the menu and on the
    // sign, and returns when the advert is closed early.
    home.discountBuyButton->onClick.Raise();
    EXPECT_FALSE(home.discountPriceItem->active());
    EXPECT_NE(sign.text(), cheaper);
    game.Frames(10, Frame);
    game.adverts().Close();
    game.Frames(10, Frame);
    EXPECT_TRUE(home.discountPriceItem->active());
    EXPECT_EQ(sign.text(), cheaper);

    // Both of its buttons, let go in the same moment.
    game.Frames(60, Frame);
    // The discount waits for its advert while the other button buys at the full price. When the
    // advert finishes, the home is his already and nothing more is taken: 20000 - 6000 = 14000.
    home.discountBuyButton->onClick.Raise();
    home.simpleBuyButton->onClick.Raise();
    game.Frames(10, Frame);
    game.adverts().Finish();
    game.Frames(10, Frame);
    EXPECT_EQ(inventory.GetMoneyAmount(), 14000);
}

TEST_F(Interactions, AStallOffersToWhoLooksStraightAhead)
{
    for (const char* const name : {"AmmoStall", "StarStall"})
    {
        Object& stall = Place(name);
        // He stands two metres before the stall and no menu is set by hand, so the game must find
        // the stall by his look alone.
        GoTo({0, 0.1f, 18});
        game.Frames(60, Frame);
        EXPECT_TRUE(game.interface().FindTouchable("Simple")) << name;
        stall.Destroy();
        game.Frames(60, Frame);
        EXPECT_FALSE(game.interface().FindTouchable("Simple"));
    }
}

TEST_F(Interactions, ACounterGivesTheWeaponWithTheFirstRounds)
{
    Object& stall = Place("StarStall");
    ShopInteractionMenu& menu = LookAt<ShopInteractionMenu>(stall);
    inventory.ChangeMoneyAmount(200 - inventory.GetMoneyAmount());
    const ItemObject& star = *game.assets().Get<PurchasableObject>("ThrowingStarOffer").item;
    const ItemObject& supply = *game.assets().Get<PurchasableObject>("ThrowingStarSupplyOffer").item;
    menu.simpleBuyButton->onClick.Raise();
    EXPECT_TRUE(inventory.HasPersistentItem(star));
    const int first = inventory.GetItemAmount(supply);
    // The button that sold the weapon now sells its supply, ten at a time. The first two purchases
    // take 160 of the 200, and the 40 left do not pay for a third.
    menu.simpleBuyButton->onClick.Raise();
    EXPECT_EQ(inventory.GetItemAmount(supply), first + 10);
    menu.simpleBuyButton->onClick.Raise();
    EXPECT_EQ(inventory.GetMoneyAmount(), 40);
    EXPECT_EQ(refusals.back(), "Not enough money");
}

TEST_F(Interactions, TheJobBoardShowsTheWay)
{
    Object& board = Place("JobBoard");
    Object& taxi = game.world().Create("Taxi");
    taxi.Add<MiniGameInteraction>().ManualInit(MiniGameType::Taxi);
    taxi.Add<InteractiveMenu>().ManualInit("mini_taxi", MenuType::MiniGameInteraction);
    EXPECT_EQ(taxi.Find<IMenuInteractable>()->GetEventId(), "mini_taxi");
    EXPECT_EQ(taxi.Find<IMiniGameInteraction>()->GetTitle(), "Taxi: level 1");

    const auto targets = [&](MiniGameType type) {
        return NavigationHelper::GetForMiniGameType(game, "rule", type)->GetTransforms();
    };
    using Objects = std::vector<Handle<Object>>;
    // A place where the job can be started comes before the board's entry for it. Any leads to the
    // board itself, and a job with neither a place nor an entry has no target.
    EXPECT_EQ(targets(MiniGameType::Taxi), Objects{taxi});
    EXPECT_EQ(targets(MiniGameType::Kitchen), Objects{board.FindChild("Kitchen")});
    EXPECT_EQ(targets(MiniGameType::Any), Objects{board});
    EXPECT_EQ(targets(MiniGameType::Collector), Objects{});
    // A place that is switched off does not count, so the board's entry takes over. The same
    // happens below when the taxi from the template is wrecked.
    taxi.SetActive(false);
    EXPECT_EQ(targets(MiniGameType::Taxi), Objects{board.FindChild("Taxi")});
    Object& wreck = Place("Taxi");
    EXPECT_EQ(targets(MiniGameType::Taxi), Objects{wreck});
    wreck.Find<IDamage>()->DoDamage(100000, nullptr, false);
    EXPECT_EQ(targets(MiniGameType::Taxi), Objects{board.FindChild("Taxi")});

    Object& car = Place("RentedSportsCar");
    EXPECT_EQ(NavigationHelper::GetForVehicle(game, "drive")->GetTransforms(), Objects{car});
    car.SetPosition({0, -4, 20});
    EXPECT_EQ(NavigationHelper::GetForVehicle(game, "drive")->GetTransforms(), Objects{});

    Object& gun = Place("RentedShotgun");
    const auto pickups = NavigationHelper::GetForAnyPickup(game, "first");
    EXPECT_EQ(pickups->GetTransforms(), Objects{gun});
    gun.Destroy();
    // A second request gets the same helper back, still under its first id. Its targets are looked
    // up anew, so the destroyed gun is no longer among them.
    EXPECT_EQ(NavigationHelper::GetForAnyPickup(game, "second"), pickups);
    EXPECT_EQ(pickups->Id, "first");
    EXPECT_TRUE(pickups->GetTransforms().empty());
}

TEST_F(Interactions, JobsHaveLevels)
{
    // The levels are set on a copy, which then replaces the old config, so the object that was in
    // use stays unchanged.
    auto jobs = std::make_shared<MiniGameRemoteConfig>(*configuration().MiniGameConfig);
    jobs->taxi.levels = {{100, 1}, {200, 1.125f}, {300, 1.5f}, {400, 2}};
    configuration().MiniGameConfig = jobs;
    MasteringHandler& mastering = root->jobs().masteringHandler();
    int told = 0;
    const Subscription listening =
        mastering.OnLevelUpdated(LevelType::Taxi).Subscribe([&](const LevelModel&) { ++told; });
    mastering.IncrementXp(LevelType::Taxi, 50);
    // 50 + 300 = 350 points: 100 complete level 1 and 200 complete level 2, which leaves 50 of the
    // 300 that level 3 asks.
    mastering.IncrementXp(LevelType::Taxi, 300);
    const LevelModel level = mastering.GetLevel(LevelType::Taxi);
    EXPECT_EQ(level.Level, 3);
    EXPECT_EQ(level.Xp, 50);
    EXPECT_EQ(level.RequiredXp, 300);
    EXPECT_EQ(root->jobs().miniGameHandler().GetCurrentLevelSumXp(MiniGameType::Taxi), 350);
    // Four levels have three steps between them. Two are done and a sixth of the third, so the
    // progress is about 0.72.
    EXPECT_NEAR(MiniGameHandler::GetCurrentLevelProgress(MiniGameType::Taxi, 350), (2 + 50 / 300.0f) / 3, 1e-5f);
    // 50 + 400 is 150 more than level 3 asks. At the last level the surplus is dropped, so Xp is
    // 0.
    mastering.IncrementXp(LevelType::Taxi, 400);
    EXPECT_EQ(mastering.GetLevel(LevelType::Taxi).Level, 4);
    EXPECT_EQ(mastering.GetLevel(LevelType::Taxi).Xp, 0);
    // One notice for each call, even for the one that climbed two levels and the one that climbed
    // none.
    EXPECT_EQ(told, 3);
}

TEST_F(Interactions, TravelIsOfferedAgainWhenThePlayerHasArrived)
{
    Object& widget = game.world().Create("Travel");
    FastTravelInteraction& travel = widget.Add<FastTravelInteraction>();
    widget.SetActive(false);
    // Nothing is shown without a destination, even when asked for.
    travel.SetVisible(true);
    EXPECT_FALSE(travel.IsVisible());
    const Vector3 place{5, 1, 5};
    travel.SetFastTravelDestination(place, Quaternion(), "friend");
    travel.SetVisible(true);
    EXPECT_TRUE(travel.IsVisible());
    travel.Interact();
    // Once the trip has been taken, naming the place again does not bring the offer back. It needs
    // the player's arrival, which PlayerTeleport brings about here.
    travel.SetFastTravelDestination(place, Quaternion(), "friend");
    travel.SetVisible(true);
    EXPECT_FALSE(travel.IsVisible());
    root->playerHandler().PlayerTeleport(place, Quaternion());
    travel.SetVisible(true);
    EXPECT_TRUE(travel.IsVisible());
}
