/*
 * Watches the list of requested pages and, when it has grown, fills one page from the service's
 * tables and shows it. The text is built at that moment, so later submissions appear only with the
 * next request.
 */
#include "platform/services/house_game_services.h"

#include "platform/base/text.h"
#include "platform/game.h"
#include "platform/services/gameservices.h"

#include <algorithm>

namespace platform
{
namespace
{

constexpr std::int64_t MoneyUnit = 1'000'000;

/// "TaxiLevel2" as "Taxi level 2".
std::string ToWords(std::string_view name)
{
    // A capital or digit starts a new word, and capitals after the first letter become small.
    std::string words;
    for (const char letter : name)
    {
        const bool isCapital = letter >= 'A' && letter <= 'Z';
        if (!words.empty() && (isCapital || (letter >= '0' && letter <= '9')))
            words += ' ';
        words += isCapital && !words.empty() ? char(letter - 'A' + 'a') : letter;
    }
    return words;
}

} // namespace

void HouseGameServices::EachFrame()
{
    const GameServices& service = game().gameServices();
    if (service.shown().size() == _answered)
        return;
    // Taking over the count rather than adding one lets several requests within a frame end in a
    // single page, the one asked for last.
    _answered = service.shown().size();
    const bool isBoard = service.shown().back() == "leaderboards";
    _boardsTitle->SetActive(isBoard);
    _achievementsTitle->SetActive(!isBoard);
    std::string lines;
    if (isBoard)
    {
        for (const auto& [name, score] : service.scores())
        {
            // Whole units only: 2,500,000 is shown as 2.
            const bool isMoney = std::ranges::find(_moneyBoards, name) != _moneyBoards.end();
            lines += Format("{0}: {1}\n", name, isMoney ? score / MoneyUnit : score);
        }
    }
    else
    {
        // The cast drops the fraction, so 99.9 reads 99% and not yet 100%.
        for (const auto& [name, progress] : service.achievements())
            lines += Format("{0}: {1}%\n", ToWords(name), std::int64_t(progress));
    }
    _entries->SetText(lines);
    _nothing->SetActive(lines.empty());
    _page->SetActive(true);
}

REFLECT(HouseGameServices, Component)
{
    type.Field("page", &HouseGameServices::_page);
    type.Field("boardsTitle", &HouseGameServices::_boardsTitle);
    type.Field("achievementsTitle", &HouseGameServices::_achievementsTitle);
    type.Field("entries", &HouseGameServices::_entries);
    type.Field("nothing", &HouseGameServices::_nothing);
    type.Field("moneyBoards", &HouseGameServices::_moneyBoards);
}

} // namespace platform
