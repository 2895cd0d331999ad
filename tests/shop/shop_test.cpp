#include "core/adverts/consent_provider.h"
#include "core/configuration/config.h"
#include "core/configuration/config_provider.h"
#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/game.h"
#include "platform/services/adverts.h"
#include "progression/discount/discount_offer_provider.h"
#include "progression/discount/discount_views.h"
#include "shop/player_provider.h"
#include "shop/products/food.h"
#include "shop/products/iap_provider.h"
#include "shop/products/shop_provider.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// The services alone, as in the main menu.
struct Shop : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER}};
    ProviderContainer& services =
        *game.world().Instantiate(*game.assets().FindTemplate("ServiceContainer")).Find<ProviderContainer>();
    InventoryMachine* inventory = nullptr;
    ShopProvider* shop = nullptr;
    std::string trace;
    Subscriptions listeners;

    Shop()
    {
        services.Initialize(game.assets().Get<ServiceContainerData>("ServiceContainerData"));
        services.SetEnabled(false);
        inventory = &services.inventoryMachine();
        shop = &services.shopProvider();
        listeners.Add(services.iapProvider().OnAfterProductAcceptedEvent.Subscribe(
            [this](const ProductItemData&, bool free) { trace += free ? "taken " : "granted "; }));
        listeners.Add(shop->OnProductChangedEvent.Subscribe([this](const ProductItemData&) { trace += "changed "; }));
    }
    ~Shop() override { EXPECT_EQ(game.log().failures(), 0); }

    const ItemObject& item(const char* name) { return game.assets().Get<ItemObject>(name); }
    const ProductItemData& product(const char* name) { return game.assets().Get<ProductItemData>(name); }
    int Amount(const char* name) { return inventory->GetItemAmount(item(name)); }
    void SetMoney(int amount) { inventory->ChangeMoneyAmount(amount - inventory->GetMoneyAmount()); }
    ProductItemData& Make(const char* name, CurrencyType currency, std::vector<ProductLotData> lots)
    {
        ProductItemData& made = game.assets().Add<ProductItemData>(name);
        made.currency = currency;
        made.lots = std::move(lots);
        return made;
    }
    PurchasableObject& Offer(const char* what, int count, PurchasableType type)
    {
        PurchasableObject& made = game.assets().Add<PurchasableObject>(Format("{0} {1}", count, what));
        made.item = &game.assets().Get<ItemObject>(what);
        made.count = count;
        made.purchasableType = type;
        return made;
    }
    /// The player watches the advert that was asked for, or closes it early.
    std::string Watch(bool toTheEnd = true)
    {
        game.Frames(3, 0.5);
        toTheEnd ? game.adverts().Finish() : game.adverts().Close();
        game.Frames(4, 0.1);
        return std::exchange(trace, {});
    }
};

TEST_F(Shop, TakesThePriceAndGivesTheGoods)
{
    const ProductItemData& shotgun = product("ShotgunProduct");
    SetMoney(599);
    EXPECT_EQ(shop->PurchaseProductByCurrency(shotgun), PurchaseResponse::BalanceIsLow);
    EXPECT_EQ(inventory->GetMoneyAmount(), 599);
    EXPECT_FALSE(shop->IsProductPurchased(shotgun));

    SetMoney(700);
    EXPECT_EQ(shop->PurchaseProductByCurrency(shotgun), PurchaseResponse::Success);
    EXPECT_EQ(inventory->GetMoneyAmount(), 100);
    EXPECT_EQ(Amount("ShotgunShells"), 12);
    EXPECT_TRUE(shop->IsProductPurchased(shotgun));
    EXPECT_FALSE(shop->IsProductPurchased(product("ShotgunShellsProduct"))) << "rounds are used up";
    // Price and goods are on disk together.
    services.saveMachine().LoadAll();
    services.saveMachine().UpdateAll();
    EXPECT_EQ(inventory->GetMoneyAmount(), 100);
    EXPECT_TRUE(inventory->HasPersistentItem(item("Shotgun")));
}

TEST_F(Shop, GivesNothingAwayForWantOfACurrency)
{
    const ProductLotData money{&Offer("Money", 10, PurchasableType::SoftCurrency)};
    ProductItemData& free = Make("free", CurrencyType::Dashboard, {money});
    EXPECT_EQ(shop->PurchaseProductByCurrency(free), PurchaseResponse::Success);
    EXPECT_EQ(trace, "taken ");
    const_cast<ShopData&>(shop->GetData()).currencies.Erase(CurrencyType::Soft);
    EXPECT_EQ(shop->PurchaseProductByCurrency(Make("lost", CurrencyType::Soft, {money})),
              PurchaseResponse::BalanceIsLow);
    EXPECT_EQ(inventory->GetMoneyAmount(), 10);
}

