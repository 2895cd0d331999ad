/*
 * Plays discount sales from their announcement to their end. A sale puts a gate into the city;
 * walking through it opens the offer, and a purchase adds presents once for each sale. The first
 * fixture announces a sale of its own through the configuration, while the second moves the clock
 * through the sales that the loaded configuration holds. Both buy an empty pack, so that all the
 * money that arrives must come from the presents.
 */
#include "core/configuration/config.h"
#include "core/configuration/config_provider.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "progression/discount/discount_offer_handler.h"
#include "progression/discount/discount_offer_provider.h"
#include "shop/products/iap_provider.h"
#include "shop/products/products.h"
#include "shop/products/shop_provider.h"
#include "tests/flow/game_play.h"
#include "tests/progression/services.h"

using namespace game;

namespace
{

struct Sale : GamePlay
{
    DiscountOfferProvider& sale = services.discountOfferProvider();
    std::vector<std::string> opened;
    // Declared after the list it writes to, so it is destroyed before it.
    Subscription screens = sale.OnScreenOpenedEvent.Subscribe(
        [this](const DiscountOfferScreenData& data) { opened.push_back(data.ScreenId + " " + data.PlacementId); });

    void Announce(const char* finish = "01-01-2090 00:00:00")
    {
        // The shared configuration is changed in place, and Initialize() has to follow for the
        // provider to read it. The start lies far in the past, so the finish alone decides whether
        // the sale runs.
        const_cast<Config&>(*ConfigProvider::config()).DiscountOfferConfig =
            std::make_shared<DiscountOfferRemoteConfig>(
                DiscountOfferRemoteConfig{"sale", "friday", "01-01-1960 00:00:00", finish, 20, true, true});
        sale.Initialize();
    }
    void Put(Vector3 inGate)
    {
        const Object& gate = game.world().Find<DiscountAttractor>()->object();
        // The offset is given in the gate's own axes and turned with it, so the tests hold however
        // the gate stands in the city. The frames that follow let it notice the player.
        player().SetPosition(gate.position() + gate.rotation() * inGate);
        game.Frames(2, Frame);
    }
    bool HasGate() { return bool(game.world().Find<DiscountAttractor>()); }
    // A pointer to member names the button, so one helper serves each button of the view. The
    // frames leave time for the screen to go.
    void Tap(Handle<Button> DiscountOfferScreenView::* button)
    {
        (*game.world().Find<DiscountOfferScreenView>().*button)->onClick.Raise();
        game.Frames(60, Frame);
    }
    /// A pack with nothing in it; returns the money that came all the same.
    int Buy(CurrencyType currency)
    {
        // The pack keeps its defaults apart from the currency, so the difference in money is the
        // presents alone.
        ProductItemData pack;
        pack.currency = currency;
        const int before = services.inventoryMachine().GetMoneyAmount();
        services.iapProvider().Purchase(pack, false);
        return services.inventoryMachine().GetMoneyAmount() - before;
    }
};

TEST_F(Sale, BeginsBehindItsGateAndGivesPresentsOnce)
{
    Announce("01-01-1961 00:00:00");
    EXPECT_FALSE(HasGate()) << "it is over";
    Announce();
    EXPECT_TRUE(HasGate());
    Announce("01-01-1961 00:00:00");
    // The gate goes with the next frame and not within the call.
    game.Frame(Frame);
    EXPECT_FALSE(HasGate()) << "another configuration ends it";
    Announce();
    ASSERT_TRUE(HasGate());
    // One point lies too far to the side, one before the gate and one behind it. At a depth of 1,
    // x = 2.2 misses while 1.8 below passes, so the edge lies between them.
    for (const Vector3 beside : {Vector3(2.2f, 0, 1), Vector3(0, 0, -0.5f), Vector3(0, 0, 2)})
        Put(beside);
    ASSERT_TRUE(HasGate());
    Put({1.8f, 0, 1});
    EXPECT_FALSE(HasGate());
    game.Frames(300, Frame);
    EXPECT_EQ(opened, std::vector<std::string>{"friday_main attractor"});
    EXPECT_TRUE(root->playerHandler().IsPaused());
    Tap(&DiscountOfferScreenView::closeButton);
    EXPECT_EQ(opened.size(), 1u) << "the presents leave him in peace until he asks for them";
    EXPECT_FALSE(root->playerHandler().IsPaused());

    const Handle<DiscountGiftsButtonView> presents = game.world().Find<DiscountGiftsButtonView>();
    EXPECT_TRUE(presents->badge->activeSelf());
    presents->button->onClick.Raise();
    game.Frames(60, Frame);
    EXPECT_EQ(opened.back(), "friday_presents hud_button");
    EXPECT_TRUE(root->playerHandler().IsPaused());
    Tap(&DiscountOfferScreenView::closeButton);
    EXPECT_FALSE(root->playerHandler().IsPaused());
    // A purchase for soft currency neither brings the presents nor uses them up; the next one
    // still gets its 1000.
    EXPECT_EQ(Buy(CurrencyType::Soft), 0);
    EXPECT_EQ(Buy(CurrencyType::Dashboard), 1000);
    EXPECT_EQ(Buy(CurrencyType::Dashboard), 0);
    // The same sale announced again keeps its past: neither the presents nor the gate come back.
    Announce();
    EXPECT_FALSE(presents->badge->activeSelf());
    EXPECT_FALSE(HasGate()) << "he has been through";
}

/// The sales that the game brings with it.
struct SalesOfTheYear : Services
{
    void Go(const DateTime& date)
    {
        game.clock().SetUnixTime(Clock::FromLocal(date));
        // Moves no time, but gives the game a turn to notice the new date.
        Later(0);
        Later(0);
    }
    std::string running() const { return data.HasOffer() ? data.GetOfferConfig()->eventId : ""; }

