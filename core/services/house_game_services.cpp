#include "core/services/house_game_services.h"

#include "core/texts/ln.h"
#include "core/words.h"
#include "platform/game.h"
#include "platform/services/gameservices.h"

#include <algorithm>

namespace game
{

void HouseGameServices::EachFrame()
{
    const GameServices& service = game().gameServices();
    if (service.shown().size() == _answered)
        return;
    _answered = service.shown().size();
    const bool isBoard = service.shown().back() == "leaderboards";
    _boardsTitle->SetActive(isBoard);
    _achievementsTitle->SetActive(!isBoard);
    if (isBoard)
        ShowBoards();
    else
        ShowAchievements();
    _page->SetActive(true);
}

void HouseGameServices::ShowBoards()
{
    const auto& scores = game().gameServices().scores();
    Phrase lines;
    for (const BoardTitle& board : _boards)
    {
        if (const auto score = scores.find(NameOf(board.board)); score != scores.end())
            lines = lines + Ln::Get(game(), board.title, score->second / board.unit) + "\n";
    }
    _count->SetText("");
    _entries->SetText(lines);
    _nothing->SetActive(lines == Phrase());
}

void HouseGameServices::ShowAchievements()
{
    const auto& taken = game().gameServices().achievements();
    Phrase reached;
    Phrase left;
    int count = 0;
    const auto write = [&](const auto& rules) {
        for (const auto* const rule : rules)
        {
            const bool isReached = taken.contains(NameOf(rule->dashboardName));
            count += isReached;
            Phrase& lines = isReached ? reached : left;
            lines = lines + TitleOf(*rule) + "\n";
        }
    };
    write(_rules->counterRules);
    write(_rules->combinationRules);
    _count->SetText(
        Ln::Get(game(), WordIDs::achieved_count, count, _rules->counterRules.size() + _rules->combinationRules.size()));
    _entries->SetText(reached + "<color=#7C8FA6>" + left + "</color>");
    _nothing->SetActive(false);
}

Phrase HouseGameServices::TitleOf(const AchievementCounterRule& rule) const
{
    const auto title = std::ranges::find(_counters, rule.counter, &CounterTitle::counter);
    return title == _counters.end() ? NameOf(rule.achievement) : Ln::Get(game(), title->title, rule.count);
}

Phrase HouseGameServices::TitleOf(const AchievementCombinationRule& rule) const
{
    const auto part = std::ranges::find_if(_rules->counterRules, [&](const AchievementCounterRule* one) {
        return std::ranges::count(rule.combination, one->achievement) > 0;
    });
    return Ln::Get(game(), _combination, part == _rules->counterRules.end() ? 0 : (*part)->count);
}

REFLECT_FIELDS(CounterTitle, counter, title)
REFLECT_FIELDS(BoardTitle, board, title, unit)
REFLECT(HouseGameServices, Component)
{
    type.Field("page", &HouseGameServices::_page);
    type.Field("boardsTitle", &HouseGameServices::_boardsTitle);
    type.Field("achievementsTitle", &HouseGameServices::_achievementsTitle);
    type.Field("count", &HouseGameServices::_count);
    type.Field("entries", &HouseGameServices::_entries);
    type.Field("nothing", &HouseGameServices::_nothing);
    type.Field("rules", &HouseGameServices::_rules);
    type.Field("counters", &HouseGameServices::_counters);
    type.Field("combination", &HouseGameServices::_combination);
    type.Field("boards", &HouseGameServices::_boards);
}

} // namespace game
