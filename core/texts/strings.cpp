/*
 * Turns numbers, times and prices into text for display. Fixed formats such as money and counters
 * come back as plain strings, while wording that depends on the language goes through Ln and comes
 * back as a Phrase, which can take another Phrase as an argument. Small helpers share the handling
 * of signs, hours and blanks. GetPriceBeforeDiscount has the most logic: it studies how a given
 * price is written and writes another amount after that pattern.
 */
#include "core/texts/strings.h"

#include "core/texts/ln.h"
#include "core/words.h"
#include "platform/game.h"

#include <algorithm>

namespace game
{
namespace
{

// Widened first, because the lowest int has no positive counterpart in 32 bits: -2147483648 gives
// 2147483648.
std::string Magnitude(int amount) { return std::to_string(std::abs(std::int64_t(amount))); }

std::string SignedMoney(int amount, bool includePlusSign, const std::string& magnitude)
{
    // The sign stands before the dollar, as in -$50. Zero gets no sign, even when a plus is asked
    // for.
    const char* const sign = amount < 0 ? "-" : amount > 0 && includePlusSign ? "+" : "";
    return std::string(sign) + "$" + magnitude;
}

// Expects an amount without its sign, as a negative one would count as below 1000 and stay
// unshortened. 999 stays whole, while 1500 becomes 1.5 with a k.
std::string InternalFormatMoneyShort(std::int64_t amount)
{
    if (amount < 1000)
        return std::to_string(amount);
    return ToText(float(amount) / 100 / 10) + "k";
}

// Days are folded into the hours instead of being dropped: 2 days and 3 hours give 51.
std::string TotalHours(TimeSpan span) { return TwoDigits(std::int64_t(span.totalHours())); }

/// A blank as price texts hold it: plain, no-break or narrow no-break. Returns its length in bytes.
std::size_t BlankAt(std::string_view text)
{
    for (const std::string_view blank : {" ", "\t", "\u00a0", "\u202f", "\u2009"})
    {
        if (text.starts_with(blank))
            return blank.size();
    }
    return 0;
}

void ReplaceAll(std::string& text, std::string_view from, std::string_view to)
{
    // The search goes on behind the inserted text, so a replacement that contains the searched
    // text is not replaced again. The searched text must not be empty, or the loop would not end.
    for (std::size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
}

} // namespace

// Zero counts as positive here and gives +0, unlike in FormatMoney.
std::string Strings::FormatAmountSigned(int amount) { return (amount < 0 ? "-" : "+") + Magnitude(amount); }

std::string Strings::FormatMoney(int amount, bool includePlusSign)
{
    return SignedMoney(amount, includePlusSign, Magnitude(amount));
}

std::string Strings::FormatMoneyShort(int amount, bool includePlusSign)
{
    // The sign is taken from the original amount and the shortening from its magnitude, so a loss
    // is shortened like a gain of the same size.
    return SignedMoney(amount, includePlusSign, InternalFormatMoneyShort(std::abs(std::int64_t(amount))));
}

std::string Strings::FormatGreen(std::string_view text) { return Format("<color=green>{0}</color>", text); }
Phrase Strings::FormatDistance(Game& game, int metres) { return Ln::Get(game, WordIDs::distance_metres, metres); }
std::string Strings::GetCounter(int current, int total) { return Format("{0}/{1}", current, total); }
std::string Strings::GetXp(int xp, int requiredXp) { return Format("{0}/{1} XP", xp, requiredXp); }
std::string Strings::GetPositiveSignedCount(int count) { return Format("+{0}", count); }

std::string Strings::GetPositiveSignedSeparatedCount(int count)
{
    // 1234567 gives +1 234 567.
    return "+" + IntExtensions::ToSeparatedDigits(count, 3, " ");
}

std::string Strings::GetPercents(int percents) { return Format("{0}%", percents); }
std::string Strings::GetNegativePercents(int percents) { return Format("-{0}%", percents); }
std::string Strings::GetXMultiplier(int multiplier) { return Format("x{0}", multiplier); }
// Levels are counted from 0 and shown from 1; GetBpLevelFull and GetBattlePassRewardRequiredLevel
// shift them the same way.
std::string Strings::GetBpLevelShort(int level) { return std::to_string(level + 1); }
std::string Strings::FireRate(float rate) { return ToText(rate, 2); }

std::string Strings::FormatTime(int hours, int minutes) { return TwoDigits(hours) + ":" + TwoDigits(minutes); }

// The hours can pass 24, so a span of several days still shows in full.
std::string Strings::GetRemainingTimeHms(TimeSpan span)
{
    return TotalHours(span) + ":" + TwoDigits(span.minutes()) + ":" + TwoDigits(span.seconds());
}

// Takes the minutes and seconds parts of the span and leaves hours out, so it suits spans below an
// hour.
std::string Strings::GetRemainingTimeMS(TimeSpan span)
{
    return TwoDigits(span.minutes()) + ":" + TwoDigits(span.seconds());
}

std::string Strings::GetRemainingTimeMS(float totalSeconds)
{
    // Part seconds are cut and negative times become 00:00. The minutes do not wrap at 60: 75.9
    // gives 01:15 and 3725 gives 62:05.
    const int seconds = std::max(FloorToInt(totalSeconds), 0);
    return TwoDigits(seconds / 60) + ":" + TwoDigits(seconds % 60);
}

Phrase Strings::GetShortTimer(Game& game, TimeSpan span)
{
    // From one full day on, the minutes give way to the days: 26 hours and 30 minutes pass 01 and
    // 02, while 5 hours and 30 minutes pass 05 and 30.
    if (span.days() > 0)
        return Ln::Get(game, WordIDs::time_short_days_hours, TwoDigits(span.days()), TwoDigits(span.hours()));
    return Ln::Get(game, WordIDs::time_short_hours_minutes, TwoDigits(span.hours()), TwoDigits(span.minutes()));
}

Phrase Strings::GetRemainingTimeTillEnd(Game& game, TimeSpan span)
{
    return Ln::Get(game, WordIDs::title_time_remaining, TwoDigits(span.days()), TwoDigits(span.hours()),
                   TwoDigits(span.minutes()));
}

Phrase Strings::GetEndsInTime(Game& game, TimeSpan span)
{
    return Ln::Get(game, WordIDs::title_ends_in, TwoDigits(span.days()), TwoDigits(span.hours()),
                   TwoDigits(span.minutes()));
}

Phrase Strings::GetExpiresInTime(Game& game, TimeSpan span)
{
    // This wording has no place for days, so they go into the hours through TotalHours.
    return Ln::Get(game, WordIDs::title_expires_in_time, TotalHours(span), TwoDigits(span.minutes()),
                   TwoDigits(span.seconds()));
}

Phrase Strings::GetTitleWithCounter(Game& game, WordIDs title, int current, int required)
{
    return Phrase::Of("{0} <color={1}>{2}/{3}</color>", Ln::Get(game, title), current == required ? "green" : "yellow",
                      current, required);
}

Phrase Strings::GetBattlePassFeature(Game& game, WordIDs title, std::string_view amount)
{
    // Without an amount the title stands alone, with no empty colour tags or leading blank.
    if (amount.empty())
        return Ln::Get(game, title);
    return Phrase::Of("<color=#F5FF86>{0}</color> {1}", amount, Ln::Get(game, title));
}

Phrase Strings::GetDriftStuntTitle(Game& game) { return Ln::Get(game, WordIDs::stunt_drift); }
Phrase Strings::GetJumpStuntTitle(Game& game) { return Ln::Get(game, WordIDs::stunt_jump); }

Phrase Strings::GetOfferValuePercent(Game& game, int percent)
{
    return Ln::Get(game, WordIDs::offer_value_percent, percent);
}

Phrase Strings::GetCollectedCardsCount(Game& game, int collected, int total)
{
    return Ln::Get(game, WordIDs::cards_collected, collected, total);
}

Phrase Strings::GetLevel(Game& game, int level) { return Ln::Get(game, WordIDs::level_num, level); }
Phrase Strings::GetBpLevelFull(Game& game, int level) { return Ln::Get(game, WordIDs::level_num, level + 1); }
Phrase Strings::GetDayTitle(Game& game, int day) { return Ln::Get(game, WordIDs::gifts_day, day); }

Phrase Strings::GetRentedCountTitle(Game& game, int count) { return Ln::Get(game, WordIDs::title_rented_count, count); }

Phrase Strings::GetRentStarted(Game& game, WordIDs item)
{
    // The item's name is looked up as a phrase of its own and then fills the placeholder of the
    // sentence.
    return Ln::Get(game, WordIDs::title_rent_started, Ln::Get(game, item));
}

Phrase Strings::GetRentFinished(Game& game, WordIDs item)
{
    return Ln::Get(game, WordIDs::title_rent_finished, Ln::Get(game, item));
}

Phrase Strings::TakeX(Game& game, int count) { return Ln::Get(game, WordIDs::button_take_x, count); }
Phrase Strings::HealthRestore(Game& game, int amount) { return Ln::Get(game, WordIDs::food_restore, amount); }

Phrase Strings::GetRequiredVotes(Game& game, int total)
{
    return Ln::Get(game, WordIDs::title_votes_out_of_count, total);
}

Phrase Strings::GetPlayerVotedTimes(Game& game, int times) { return Ln::Get(game, WordIDs::title_voted_times, times); }

Phrase Strings::GetVoteButtonText(Game& game, int score) { return Ln::Get(game, WordIDs::title_vote, score); }

Phrase Strings::GetFilledToPercents(Game& game, float percents)
{
    return Ln::Get(game, WordIDs::title_filled_to_percents, ToText(percents, 3));
}

Phrase Strings::GetAvailableHamsterCodes(Game& game, int count)
{
    return Ln::Get(game, WordIDs::hamster_codes_available_cnt, count);
}

Phrase Strings::GetBattlePassTitle(Game& game, int number, WordIDs title)
{
    return Ln::Get(game, WordIDs::title_season, number, Ln::Get(game, title));
}

Phrase Strings::GetBattlePassRewardRequiredLevel(Game& game, int level)
{
    return Ln::Get(game, WordIDs::bp_message_reach_level_num, std::to_string(level + 1));
}

Phrase Strings::GetBattlePassActivationRequired(Game& game) { return Ln::Get(game, WordIDs::bp_message_activate_pass); }

Phrase Strings::GetYourBpLevelIs(Game& game, int level) { return Ln::Get(game, WordIDs::bp_title_your_level, level); }

Phrase Strings::GetYouWillReceiveRewards(Game& game, int count)
{
    return Ln::Get(game, WordIDs::bp_title_you_will_get_n_rewards, count);
}

Phrase Strings::GetRewardsMultiplyByX(Game& game, int multiplier)
{
    return Ln::Get(game, WordIDs::button_rewards_multy, multiplier);
}

std::string Strings::GetLocalDateFormat(const std::string& dateTime, std::string_view inputFormat,
                                        std::string_view outputFormat)
{
    const std::optional<DateTime> date = ParseDate(dateTime, inputFormat);
    // A date that does not match the input format is returned unchanged, so the player sees the
    // raw text and not a gap.
    return date ? ToText(*date, outputFormat) : dateTime;
}

std::string Strings::GetDatesPeriod(const std::string& startDateTime, const std::string& finishDateTime)
{
    const auto shorten = [](const std::string& date) {
        // Each end is shortened on its own: if one cannot be read, it appears as given beside the
        // other.
        return GetLocalDateFormat(date, "dd-MM-yyyy HH:mm:ss", "dd/MM/yyyy");
    };
    return Format("{0} - {1}", shorten(startDateTime), shorten(finishDateTime));
}

// Writes oldPrice in the style of price, keeping what surrounds the number. With "1 234,56 €" and
// 2469.12, the number found is "1 234,56", its comma has two digits behind it and its blank
// separates groups, so the result is "2 469,12 €".
std::string Strings::GetPriceBeforeDiscount(std::string_view price, Decimal oldPrice)
{
    const std::size_t begin = price.find_first_of("0123456789");
    // With no digit there is no style to follow, and the old price is returned alone with two
    // decimals.
    if (begin == std::string_view::npos)
        return oldPrice.ToText(2);
    // The number runs over digits, marks and blanks; the blanks behind it stay where they are.
    std::size_t end = begin;
    std::size_t next = begin;
    std::string_view blankInside;
    std::string_view blank;
    while (next < price.size())
    {
        if (const std::size_t length = BlankAt(price.substr(next)))
        {
            blank = price.substr(next, length);
            next += length;
            continue;
        }
        if (std::string_view("0123456789.,").find(price[next]) == std::string_view::npos)
            break;
        // A blank counts as a group mark once a digit or mark follows it. The one before a
        // trailing currency sign therefore stays outside the number, as end has not moved past it.
        if (!blank.empty())
            blankInside = blank;
        end = ++next;
    }
    const std::string_view number = price.substr(begin, end - begin);

    const std::size_t mark = number.find_last_of(".,");
    const bool hasMark = mark != std::string_view::npos;
    const bool hasBoth = number.find('.') != std::string_view::npos && number.find(',') != std::string_view::npos;
    // One kind of mark before groups of three, as in ¥1,234: such a price has no decimals.
    const std::size_t behind = hasMark ? number.size() - mark - 1 : 0;
    // A single kind of mark separates groups if it has three digits behind it or occurs more than
    // once: 1,234 is whole, 4.99 is not. Without a mark, behind is 0 and the test stops before
    // number[mark] is read.
    const bool isWhole = !hasBoth && (behind == 0 || behind == 3 || number.find(number[mark]) != mark);

    const std::string_view decimalMark = hasMark && !hasBoth ? number.substr(mark, 1) : ".";
    // When the price shows no grouping, the choice depends on decimals: after "$4.99" an amount of
    // 1234.5 becomes "$1 234.50", while after "$5" an amount of 1234 becomes "$1234".
    std::string_view groupMark = hasBoth ? "," : " ";
    if (isWhole && hasMark && behind > 0)
        groupMark = number.substr(mark, 1);
    else if (!hasBoth && !blankInside.empty())
        groupMark = blankInside;
    else if (isWhole)
        groupMark = "";
    // All decimals of the old price, so that a whole one is cut and not rounded.
    std::string text = oldPrice.ToText(isWhole ? 12 : int(behind), "\n");
    if (isWhole)
        text.resize(text.find('.'));
    ReplaceAll(text, ".", decimalMark);
    // The newline holds the places of the group marks until now. It cannot be confused with a
    // digit or the decimal mark, so the two replacements do not disturb each other.
    ReplaceAll(text, "\n", groupMark);
    return std::string(price.substr(0, begin)) + text + std::string(price.substr(end));
}

std::string Strings::GetRandomString(Game& game, int length)
{
    constexpr std::string_view Characters = "abcdefghijklmnopqrstuvwxyz0123456789";
    std::string text;
    // Draws one of the 36 characters for each place; a length of zero or less gives an empty text.
    for (int i = 0; i < length; ++i)
        text += Characters[std::size_t(game.random().Index(int(Characters.size())))];
    return text;
}

std::string Strings::GetRandomClientId(Game& game)
{
    // The five leading characters are drawn anew on each call, so a caller that needs the same id
    // again has to keep it.
    return GetRandomString(game, 5) + "_" + game.process().deviceId();
}

std::string IntExtensions::ToSeparatedDigits(int number, int position, std::string_view separator)
{
    std::string text = std::to_string(number);
    // Keeps a separator from landing right behind the minus: -123 stays as it is.
    const int first = number < 0 ? 1 : 0;
    // Works from the right, so an insertion does not move the places still to come. In 1234567
    // with groups of three it inserts at 4, then at 1, giving 1 234 567. A position of zero or
    // less leaves the number undivided, where the loop would otherwise not advance.
    for (int at = int(text.size()) - position; position > 0 && at > first; at -= position)
        text.insert(std::size_t(at), separator);
    return text;
}

} // namespace game