    DiscountOfferProvider& sale = services.discountOfferProvider();
    // Taken from sale, which must therefore stand before it.
    const DiscountOfferDataProvider& data = sale.GetDataProvider();
};

TEST_F(SalesOfTheYear, BeginAndEndWhileTheGameRuns)
{
    game.clock().SetUnixTime(Clock::FromLocal({2027, 10, 5, 12}));
    // A routine needs a component to run on, and the four frames without time let the loading
    // finish before the provider is initialised.
    game.world().Create("Host").Add<Component>().StartRoutine(services.configProvider().LoadConfig());
    game.Frames(4, 0);
    sale.Initialize();
    EXPECT_EQ(running(), "");
    Go({2027, 10, 22, 1});
    EXPECT_EQ(running(), "big_sale_2027_10");
    const auto buy = [this] {
        ProductItemData pack;
        pack.currency = CurrencyType::Dashboard;
        const int before = money();
        services.iapProvider().Purchase(pack, false);
        return money() - before;
    };
    EXPECT_EQ(buy(), 1000);
    EXPECT_EQ(buy(), 0);
    // Stands for a save from before the sale's id was kept with the presents. An empty id matches
    // no sale, so the presents of the next one are still given.
    services.saveMachine().discountOfferStorage().GetData()->presentsEventId.clear();
    Go({2027, 11, 1});
    EXPECT_EQ(running(), "");
    Go({2027, 11, 25});
    EXPECT_EQ(running(), "friday_2027_11");
    EXPECT_EQ(buy(), 1000) << "older games did not keep from which sale his presents were";
    Go({2027, 12, 31, 23});
    EXPECT_EQ(running(), "big_sale_2027_12");
    EXPECT_EQ(buy(), 1000) << "each sale has presents of its own";
}

TEST_F(Sale, GivesThePresentsThatTheShopPromises)
{
    // He has not been through its gate.
    Announce();
    // The shop lists the three gifts although nobody has walked through the gate, so a purchase
    // must honour them from here too. Once given, they leave the list.
    EXPECT_EQ(services.shopProvider().CreateContentGiftsItems().size(), 3u);
    EXPECT_EQ(Buy(CurrencyType::Dashboard), 1000);
    EXPECT_TRUE(services.shopProvider().CreateContentGiftsItems().empty());
}

} // namespace
