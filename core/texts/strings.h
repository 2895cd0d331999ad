#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/data/phrase.h"

#include <string>
#include <string_view>

namespace platform
{
class Game;
}

namespace game
{

/// Every number and time that the game shows, and the localised phrases that take them.
class Strings
{
public:
    // ---- Numbers

    static std::string FormatAmountSigned(int amount);
    static std::string FormatMoney(int amount, bool includePlusSign);
    /// From 1,000 on in thousands, as in $1.234k.
    static std::string FormatMoneyShort(int amount, bool includePlusSign);
    static std::string FormatGreen(std::string_view text);
    static std::string GetCounter(int current, int total);
    static std::string GetXp(int xp, int requiredXp);
    static std::string GetPositiveSignedCount(int count);
    /// In groups of three, as in +1 234 567.
    static std::string GetPositiveSignedSeparatedCount(int count);
    static std::string GetPercents(int percents);
    static std::string GetNegativePercents(int percents);
    static std::string GetXMultiplier(int multiplier);
    /// Battle-pass levels are stored from 0 and shown from 1.
    static std::string GetBpLevelShort(int level);
    static std::string FireRate(float rate);

    // ---- Times

    static std::string FormatTime(int hours, int minutes);
    static std::string GetRemainingTimeHms(TimeSpan span);
    static std::string GetRemainingTimeMS(TimeSpan span);
    static std::string GetRemainingTimeMS(float totalSeconds);
    static Phrase GetShortTimer(Game& game, TimeSpan span);
    static Phrase GetRemainingTimeTillEnd(Game& game, TimeSpan span);
    static Phrase GetEndsInTime(Game& game, TimeSpan span);
    static Phrase GetExpiresInTime(Game& game, TimeSpan span);

    // ---- Localised phrases

    static Phrase FormatDistance(Game& game, int metres);
    static Phrase GetTitleWithCounter(Game& game, WordIDs title, int current, int required);
    static Phrase GetBattlePassFeature(Game& game, WordIDs title, std::string_view amount);
    static Phrase GetDriftStuntTitle(Game& game);
    static Phrase GetJumpStuntTitle(Game& game);
    static Phrase GetOfferValuePercent(Game& game, int percent);
    static Phrase GetCollectedCardsCount(Game& game, int collected, int total);
    static Phrase GetLevel(Game& game, int level);
    static Phrase GetBpLevelFull(Game& game, int level);
    static Phrase GetDayTitle(Game& game, int day);
    static Phrase GetRentedCountTitle(Game& game, int count);
    static Phrase GetRentStarted(Game& game, WordIDs item);
    static Phrase GetRentFinished(Game& game, WordIDs item);
    /// As in "+2 Gold".
    static Phrase GetGain(int count, const Phrase& name) { return Phrase::Of("+{0} {1}", count, name); }
    static Phrase TakeX(Game& game, int count);
    static Phrase HealthRestore(Game& game, int amount);
    static Phrase GetRequiredVotes(Game& game, int total);
    static Phrase GetPlayerVotedTimes(Game& game, int times);
    static Phrase GetVoteButtonText(Game& game, int score);
    static Phrase GetFilledToPercents(Game& game, float percents);
    static Phrase GetAvailableHamsterCodes(Game& game, int count);
    static Phrase GetBattlePassTitle(Game& game, int number, WordIDs title);
    static Phrase GetBattlePassRewardRequiredLevel(Game& game, int level);
    static Phrase GetBattlePassActivationRequired(Game& game);
    static Phrase GetYourBpLevelIs(Game& game, int level);
    static Phrase GetYouWillReceiveRewards(Game& game, int count);
    static Phrase GetRewardsMultiplyByX(Game& game, int multiplier);

    // ---- Dates, prices and random texts

    /// A date that does not read as `inputFormat` comes back unchanged.
    static std::string GetLocalDateFormat(const std::string& dateTime, std::string_view inputFormat,
                                          std::string_view outputFormat);
    static std::string GetDatesPeriod(const std::string& startDateTime, const std::string& finishDateTime);
    /// The old price in the style of a price text that the store has formatted.
    static std::string GetPriceBeforeDiscount(std::string_view localizedPriceString, Decimal oldPrice);
    static std::string GetRandomString(Game& game, int length);
    static std::string GetRandomClientId(Game& game);
};

class IntExtensions
{
public:
    /// The separator before every group of so many digits, counted from the right.
    static std::string ToSeparatedDigits(int number, int position, std::string_view separator);
};

} // namespace game
