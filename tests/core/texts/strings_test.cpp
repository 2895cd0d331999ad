/*
 * Checks how numbers, money, times and prices become text, how phrases are filled in for the
 * chosen language, and how spans of time are counted. The plain formatters are called without a
 * game, while the phrases need one with its assets and a language set first. A phrase handed to a
 * label stays tied to the language, so the label's text changes with it until plain text takes the
 * phrase's place.
 */
#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/time/times.h"
#include "core/words.h"
#include "platform/game.h"
#include "platform/interface/ui.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

TEST(Strings, WriteNumbersAndTimesAsTheGameShowsThem)
{
    EXPECT_EQ(Strings::FormatAmountSigned(0), "+0");
    // The lowest int has no positive counterpart, so the sign can't be made by negating the
    // number.
    EXPECT_EQ(Strings::FormatAmountSigned(std::numeric_limits<int>::min()), "-2147483648");
    EXPECT_EQ(Strings::FormatMoney(-50, true), "-$50");
    EXPECT_EQ(Strings::FormatMoney(50, true), "+$50");
    EXPECT_EQ(Strings::FormatMoney(0, true), "$0");
    EXPECT_EQ(Strings::FormatMoneyShort(999, false), "$999");
    EXPECT_EQ(Strings::FormatMoneyShort(-2500, false), "-$2.5k");
    EXPECT_EQ(Strings::FormatMoneyShort(1234567, false), "$1234.567k");
    EXPECT_EQ(Strings::FormatMoneyShort(2000000, true), "+$2000k");
    // 0.125 is exact in binary, so this is a true tie: it goes up to 0.13, where rounding half to
    // even would give 0.12.
    EXPECT_EQ(Strings::FireRate(0.125f), "0.13");
    EXPECT_EQ(Strings::GetPositiveSignedSeparatedCount(1234567), "+1 234 567");
    EXPECT_EQ(IntExtensions::ToSeparatedDigits(999, 3, " "), "999");
    EXPECT_EQ(Strings::GetRemainingTimeMS(605.9f), "10:05");
    EXPECT_EQ(Strings::GetRemainingTimeMS(-0.1f), "00:00");
    // 3723 s is 1 h 2 min 3 s, and this form leaves the hour out.
    EXPECT_EQ(Strings::GetRemainingTimeMS(TimeSpan{3723}), "02:03");
    EXPECT_EQ(Strings::GetRemainingTimeHms({100 * 3600 + 5 * 60 + 3}), "100:05:03");
    EXPECT_EQ(Strings::GetDatesPeriod("01-03-2025 10:00:00", "bad"), "01/03/2025 - bad");
}

TEST(Strings, WriteAnOldPriceInTheStyleOfTheNewOne)
{
    // The sample lends its currency sign, its separators and its number of decimals. "Rp 15.000"
    // has no decimals, so 30000.9 is cut to 30.000 and not rounded up; a sample without digits
    // gives a bare number with two decimals.
    for (const auto& [price, old, result] :
         {std::tuple("$4.99", 9.98, "$9.98"), std::tuple("4,99 €", 9.98, "9,98 €"),
          std::tuple("4,99\u00a0€", 9.98, "9,98\u00a0€"), std::tuple("1.234,56 €", 2469.12, "2,469.12 €"),
          std::tuple("149 €", 298.0, "298 €"), std::tuple("free", 1.5, "1.50"), std::tuple("", 2.0, "2.00"),
          std::tuple("¥1,234", 2468.0, "¥2,468"), std::tuple("Rp 15.000", 30000.9, "Rp 30.000"),
          std::tuple("1 290 ₽", 12580.0, "12 580 ₽"), std::tuple("₫1.200.000", 2400000.0, "₫2.400.000"),
          std::tuple("99,90 kr", 1199.8, "1 199,80 kr")})
        EXPECT_EQ(Strings::GetPriceBeforeDiscount(price, Decimal(old)), result) << price;
}

TEST(Strings, FillLocalisedPhrases)
{
    Game game({.assets = ASSETS_FOLDER});
    game.localisation().SetLanguage(Language::English);
    EXPECT_EQ(Strings::GetShortTimer(game, {86400 + 5 * 3600}), "01d 05h");
    EXPECT_EQ(Strings::GetShortTimer(game, {86400 - 60}), "23h 59m");
    EXPECT_EQ(Strings::GetTitleWithCounter(game, WordIDs::buy, 2, 3), "Buy <color=yellow>2/3</color>");
    // The level passed in counts from zero here, while GetLevel shows its number unchanged.
    EXPECT_EQ(Strings::GetBpLevelFull(game, 4), "Level 5");
    EXPECT_EQ(Strings::GetFilledToPercents(game, 33.3333f), "Filled to 33.333%");
    EXPECT_EQ(Strings::GetRandomString(game, 0), "");
    EXPECT_EQ(Strings::GetRandomString(game, 5).size(), 5u);
}

TEST(Strings, FollowTheLanguageOnTheirLabels)
{
    Game game({.assets = ASSETS_FOLDER});
    game.localisation().SetLanguage(Language::English);
    Label& label = game.world().Create("Sign").Add<Label>();
    const Phrase phrase = Strings::GetTitleWithCounter(game, WordIDs::buy, 1, 2) + ": " + Strings::GetLevel(game, 3);
    label.SetText(phrase);
    EXPECT_EQ(label.text(), "Buy <color=yellow>1/2</color>: Level 3");
    game.localisation().SetLanguage(Language::German);
    EXPECT_EQ(label.text(), "Kaufen <color=yellow>1/2</color>: Stufe 3");
    label.SetText("Plain");
    game.localisation().SetLanguage(Language::English);
    EXPECT_EQ(label.text(), "Plain");
    label.SetText(phrase);
    EXPECT_EQ(label.text(), "Buy <color=yellow>1/2</color>: Level 3");
}

TEST(Times, CountFromNeverAsNothing)
{
    Game game;
    game.clock().SetUnixTime(1000000);
    EXPECT_EQ(Times::GetElapsed(game.clock(), 999990), 10);
    EXPECT_EQ(Times::GetElapsed(game.clock(), 0), 0);
    EXPECT_EQ(Times::GetRemainingSecondsFromStartToLastDay(game.clock(), 0, 2), 172800);
    // 30000 days are 2592000000 s, more than a 32-bit int holds; 1000 s of them have passed since
    // 999000.
    EXPECT_EQ(Times::GetRemainingSecondsFromStartToLastDay(game.clock(), 999000, 30000), 2592000000 - 1000);
    // 1000000 itself leaves 100 when divided by 900, so the time of day must have been cut off.
    EXPECT_EQ(Times::UtcNowDateSeconds(game.clock()) % 900, 0);
}

} // namespace
