#include "jobs/orders/orders.h"

#include "core/saving/result_records.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Orders, TellWhatTheyPaidWhenTheyAreDone)
{
    Game game({.assets = ASSETS_FOLDER});
    game.localisation().SetLanguage(Language::English);
    OrderBonus quick;
    quick.titles = {WordIDs::on};
    quick.stars = 3;
    const Order ride{.Price = 100, .Gold = 5, .Bonus = 20};
    const Order quickRide{.Price = 100, .Gold = 5, .Bonus = 20, .OrderBonus = &quick};

    const OrderCompleteData taxi = OrderCompleteData::CreateFromOrder(game, ride);
    EXPECT_EQ(taxi.MiniGameType, MiniGameType::Taxi);
    EXPECT_EQ(taxi.Price * 10000 + taxi.Bonus * 100 + taxi.Gold, 1002005);
    EXPECT_EQ(taxi.BonusTitle, "");
    EXPECT_EQ(taxi.Stars, 0);

    const OrderCompleteData hunter = OrderCompleteData::CreateFromOrder(game, HunterOrder{quickRide});
    EXPECT_EQ(hunter.MiniGameType, MiniGameType::Hunter);
    EXPECT_EQ(hunter.BonusTitle, "On");
    EXPECT_EQ(hunter.Stars, 3);
    EXPECT_EQ(OrderCompleteData::CreateFromOrder(game, KitchenOrder{quickRide}).MiniGameType, MiniGameType::Kitchen);
    EXPECT_EQ(OrderCompleteData::CreateFromOrder(game, AmbulanceOrder{quickRide}).Stars, 3);
}
