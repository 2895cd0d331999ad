/*
 * Checks the arithmetic of orders without playing a job: what a finished order reports, how price,
 * time and bonus follow from the numbers, and which destination a distance band yields. The first
 * test wraps one shared Order as a taxi, a hunter and an ambulance order, the second calls the
 * rules with settings built by hand, and the third fills a bare world with places along a line.
 */
#include "jobs/orders/order_rules.h"

#include "core/saving/result_records.h"
#include "core/words.h"
#include "jobs/driving/driving_job_settings.h"
#include "jobs/driving/order_destinations.h"
#include "jobs/orders/place_settings.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Orders, TellWhatTheyPaidWhenTheyAreDone)
{
    Game game({.assets = ASSETS_FOLDER});
    game.localisation().SetLanguage(Language::English);
    const auto ride = std::make_shared<Order>("ride", 100);
    ride->Gold = 5;
    const OrderCompleteData plain = OrderCompleteData::CreateFromOrder(game, *ride);
    EXPECT_EQ(plain.MiniGameType, MiniGameType::Taxi);
    // Checks both amounts as one number: 100 * 100 + 5 = 10005.
    EXPECT_EQ(plain.Price * 100 + plain.Gold, 10005);
    EXPECT_EQ(plain.BonusTitle, "");
    EXPECT_EQ(plain.Stars, 0);

    OrderBonus quick;
    quick.titles = {WordIDs::on};
    quick.multiplier = 0.2f;
    quick.stars = 3;
    ride->SetBonus(quick);
    // The hunter and ambulance orders hold the same Order, so the bonus set on it reaches both:
    // 100 * 0.2 = 20.
    const OrderCompleteData hunter =
        OrderCompleteData::CreateFromOrder(game, HunterOrder{.Title = "", .Order = ride, .Targets = {}});
    EXPECT_EQ(hunter.MiniGameType, MiniGameType::Hunter);
    EXPECT_EQ(hunter.BonusTitle, "On");
    EXPECT_EQ(hunter.Bonus, 20);
    EXPECT_EQ(hunter.Stars, 3);
    AmbulanceOrder patient;
    patient.DeliveringOrder = ride;
    EXPECT_EQ(OrderCompleteData::CreateFromOrder(game, patient).Stars, 3);
    EXPECT_EQ(OrderCompleteData::CreateFromOrder(game, KitchenOrder("pizza", 8)).MiniGameType, MiniGameType::Kitchen);
}

TEST(Orders, ArePricedAndTimedByTheirDistance)
{
    DrivingJobSettings settings;
    OrderDifficulty tier;
    tier.distancePerSecond = 20;
    tier.distancePerDollar = 5;
    // Products that miss a whole number by a hair.
    EXPECT_EQ(OrderRules::GetPrice(settings, tier, 452, 1.3f), 117);
    // 0.3f is slightly above 0.3, so the product is about 6.0000002; a bare ceiling would make it
    // 7.
    EXPECT_EQ(OrderRules::RoundUp(double(0.3f) * 20), 6);
    EXPECT_EQ(OrderRules::GetPrice(settings, tier, 10, 1.5f), 30) << "never less than the least price of the level";
    EXPECT_EQ(OrderRules::GetPrice(settings, tier, 10, 1, 400), 150);
    EXPECT_FLOAT_EQ(OrderRules::GetTime(settings, tier, 101, 1.5f, 4), 22.5f);

    settings.orderBonuses.resize(2);
    settings.orderBonuses[0].remainingTimePercent = 0.25f;
    settings.orderBonuses[1].remainingTimePercent = 0.1f;
    // The share of time left picks the bonus: 5 / 20 = 0.25 just meets the first, 4.9 / 20 = 0.245
    // falls to the second, and 1 / 20 = 0.05 meets neither and gives null.
    EXPECT_EQ(settings.CreateOrderBonus(5, 20), &settings.orderBonuses[0]);
    EXPECT_EQ(settings.CreateOrderBonus(4.9f, 20), &settings.orderBonuses[1]);
    EXPECT_EQ(settings.CreateOrderBonus(1, 20), nullptr);
}

TEST(Orders, LeadToPlacesInTheirBand)
{
    Game game;
    Object& places = game.world().Create("Places");
    std::vector<Handle<Object>> excluded;
    for (const float x : {50, 100, 260, 400})
    {
        Object& place = places.AddChild("Place");
        if (x == 100)
            excluded.push_back(place);
        place.SetPosition({x, 0, 0});
        place.Add<DestinationPlace>();
    }
    OrderDestinations destinations;
    destinations.Init(places, excluded);
    const auto away = [&](float from, float to) {
        OrderDistance band;
        band.minDistance = from;
        band.maxDistance = to;
        return destinations.Get({}, band).Transform->position().x;
    };
    // 50 is too near, 100 is excluded and 260 lies just on the far edge.
    EXPECT_EQ(away(100, 260), 260);
    EXPECT_EQ(away(300, 350), 400) << "farther away";
    EXPECT_GT(away(500, 600), 0) << "any";
}
