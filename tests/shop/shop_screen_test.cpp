/*
 * Drives the shop through its provider and by tapping named elements, then checks money, items,
 * visible buttons and the event trace. The fixture joins shop events and provider events in one
 * string, which shows their order across both sources. The tests go through buying, an empty page,
 * turning the preview, wearing clothes and the timer of a limited pack. Screens need some frames
 * after opening before their elements can be found.
 */
#include "core/services/counters_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/interface/widgets.h"
#include "shop/player_provider.h"
#include "shop/preview/preview_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_items.h"
#include "shop/screen/unite_shop_provider.h"
#include "tests/progression/services.h"
#include "tests/tap.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// The shop as it opens in the main menu.
struct ShopScreen : Services
{
    UniteShopProvider& shop = services.uniteShopProvider();
    InventoryMachine& inventory = services.inventoryMachine();
    std::string trace;
    Subscriptions listeners;

    ShopScreen()
    {
        EventMachine& events = services.eventMachine();
        listeners.Add(events.OnShopShow.Subscribe([this](UniteShopCategoryData* category, const std::string& source) {
            trace += category->assetName() + " from " + source + " ";
        }));
        listeners.Add(events.OnShopProductShow.Subscribe(
            [this](ProductItemData* product, const std::string&) { trace += "at " + product->assetName() + " "; }));
        listeners.Add(events.OnShopProductChanged.Subscribe(
            [this](ProductItemData* product) { trace += product->assetName() + " "; }));
        listeners.Add(shop.OnShowEvent.Subscribe([this] { trace += "open "; }));
        listeners.Add(shop.OnCloseEvent.Subscribe([this] { trace += "closed "; }));
        listeners.Add(shop.OnCloseByUserEvent.Subscribe([this] { trace += "by him "; }));
    }
    // Closes the shop and the scene before looking at the log, so failures while tearing down
    // count as well. The trace and its listeners still exist here.
    ~ShopScreen() override
    {
        shop.Dispose();
        game.world().DestroyScene();
        EXPECT_EQ(game.log().failures(), 0);
    }

    template <class T>
    T& asset(const char* name)
    {
        return game.assets().Get<T>(name);
    }
    // Hands the trace over and empties it, so that events aren't checked twice.
    std::string Taken() { return std::exchange(trace, {}); }
    // The inventory takes a difference: with 250 in hand, SetMoney(700) adds 450.
    void SetMoney(int amount) { inventory.ChangeMoneyAmount(amount - inventory.GetMoneyAmount()); }
    int Amount(const char* name) { return inventory.GetItemAmount(asset<ItemObject>(name)); }
    // An element covered by another window counts as not seen.
    bool IsSeen(const char* name) { return game.interface().FindTouchable(name) != nullptr; }
    // This member hides the free function, hence the qualified name. Before "::" only namespaces,
    // types and templates are looked up, so the fixture's own game doesn't get in the way.
    bool Tap(const char* name) { return game::Tap(game, name); }
};

} // namespace

TEST_F(ShopScreen, SellsOnceWhatIsTappedTwice)
{
    SetMoney(700);
    shop.Show(asset<ProductItemData>("ShotgunProduct"), "test");
    // The product is chosen before the shop reports that it is open, and the shown product comes
    // last.
    EXPECT_EQ(Taken(), "ShotgunProduct open at ShotgunProduct ");
    shop.Show("dropped");
    EXPECT_EQ(Taken(), "") << "it is open already";
    game.Frames(30, 0.02);
    EXPECT_TRUE(IsSeen("WeaponsPistols")) << "beside its siblings";

    Element* const buy = game.interface().FindTouchable("BuyButton");
    ASSERT_TRUE(buy);
    // Both presses come in the same frame, yet 700 - 600 = 100 is paid once and 12 shells arrive
    // once.
    buy->object().Find<Button>()->onClick.Raise();
    buy->object().Find<Button>()->onClick.Raise();
    EXPECT_EQ(inventory.GetMoneyAmount(), 100);
    EXPECT_EQ(Amount("ShotgunShells"), 12);
    EXPECT_FALSE(IsSeen("CloseShop")) << "what he has received lies over all";
    EXPECT_TRUE(Tap("TakeButton"));
    EXPECT_FALSE(IsSeen("BuyButton")) << "it is his";

    // Short of money: the card leads to where there is more.
    Tap("RifleProduct");
    Tap("BuyButton");
    game.Frames(30, 0.02);
    EXPECT_EQ(inventory.GetMoneyAmount(), 100);
    EXPECT_TRUE(Tap("ChargeButton"));
    EXPECT_TRUE(IsSeen("GoldPacks"));
    EXPECT_FALSE(IsSeen("BuyButton") && IsSeen("RifleProduct"));

    // Drops what browsing has recorded, so that the two taps on closing can be seen to give one
    // "closed".
    Taken();
    Tap("CloseShop");
    Tap("CloseShop");
    game.Frames(30, 0.05);
    EXPECT_EQ(Taken(), "closed by him ");
    EXPECT_FALSE(services.previewProvider().HasModel());
    shop.ShowWeapons("phone");
    EXPECT_EQ(Taken(), "PistolProduct open WeaponsCategory from phone ");
    // Closing along with the scene must not be reported as the player's doing.
    game.world().DestroyScene();
    EXPECT_EQ(Taken(), "closed ") << "with the scene";
}

