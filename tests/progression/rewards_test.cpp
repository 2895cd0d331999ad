#include "core/words.h"
#include "progression/rewards/gifts_provider.h"
#include "shop/player_provider.h"
#include "shop/skins/skin_data.h"
#include "tests/progression/services.h"

using namespace game;

namespace
{

struct Rewards : Services
{
    GiftDayItem& Make(std::vector<std::pair<const char*, int>> lines, int shownCount = 0)
    {
        auto& gift = game.assets().Add<GiftDayItem>("Gift" + std::to_string(++_made));
        gift.description = WordIDs::gift_set;
        gift.descriptionCount = shownCount;
        for (const auto& [name, count] : lines)
        {
            DayContent& line = gift.items.emplace_back();
            line.item = &game.assets().Get<Asset>(name);
            line.count = count;
        }
        return gift;
    }
    GiftsProvider& gifts = services.giftsProvider();

private:
    int _made = 0;
};

} // namespace

TEST_F(Rewards, AreWorthTheirMoneyAndGold)
{
    GiftDayItem& gift = Make({{"Money", 100}, {"Bat", 1}, {"Money", 50}});
    EXPECT_EQ(gift.GetMoneyValue(), 150);
    gift.SetMoneyValue(500);
    EXPECT_EQ(gift.GetMoneyValue(), 550) << "only the first line changes";
    EXPECT_EQ(gift.GetResourceIcon(), &game.assets().Get<Sprite>("IconMoney"));
    EXPECT_EQ(Make({{"Money", 100}, {"Gold", 20}}).GetResourceIcon(), &game.assets().Get<Sprite>("IconGold"));
    EXPECT_FALSE(Make({{"shirt_teal", 1}}).IsResource());
    EXPECT_EQ(Make({}).GetDescription(game), "Gift set");
    EXPECT_EQ(Make({}, 3).GetDescription(game), "Gift set x3");
    EXPECT_EQ(Make({}, 3).GetCountOrDescription(game), "+3");
}

TEST_F(Rewards, AreGivenLineByLine)
{
    std::string message;
    std::string shown;
    const Subscription messages = services.eventMachine().OnQuickMessageWithIcon.Subscribe(
        [&](const Phrase& text, const Sprite*) { message = text.text(); });
    const Subscription hands = services.inventoryMachine().settings().inventory->OnShow.Subscribe(
        [&](const ItemObject* item) { shown = item->assetName(); });

    gifts.ApplyGifts(Make({{"Money", 100}, {"Bat", 1}}, 100), 2, false);
    EXPECT_EQ(money(), 200);
    EXPECT_EQ(message, "+200 Gift set");
    EXPECT_EQ(shown, "");
    gifts.ApplyGifts(Make({{"shirt_teal", 1}, {"Pistol", 1}}), 1, true);
    EXPECT_TRUE(services.playerProvider().IsEquipped("shirt_teal"));
    EXPECT_EQ(shown, "Pistol");
    EXPECT_THROW(gifts.ApplyGifts(Make({{"Money", 1}, {"IconMoney", 1}, {"Money", 1}}), 1, true), std::logic_error);
    EXPECT_EQ(money(), 201) << "what came before stays";
}