TEST_F(Shop, HealsWhoEatsInTheMenu)
{
    std::string eaten;
    listeners.Add(services.eventMachine().OnFoodPurchased.Subscribe(
        [&](FoodItem* food) { eaten += (food->Title(game) + food->Description(game)).text(); }));
    SetMoney(100);
    services.playerProvider().SetHealth(40);
    shop->PurchaseProductByCurrency(product("HotDogProduct"));
    EXPECT_EQ(eaten, "Hot dog+35 health");
    services.saveMachine().LoadAll();
    EXPECT_EQ(services.playerProvider().GetHealth(), 75);
    shop->PurchaseProductByCurrency(product("HotDogProduct"));
    EXPECT_EQ(services.playerProvider().GetHealth(), 100);
    EXPECT_EQ(inventory->GetMoneyAmount(), 64);
}

TEST_F(Shop, LetsAdvertsPay)
{
    // About noon.
    game.clock().SetUnixTime(1'700'050'000);
    services.consentProvider().RequireConsent();
    game.Frames(10, 0.1);
    ProductItemData& money =
        Make("money", CurrencyType::Advert, {{&Offer("Money", 300, PurchasableType::SoftCurrency)}});
    money.productTimer = &game.assets().Add<ProductTimerData>("timer");
    money.productTimer->id = "money";
    money.productTimer->cooldown = 600;
    money.productTimer->limitPerDay = 2;

    EXPECT_EQ(shop->PurchaseProductByCurrency(money), PurchaseResponse::Success);
    EXPECT_EQ(Watch(false), "");
    EXPECT_TRUE(shop->IsAvailableByTimer(money));
    shop->PurchaseProductByCurrency(money);
    EXPECT_EQ(Watch(), "granted ");
    EXPECT_EQ(shop->PurchaseProductByCurrency(money), PurchaseResponse::UnavailableByTimer);
    game.Frames(2, 300);
    shop->PurchaseProductByCurrency(money);
    EXPECT_EQ(Watch(), "granted ");
    game.Frames(2, 300);
    EXPECT_FALSE(shop->IsAvailableByTimer(money)) << "no more today";
    EXPECT_EQ(inventory->GetMoneyAmount(), 600);
}

TEST_F(Shop, UnlocksWhatAdvertsEarn)
{
    services.consentProvider().RequireConsent();
    game.Frames(10, 0.1);
    const ProductItemData& bat = product("BatProduct");
    ProductItemData& money = Make("money", CurrencyType::Soft, {{&Offer("Money", 50, PurchasableType::SoftCurrency)}});
    money.rewardsUnlockCount = 2;
    std::optional<OwnLife> page(std::in_place);
    const auto watch = [&](const ProductItemData& wanted) {
        shop->PurchaseProductByUnlock(
            *page, wanted, [this] { trace += "one more "; }, [this] { trace += "unlocked "; });
        return Watch();
    };
    EXPECT_EQ(watch(bat), "one more changed ");
    EXPECT_EQ(shop->GetUnlockedCount(bat), 1);
    EXPECT_EQ(watch(bat), "granted unlocked ");
    EXPECT_TRUE(shop->IsProductPurchased(bat) && shop->IsProductUnlocked(bat));

    EXPECT_EQ(watch(money), "one more changed ");
    // The page closes while the advert runs.
    shop->PurchaseProductByUnlock(*page, money, {}, [this] { trace += "unlocked "; });
    page.reset();
    EXPECT_EQ(Watch(), "granted changed ");
    EXPECT_EQ(shop->GetUnlockedCount(money), 0);
}

/// With a discount event that gives money and grenades.
struct ShopInSale : Shop
{
    DiscountOfferRemoteConfig config{"event", "friday", "01-01-2020 00:00:00", "01-01-2090 00:00:00", 20, true, true};
    DiscountOfferGroupData& group = game.assets().Add<DiscountOfferGroupData>("friday");
    Object& page = game.world().Create("page");
    Handle<Label> price = page.AddChild("price").Add<Label>();
    Handle<Label> oldPrice = page.AddChild("old price").Add<Label>();

    ShopInSale()
    {
        group.id = "friday";
        group.giftsGroup = &game.assets().Add<DiscountGiftGroupData>("gifts");
        group.giftsGroup->id = &game.assets().Get<ItemObject>("HomeGiftMarker");
        AddGift("Money", 500, nullptr, 0);
        AddGift("Pistol", 1, "LightRounds", 40);
        game.assets().Get<DiscountOfferServiceData>("DiscountOfferServiceData").offers = {&group};
    }
    void AddGift(const char* main, int mainCount, const char* extra, int extraCount)
    {
        DiscountGiftItemData& gift = game.assets().Add<DiscountGiftItemData>(std::string("gift of ") + main);
        gift.items = {{game.assets().Find(main), mainCount, extra ? game.assets().Find(extra) : nullptr, extraCount}};
        group.giftsGroup->giftItems.push_back(&gift);
    }
    void Announce()
    {
        const_cast<Config&>(*ConfigProvider::config()).DiscountOfferConfig =
            std::make_shared<DiscountOfferRemoteConfig>(config);
        services.discountOfferProvider().Initialize();
    }
};

TEST_F(ShopInSale, ShowsPrices)
{
    ProductItemData& pack = Make("pack", CurrencyType::Dashboard, {});
    pack.priceText = "$8.00";
    pack.priceValue = 8;
    shop->SetPricing(pack, price, oldPrice);
    EXPECT_EQ(price->text(), "$8.00");
    EXPECT_FALSE(oldPrice->object().activeSelf());
    EXPECT_EQ(shop->GetOldPrice(pack), "$8.00");

    Announce();
    shop->SetPricing(pack, price, oldPrice);
    EXPECT_TRUE(oldPrice->object().activeSelf());
    EXPECT_EQ(oldPrice->text(), "$10.00");
    config.discountPercent = 100;
    Announce();
    EXPECT_EQ(shop->GetOldPrice(pack), "$8.00");

    ProductItemData& tank = Make("tank", CurrencyType::Soft, {});
    tank.price = 12345;
    shop->SetPricing(tank, price, oldPrice);
    EXPECT_EQ(price->text(), "12 345");
    EXPECT_FALSE(oldPrice->object().activeSelf());
}

TEST_F(ShopInSale, AddsGiftsToTheContents)
{
    const std::vector<ProductLotData> lots{
        {&Offer("Money", 1000, PurchasableType::SoftCurrency)},
        {&Offer("Pistol", 1, PurchasableType::Weapon), &Offer("LightRounds", 80, PurchasableType::Ammunition)}};
    const auto contents = [&] {
        std::string text;
        for (const auto& entry : shop->CreateContentItemsWithGifts(lots))
            text += Format("{0} {1}; ", entry->GetCount(), entry->GetTitle(game).text());
        return text;
    };
    AddGift("GrenadeSupply", 3, nullptr, 0);
    EXPECT_EQ(contents(), "1000 Money; 80 Service pistol; ");
    Announce();
    EXPECT_EQ(contents(), "1500 Money; 120 Service pistol; 3 Grenades; ");
    inventory->AddItem(*group.giftsGroup->id, 1);
    EXPECT_EQ(contents(), "1000 Money; 80 Service pistol; ");
}

TEST_F(Shop, GoesOnWithoutThePictureOfAnOffer)
{
    ProductItemData& lost = Make("lost", CurrencyType::Dashboard, {});
    lost.offer = &game.assets().Add<OfferItemData>("lost offer");
    lost.offer->sprite.address = "NoSuchPicture";
    ProductItemData& found = Make("found", CurrencyType::Dashboard, {});
    found.offer = &game.assets().Add<OfferItemData>("found offer");
    found.offer->sprite.address = "IconGift";
    ProductItemData& plain = Make("plain", CurrencyType::Dashboard, {});
    const std::vector<Task<>> loads = shop->LoadOffersSprites({&lost, &found, &plain, &found});
    game.Frames(10, 0.1);
    EXPECT_EQ(loads.size(), 2u);
    for (const Task<>& load : loads)
        EXPECT_TRUE(load.ended() && !load.failed());
    EXPECT_FALSE(shop->GetHeroSprite(*lost.offer));
    EXPECT_EQ(shop->GetHeroSprite(*found.offer), game.assets().Find("IconGift"));
    EXPECT_EQ(game.log().Count(LogKind::Exception), 1);
}

} // namespace
