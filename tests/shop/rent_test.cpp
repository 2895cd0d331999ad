/*
 * Follows rented weapons and vehicles from the offer to their end. One fixture starts with a lent
 * shotgun and records the provider's events, for what happens when its time is over: letting go,
 * extending by advert, buying, and the rounds left behind. The other makes the player wanted and
 * checks when rent offers show, what hides them, and how vehicle rents end. Both drive the game
 * frame by frame and press buttons by name, so enough frames must pass between a tap and its
 * check.
 */
#include "core/adverts/consent_provider.h"
#include "core/saving/save_machine.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "flow/records.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "platform/services/adverts.h"
#include "platform/ways/navmesh.h"
#include "player/weapons/item_manager.h"
#include "player/weapons/weapon_stats.h"
#include "shop/rent/rent_provider.h"
#include "shop/rent/rent_service_data.h"
#include "shop/shop_module.h"
#include "tests/flow/game_play.h"
#include "tests/tap.h"
#include "world/units/spawn_manager.h"

using namespace game;

namespace
{

/// A shotgun is lent for two seconds.
struct Rents : GamePlay
{
    InventoryMachine& inventory = services.inventoryMachine();
    RentProvider& rents = root->shop().rentProvider();
    WeaponObject& shotgun = game.assets().Get<WeaponObject>("Shotgun");
    std::string trace;
    Subscriptions listeners;

