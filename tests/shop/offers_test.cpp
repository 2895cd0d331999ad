/*
 * Fills the offer rules by hand, sets off their triggers and reads which offers appeared from a
 * trace of shop events. The tests cover stopped time while offers are open, turns between products
 * during play, and offers that follow interstitial adverts. Reading the trace also closes the open
 * screens, so each check starts with none left over.
 */
#include "core/adverts/consent_provider.h"
#include "core/configuration/config.h"
#include "core/configuration/config_provider.h"
#include "core/saving/save_machine.h"
#include "core/time/session_timer_provider.h"
#include "core/time/time_scale_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "platform/interface/interface.h"
#include "shop/offers/offer_impression_provider.h"
#include "shop/offers/single_offer_screen.h"
#include "shop/shop_module.h"
#include "tests/flow/game_play.h"

using namespace game;

namespace
{

/// The city, where offers pop up.
struct Offers : GamePlay
{
    // The tests append their rules to this asset, and the provider chooses among them.
    OfferImpressionData& data = game.assets().Get<OfferImpressionData>("OfferImpressionData");
    OfferImpressionProvider& offers = root->shop().offerImpressionProvider();
    std::string trace;
    Subscription shown =
        services.eventMachine().OnShopOffer.Subscribe([this](ProductItemData* product, const std::string& action) {
            if (action == "show")
                trace += NameOf(product->dashboardName) + " ";
        });

    ~Offers() override { EXPECT_EQ(game.log().failures(), 0); }

    // Rules keep the order in which they are added, and the expected turns depend on it.
    void Add(const char* product, OfferTriggerEvent trigger, bool onlyOdd = false, int impressions = 0)
    {
        data.rules.push_back({&game.assets().Get<ProductItemData>(product), impressions, 0, trigger, onlyOdd});
    }
    /// What came, closed again.
    std::string Shown()
    {
        game.Frames(20, Frame);
        while (const Handle<SingleOfferScreen> screen = game.world().Find<SingleOfferScreen>())
        {
            // Two taps within one frame: closing has to withstand the second. The frames after it
            // let the screen go before the loop looks again.
            screen->closeButton->onClick.Raise();
            screen->closeButton->onClick.Raise();
            game.Frames(30, Frame);
        }
        // Empties the trace as well, so the next call reports just what came since.
        return std::exchange(trace, {});
    }
    std::string PassMinute(int minute)
    {
        services.sessionTimerProvider().OnSessionMinuteChangedEvent.Raise(minute);
        return Shown();
    }
    float timeScale() { return game.clock().timeScale(); }
};

TEST_F(Offers, StopTheGameUntilTheyAreGone)
{
    Add("StarterPackProduct", OfferTriggerEvent::Starting);
    Add("NinjaPackProduct", OfferTriggerEvent::NegativeBalance);
    InventoryMachine& inventory = services.inventoryMachine();
    inventory.ChangeMoneyAmount(100 - inventory.GetMoneyAmount());
    // Spending 150 with 100 in hand sets off the NegativeBalance offer, which is therefore the
    // first screen.
    inventory.ChangeMoneyAmount(-150);
    MakeFree();
    // One that he asks for while another has come by itself.
    offers.Show(OfferTriggerEvent::Starting);
    game.Frames(20, Frame);
    const auto screens = game.world().FindAll<SingleOfferScreen>();
    ASSERT_EQ(screens.size(), 2u);
    EXPECT_EQ(screens[1]->titleText->text(), "Starter pack");
    // Taken at once, however often he taps.
    for (int i = 0; i < 3; ++i)
        screens[1]->buyButton->onClick.Raise();
    game.Frames(30, Frame);
    EXPECT_TRUE(inventory.HasPersistentItem(game.assets().Get<ItemObject>("SuitTouristItem")));
    EXPECT_EQ(timeScale(), 0) << "of the other one";
    EXPECT_EQ(Shown(), "offer_ninja_pack offer_starter_pack ");
    EXPECT_EQ(timeScale(), 1);
    inventory.ChangeMoneyAmount(10);
    offers.Show(OfferTriggerEvent::Starting);
    EXPECT_EQ(Shown(), "") << "he has it";

    // An offer whose picture can't be loaded must neither appear nor leave time stopped, and the
    // destructor still expects a log without failures.
    game.assets().FailLoad("ZombieCover");
    Add("ZombiePackProduct", OfferTriggerEvent::Starting);
    offers.Show(OfferTriggerEvent::Starting);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(timeScale(), 1);
}

TEST_F(Offers, TakeTurnsInPlayTime)
{
    MakeFree();
    game.clock().SetUnixTime(1'700'050'000);
    // The provider hands out its config as const, but the test has to move the first session with
    // offers.
    Config& config = const_cast<Config&>(*ConfigProvider::config());
    config.ShowOfferSession = 2;
    for (const char* const product : {"BikerPackProduct", "NinjaPackProduct", "ZombiePackProduct"})
        Add(product, OfferTriggerEvent::Playtime);
    EXPECT_EQ(PassMinute(2), "") << "in the first session";
    config.ShowOfferSession = 1;
    EXPECT_EQ(PassMinute(1), "");
    PlayerPause pause(root->playerMachine(), PlayerPauseType::Shop);
    EXPECT_EQ(PassMinute(2), "") << "while he looks at something else";
    pause.End();
    root->jobs().miniGameMachine().KitchenPlay();
    EXPECT_EQ(PassMinute(2), "") << "at work";
    root->jobs().miniGameMachine().KitchenQuit();
    EXPECT_EQ(PassMinute(2), "offer_biker_pack ");
    // The two conditions are tried apart. First the clock alone moves on by 43,300 seconds, a
    // little over twelve hours, then MakeFree is called at the old time; the next offer needs
    // both.
    game.clock().SetUnixTime(1'700'050'000 + 43'300);
    EXPECT_EQ(PassMinute(3), "") << "so soon after the last";
    game.clock().SetUnixTime(1'700'050'000);
    MakeFree();
    EXPECT_EQ(PassMinute(3), "");
    game.clock().SetUnixTime(1'700'050'000 + 43'300);
    EXPECT_EQ(PassMinute(4), "offer_ninja_pack ");
    // Owning the biker suit takes its pack out of the turns. Two offers have come, so the next
    // index is 2, and 2 % 2 = 0 picks the ninja pack.
    services.inventoryMachine().AddItem(game.assets().Get<ItemObject>("SuitBikerItem"), 1);
    MakeFree();
    game.clock().SetUnixTime(1'700'050'000 + 2 * 43'300);
    EXPECT_EQ(PassMinute(5), "offer_ninja_pack ") << "the third of two is the first";
}

TEST_F(Offers, FollowAdverts)
{
    // The odd-only rule is chosen on rounds 1 and 3; on rounds 2 and 4 it drops out and the rich
    // pack takes its place.
    Add("NoAdsPackProduct", OfferTriggerEvent::Interstitial, true, 3);
    Add("RichPackProduct", OfferTriggerEvent::Interstitial);
    std::string all;
    for (int i = 0; i < 4; ++i)
    {
        offers.ShowInterstitialOffer();
        MakeFree();
        all += Shown();
    }
    EXPECT_EQ(all, "offer_no_ads offer_rich_pack offer_no_ads offer_rich_pack ");
}

} // namespace