TEST_F(ShopScreen, HasNothingToBuyOnAnEmptyPage)
{
    SetMoney(5000);
    // Emptied before the shop opens. The page without products has to remove the button and model
    // left by the page before it.
    asset<UniteShopCategoryData>("WeaponsMelee").products.clear();
    shop.ShowWeapons("test");
    game.Frames(30, 0.02);
    EXPECT_TRUE(IsSeen("BuyButton"));
    EXPECT_TRUE(Tap("WeaponsMelee"));
    EXPECT_FALSE(IsSeen("BuyButton"));
    EXPECT_FALSE(services.previewProvider().HasModel());
    EXPECT_TRUE(Tap("WeaponsPistols"));
    EXPECT_TRUE(services.previewProvider().HasModel());
}

TEST_F(ShopScreen, TurnsWhatHeSwipes)
{
    // How far the same swipe turns the stage.
    const auto swipe = [&](int rate) {
        PreviewProvider& preview = services.previewProvider();
        preview.TryShow(&asset<ItemObject>("Pistol"));
        for (int frame = 0; frame < rate / 3; ++frame)
        {
            // Both rates swipe for a third of a second over the same way: 20 frames of 10 at 60,
            // 48 frames of about 4.17 at 144, 200 in total.
            preview.SetCameraDeltaPosition({600.0f / float(rate), 0});
            game.Frame(1.0 / rate);
        }
        preview.SetCameraDeltaPosition({});
        // Four seconds at either rate for the stage to settle before its angle is read.
        game.Frames(rate * 4, 1.0 / rate);
        const float turned = preview.GetView().Angles().y;
        preview.Hide();
        return turned;
    };
    // The preview has to turn even while game time is stopped.
    game.clock().SetTimeScale(0);
    const float turned = swipe(60);
    EXPECT_GT(turned, 20);
    EXPECT_NEAR(swipe(144), turned, turned * 0.15f);

    PreviewProvider& preview = services.previewProvider();
    EXPECT_FALSE(preview.TryShow(&asset<ItemObject>("Money"))) << "it has no model";
    EXPECT_FALSE(preview.TryShowSkin(&asset<ItemObject>("Pistol")));
    EXPECT_TRUE(preview.TryShow(&asset<ItemObject>("Pistol")));
    for (int i = 0; i < 300; ++i)
    {
        preview.SetCameraDeltaPosition({0, 50});
        game.Frame(0.02);
    }
    // Pushed far past the limit, the angle must rest on it exactly, hence no tolerance.
    EXPECT_EQ(preview.GetView().Angles().x, preview.GetView().minVerticalAngle);
}

TEST_F(ShopScreen, DressesHimInWhatHeOwns)
{
    PlayerProvider& player = services.playerProvider();
    const auto choose = [&](const char* product) {
        // An open shop ignores another Show, so it is closed before the next product is chosen.
        services.uniteShopProvider().Dispose();
        shop.Show(asset<ProductItemData>(product), "test");
        game.Frames(30, 0.02);
    };
    SetMoney(250);
    choose("ShirtRedProduct");
    EXPECT_TRUE(services.previewProvider().HasModel()) << "his figure tries it on";
    EXPECT_FALSE(Tap("UseButton")) << "not his yet";
    EXPECT_TRUE(Tap("BuyButton"));
    Tap("TakeButton");
    // A shirt he buys is put on at once, without the use button.
    EXPECT_TRUE(player.IsEquipped("shirt_red"));

    choose("ShirtYellowProduct");
    EXPECT_TRUE(Tap("UseButton"));
    EXPECT_FALSE(Tap("UseButton")) << "he wears it";
    // The change of shirt has to survive loading, and the new one replaces the old.
    LoadAgain();
    EXPECT_TRUE(player.IsEquipped("shirt_yellow"));
    EXPECT_FALSE(player.IsEquipped("shirt_red"));
}

TEST_F(ShopScreen, CountsDownToTheNextPackInTheMenuToo)
{
    const ProductItemData& pack = asset<ProductItemData>("Money01Product");
    shop.ShowBalance("test");
    game.Frames(30, 0.02);
    UniteSpecialItem& card = *game.world().Find<UniteSpecialItem>();
    ASSERT_EQ(&card.GetProduct(), &pack);
    // Lets 1.5 seconds pass first, so the card has time to refresh; calls therefore use up some of
    // the timer.
    const auto state = [&] {
        game.Frames(3, 0.5);
        return card.timerText->text() + (card.timerContainer->active() ? " waits " : " ready ") +
               card.counterText->text() + (card.buyButton->interactable() ? " for sale" : "");
    };
    EXPECT_EQ(state(), "00:00 ready (3/3) for sale");
    services.shopProvider().TryRunTimer(pack);
    const std::string waiting = state();
    // Cuts out the last digit of the seconds, which depends on the frames: "09:58 waits (2/3)"
    // becomes "09:5 waits (2/3)".
    EXPECT_EQ(waiting.substr(0, 4) + waiting.substr(5), "09:5 waits (2/3)");
    // Two frames of 300 seconds cover the ten minutes.
    game.Frames(2, 300);
    EXPECT_EQ(state(), "00:00 ready (2/3) for sale");
    // Both calls use up a pack, the second while the timer is already running: from 2 to 0.
    services.shopProvider().TryRunTimer(pack);
    services.shopProvider().TryRunTimer(pack);
    game.Frames(2, 300);
    EXPECT_EQ(state(), "00:00 ready (0/3)") << "no more today";
}