    Rents()
    {
        // Shortened before the weapon is lent, and the listeners are in place by then too, so that
        // the trace begins with the count going to 1.
        game.assets().Get<RentServiceData>("RentServiceData").weaponDuration = 2;
        listeners.Add(rents.OnOfferItemEvent.Subscribe([this](const RentPtr& rent, ProductItemData* product) {
            trace += Format("over:{0},{1} ", rent->GetName(), product ? product->assetName() : "");
        }));
        listeners.Add(rents.OnCountChangedEvent.Subscribe([this](int count) { trace += Format("{0} ", count); }));
        // The event passes a null rent when there is no longer one about to run out.
        listeners.Add(rents.OnAlertItemChangedEvent.Subscribe(
            [this](const RentPtr& rent) { trace += rent ? "alert " : "calm "; }));
        rents.RentWeapon(shotgun, 12, false);
        game.Frames(30, Frame);
        // The game waits until the player has seen what he got.
        while (Tap(game, "Continue"))
            game.Frames(30, Frame);
    }
    /// Until its time is over, and the player is asked what to do.
    void WaitForOffer()
    {
        // Bounded, so that a question that doesn't come ends in a failed check instead of an
        // endless loop.
        for (int i = 0; i < 300 && !IsAsked(); ++i)
            game.Frame(Frame);
        // ASSERT leaves this helper alone, not the test that called it.
        ASSERT_TRUE(IsAsked());
    }
    bool IsAsked() { return game.interface().FindTouchable("CloseButton") != nullptr; }
    // Tells a stopped game by its clock standing still. The check itself runs 20 frames, so time
    // passes here if the game isn't stopped. Comparing floats exactly is right, since a stopped
    // clock adds nothing.
    bool IsWaiting()
    {
        const float now = game.clock().time();
        game.Frames(20, Frame);
        return game.clock().time() == now;
    }
    // Counts the rounds in the inventory; those loaded in the weapon are in
    // WeaponStats::ammunitionCount.
    int Rounds() { return inventory.GetItemAmount(*shotgun.ammunitionType); }
};

TEST_F(Rents, EndOneLookAfterHeLetsThemGo)
{
    WaitForOffer();
    EXPECT_TRUE(IsWaiting());
    // The weapon stays with him while the question is open and goes after he closes it.
    EXPECT_TRUE(inventory.HasTemporaryItem(shotgun));
    Tap(game, "CloseButton");
    game.Frames(40, Frame);
    EXPECT_FALSE(IsAsked());
    // Read from left to right: one rent begins, its end comes near, the offer names the rent and
    // the product to buy, then the count falls to 0 and the alert is lifted.
    EXPECT_EQ(trace, "1 alert over:gun_shotgun_00,ShotgunProduct 0 calm ");
    EXPECT_FALSE(inventory.HasAnyItem(shotgun));
}

TEST_F(Rents, AskInTimeAndKeepAwayWhatComesUnasked)
{
    EXPECT_FALSE(services.playerAttention().HadPeace()) << "the question is near";
    WaitForOffer();
    Tap(game, "CloseButton");
    game.Frames(40, Frame);
    EXPECT_FALSE(services.playerAttention().HadPeace());
    // Letting the weapon go once doesn't silence the question: the second rent must ask again.
    rents.RentWeapon(shotgun, 12, false);
    game.Frames(30, Frame);
    while (Tap(game, "Continue"))
        game.Frames(30, Frame);
    WaitForOffer();
}

TEST_F(Rents, LastLongerForAnAdvert)
{
    services.consentProvider().RequireConsent();
    WaitForOffer();
    Tap(game, "ExtendRentButton");
    game.Frames(20, Frame);
    ASSERT_TRUE(game.adverts().shown());
    // Close breaks the advert off without a reward, so the question stays and the game remains
    // stopped. Finish, further down, earns the extension.
    game.adverts().Close();
    EXPECT_TRUE(IsWaiting()) << "he may still decide";
    ASSERT_TRUE(IsAsked());
    trace.clear();

    // A second request right after the first would count as a slip of the finger.
    game.Frames(60, Frame);
    Tap(game, "ExtendRentButton");
    game.Frames(20, Frame);
    game.adverts().Finish();
    game.Frames(20, Frame);
    EXPECT_FALSE(IsAsked());
    EXPECT_FALSE(IsWaiting());
    // The same rent goes on, so the alert is lifted but no change of count is reported.
    EXPECT_EQ(trace, "calm ");
    EXPECT_TRUE(inventory.HasTemporaryItem(shotgun));
    // The extension brings the rounds again: 12 + 12 = 24.
    EXPECT_EQ(Rounds(), 24);

    // Asked for on the street in the last moment, it takes the question away as well.
    while (!Tap(game, "ExtendRentButton"))
        game.Frame(Frame);
    game.adverts().Finish();
    game.Frames(20, Frame);
    EXPECT_FALSE(IsAsked());
    EXPECT_FALSE(IsWaiting());
}

TEST_F(Rents, StayWithWhoBuysThem)
{
    // Gives him exactly the price, so that 0 is left after buying.
    inventory.ChangeMoneyAmount(600 - inventory.GetMoneyAmount());
    WaitForOffer();
    Tap(game, "PurchaseButton");
    game.Frames(20, Frame);
    EXPECT_FALSE(IsAsked());
    EXPECT_EQ(inventory.GetMoneyAmount(), 0);
    // Well past the two seconds of the rent, whose end must not take the weapon he has bought.
    game.Frames(200, Frame);
    EXPECT_TRUE(rents.IsAllRentFinished());
    EXPECT_TRUE(inventory.HasPersistentItem(shotgun));
    // 12 rounds came with the rent and 12 with the purchase.
    EXPECT_EQ(Rounds(), 24);

    // What is his already is not offered to him.
    rents.RentWeapon(shotgun, 12, false);
    game.Frames(200, Frame);
    EXPECT_FALSE(IsAsked());
    EXPECT_TRUE(rents.IsAllRentFinished());
    EXPECT_TRUE(inventory.HasPersistentItem(shotgun));
}

TEST_F(Rents, LeaveAWeaponOfHisOwnLoaded)
{
    auto& stats = dynamic_cast<WeaponStats&>(*view().itemManager->GetWeaponStatus());
    // Saves first, because the storage is to be read as it stands now, and returns the stored
    // rounds for the shotgun.
    const auto saved = [&] {
        root->Save();
        return root->saveMachine().inventoryStorage().GetData()->inventory.Get(shotgun.ammunitionType->id);
    };
    stats.ammunitionCount = 1;
    // Rounds of a lent weapon don't go into the save. Once he owns one it is loaded with 6, and
    // these are saved: 6 in the weapon and 0 in the inventory still make 6 after the rent has
    // ended.
    EXPECT_EQ(saved(), 0);
    // One that lay about.
    inventory.AddItem(shotgun, 1);
    EXPECT_EQ(saved(), 6);
    game.Frames(200, Frame);
    EXPECT_TRUE(rents.IsAllRentFinished());
    EXPECT_EQ(stats.ammunitionCount, 6);
    EXPECT_EQ(Rounds(), 0);
    EXPECT_EQ(saved(), 6);
}

TEST_F(Rents, LeaveNoEmptyWeaponToWhoGetsOneLater)
{
    auto& stats = dynamic_cast<WeaponStats&>(*view().itemManager->GetWeaponStatus());
    // The same stats serve the shotgun after it has been given back, so the 0 would pass to the
    // next one if that weren't loaded afresh.
    stats.ammunitionCount = 0;
    WaitForOffer();
    Tap(game, "CloseButton");
    game.Frames(40, Frame);
    ASSERT_FALSE(inventory.HasAnyItem(shotgun));
    inventory.AddItem(shotgun, 1);
    EXPECT_EQ(stats.ammunitionCount, 6);
}

/// What is offered to somebody whom the police want.
struct RentOffers : GamePlay
{
    InventoryMachine& inventory = services.inventoryMachine();

    // Steps of 0.05 seconds: Run(1) makes 20 frames, Run(0.1f) makes 2.
    void Run(float seconds) { game.Frames(int(seconds / 0.05f), 0.05); }
    bool IsSeen(const char* name) { return game.interface().FindTouchable(name) != nullptr; }
    bool Has(const char* name) { return inventory.HasTemporaryItem(game.assets().Get<ItemObject>(name)); }
    void Own(const char* name) { inventory.AddItem(game.assets().Get<ItemObject>(name), 1); }
    // Vehicles need navigation meshes to find room; a test without this object has none for them.
    Handle<Object> MakeWays()
    {
        Object& ways = game.world().Create("Ways");
        ways.Add<NavMeshes>();
        return ways;
    }
    // Call it after tapping an offer: it gives the advert a second to begin, finishes it and
    // leaves a few frames for the reward.
    void Watch()
    {
        Run(1);
        ASSERT_TRUE(game.adverts().shown());
        game.adverts().Finish();
        Run(0.2f);
    }
};

TEST_F(RentOffers, ComeOneAfterTheOtherAndStayForTheChase)
{
    services.consentProvider().RequireConsent();
    // The first offer shows up in the second second and is still there at 16. By 17 the other has
    // replaced it, and by 19 the first button is back.
    root->machine().Wanted();
    Run(1);
    EXPECT_FALSE(IsSeen("RentButton"));
    Run(1);
    EXPECT_TRUE(IsSeen("RentButton"));
    root->machine().IncrementWantedLevel(1);
    Run(14);
    EXPECT_TRUE(IsSeen("RentButton"));
    EXPECT_FALSE(IsSeen("RentSpawnItem"));
    Run(1);
    EXPECT_FALSE(IsSeen("RentButton"));
    EXPECT_TRUE(IsSeen("RentSpawnItem"));
    Run(2);
    EXPECT_TRUE(IsSeen("RentButton"));

    // It comes with its own rounds, and ends what is offered beside it.
    Tap(game, "RentSpawnItem");
    Watch();
    EXPECT_TRUE(Has("Pistol"));
    EXPECT_FALSE(Has("Shotgun"));
    EXPECT_EQ(inventory.GetItemAmount(game.assets().Get<ItemObject>("LightRounds")), 36);
    while (Tap(game, "Continue"))
        Run(1);
    EXPECT_FALSE(IsSeen("RentSpawnItem"));
    EXPECT_FALSE(IsSeen("RentButton"));

    // A higher level brings offers again, and losing the police takes them away within two frames.
    root->machine().IncrementWantedLevel(1);
    Run(18);
    EXPECT_TRUE(IsSeen("RentSpawnItem"));
    root->machine().Vanish();
    Run(0.1f);
    EXPECT_FALSE(IsSeen("RentSpawnItem"));
}

TEST_F(RentOffers, WaitWhileHeIsInTheArena)
{
    MiniGameMachine& jobs = root->jobs().miniGameMachine();
    root->machine().Wanted();
    Run(2);
    EXPECT_TRUE(IsSeen("RentButton"));
    jobs.CollectorPlay();
    Run(3);
    EXPECT_FALSE(IsSeen("RentButton"));
    // The police still want him, so the offer has to return by itself when the job is over.
    jobs.CollectorQuit();
    Run(3);
    EXPECT_TRUE(IsSeen("RentButton"));
}

TEST_F(RentOffers, EndWithTheCityEvenDuringTheirAdvert)
{
    services.consentProvider().RequireConsent();
    root->machine().Wanted();
    Run(2);
    Tap(game, "RentButton");
    Run(1);
    ASSERT_TRUE(game.adverts().shown());
    // The city goes while the advert is running. Its late reward must give no pistol and log no
    // failure, and the inventory must still take items afterwards.
    Destroy(root);
    Run(1);
    game.adverts().Finish();
    Run(1);
    EXPECT_FALSE(Has("Pistol"));
    Own("Pistol");
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(RentOffers, OfVehiclesNeedRoom)
{
    services.consentProvider().RequireConsent();
    // Owning the pistol rules out the weapon offer, which leaves the vehicle.
    Own("Pistol");
    root->machine().Wanted();
    Run(3);
    EXPECT_FALSE(IsSeen("RentButton")) << "he has the weapon, and a car has no room";
    root->machine().Vanish();

    Handle<Object> ways = MakeWays();
    root->machine().Wanted();
    Run(2);
    ASSERT_TRUE(IsSeen("RentButton"));
    // The room vanishes between offer and tap. It has to be checked again before the advert
    // starts, or he would watch it for nothing; the offer stays for another try.
    Destroy(ways);
    Run(1);
    Tap(game, "RentButton");
    Run(1);
    EXPECT_FALSE(game.adverts().shown());
    ASSERT_TRUE(IsSeen("RentButton"));

    MakeWays();
    Tap(game, "RentButton");
    Watch();
    EXPECT_EQ(root->shop().rentProvider().GetRentedCount(), 1);
    EXPECT_TRUE(std::ranges::any_of(root->spawnManager().Car.All(), [](const std::unique_ptr<CarUnit>& car) {
        return car->isSpawned() && car->Template()->assetName() == "RentedSportsCarUnit";
    }));
    root->machine().Vanish();
}

TEST_F(RentOffers, OfVehiclesEndWithThem)
{
    RentProvider& rents = root->shop().rentProvider();
    UnitManager<CarUnit>& cars = root->spawnManager().Car;
    // Lends a car eight units ahead without seating the player. The count of 1 also shows that the
    // rent before it is over. EXPECT is needed here, as ASSERT can't be used where a value is
    // returned.
    const auto lend = [&]() -> CarUnit& {
        CarUnit& car = cars.Pool(game.assets().Get<UnitSettings>("RentedSportsCarUnit"), {0, 1, 8}, {});
        rents.RentVehicleWithoutEnter(car.enterableVehicle());
        EXPECT_EQ(rents.GetRentedCount(), 1);
        return car;
    };
    CarUnit& wrecked = lend();
    // Damage equal to its whole health wrecks the car, and that ends the rent.
    wrecked.damage()->DoDamage(wrecked.damage()->GetHealth(), {}, false);
    Run(2);
    EXPECT_EQ(rents.GetRentedCount(), 0);
    cars.Release(wrecked);

    // Left behind: who is far away is not asked whether he wants it for longer.
    game.assets().Get<RentServiceData>("RentServiceData").vehicleDuration = 2;
    CarUnit& far = lend();
    // The car stands at z = 8 and he at z = -40, 48 units away when the two seconds are over.
    root->playerHandler().Teleport({0, 1.1f, -40}, {});
    Run(4);
    EXPECT_EQ(rents.GetRentedCount(), 0);
    EXPECT_FALSE(IsSeen("CloseButton"));
    cars.Release(far);

    // Back in its pool, which has sent it to somebody else by now.
    CarUnit& left = lend();
    cars.Release(left);
    // With the same template the pool can hand out the very car that was lent; the old rent must
    // not take it for its own.
    cars.Pool(*left.Template(), {0, 1, 20}, {});
    Run(2);
    EXPECT_EQ(rents.GetRentedCount(), 0);
    EXPECT_FALSE(IsSeen("CloseButton"));
}

TEST_F(RentOffers, AskWhoIsNearHisVehicleWhereverTheCameraFlies)
{
    game.assets().Get<RentServiceData>("RentServiceData").vehicleDuration = 2;
    CarUnit& car = root->spawnManager().Car.Pool(game.assets().Get<UnitSettings>("RentedSportsCarUnit"), {0, 1, 8}, {});
    root->shop().rentProvider().RentVehicleWithoutEnter(car.enterableVehicle());
    Camera& scene = game.world().Create("Scene").Add<Camera>();
    // The camera is some 400 units off while the player stays by the car, so the distance has to
    // be measured from him.
    scene.object().SetPosition({0, 30, 400});
    root->playerHandler().ChangeCamera(scene);
    Run(4);
    EXPECT_TRUE(IsSeen("CloseButton"));
}

} // namespace
