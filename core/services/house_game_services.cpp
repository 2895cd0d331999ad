/*
 * Fills one page with either the leaderboards or the achievements, from what the game service
 * holds. Every frame compares the number of pages asked for with the number answered. A difference
 * clears the old lines, builds new ones from the item template and fits the card's height to them.
 * The rules decide which achievements are listed, and the saved record gives the progress of those
 * that count something.
 */
#include "core/services/house_game_services.h"

#include "analytics/records.h"
#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/words.h"
#include "platform/game.h"
#include "platform/services/gameservices.h"

#include <algorithm>

namespace game
{

void HouseGameServices::EachFrame()
{
    const GameServices& service = game().gameServices();
    // Before the first request both are 0, so back() is not reached on an empty list. Only the
    // latest request counts: if two arrive between frames, the page is built once, for the second.
    if (service.shown().size() == _answered)
        return;
    _answered = service.shown().size();
    const bool isBoard = service.shown().back() == "leaderboards";
    _boardsTitle->SetActive(isBoard);
    _achievementsTitle->SetActive(!isBoard);
    Object& lines = _entries->object();
    // The loop ends only because Destroy takes the child out of its parent at once; a delayed
    // removal would keep it running.
    while (lines.childCount() > 0)
        lines.child(lines.childCount() - 1).Destroy();
    if (isBoard)
        ShowBoards();
    else
        ShowAchievements();
    _nothing->SetActive(lines.childCount() == 0);
    // Lines that nobody sees have no height.
    _page->SetActive(true);
    const Vector2 size = _card->size();
    const float content = std::max(_entries->size().y, _nothing->Find<Element>()->size().y);
    // The card's height without the list is what surrounds the list, and the content is added to
    // that. With a card of 600, a list of 400 and content of 300 it becomes 500; content of 900
    // would make 1100 and is cut to the tallest allowed.
    _card->SetSizeDelta({size.x, std::min(size.y - _list->size().y + content, _tallest)});
}

void HouseGameServices::ShowBoards()
{
    const auto& scores = game().gameServices().scores();
    for (const BoardTitle& board : _boards)
    {
        // A board without a score gets no line. A score of 5000 with a unit of 1000 is shown as 5.
        // The progress part is hidden, as a score has no goal to fill.
        if (const auto score = scores.find(NameOf(board.board)); score != scores.end())
            Add(board.icon, Ln::Get(game(), board.title, score->second / board.unit)).progress->SetActive(false);
    }
    _count->SetText("");
}

void HouseGameServices::ShowAchievements()
{
    int count = 0;
    // What he has reached comes first.
    for (const bool isReached : {true, false})
    {
        // Runs for both kinds of rules in each pass, so the order is: reached counters, reached
        // combinations, open counters, open combinations. It is generic because the type of the
        // rule picks the Add that builds the line.
        const auto add = [&](const auto& rules) {
            for (const auto* const rule : rules)
            {
                if (IsReached(*rule) != isReached)
                    continue;
                Add(*rule, isReached);
                // Adds 1 or 0, so only the first pass raises the number.
                count += isReached;
            }
        };
        add(_rules->counterRules);
        add(_rules->combinationRules);
    }
    _count->SetText(
        Ln::Get(game(), WordIDs::achieved_count, count, _rules->counterRules.size() + _rules->combinationRules.size()));
}

bool HouseGameServices::IsReached(const AchievementRule& rule) const
{
    // What the service holds decides, not the saved count, which may have fallen since.
    return game().gameServices().achievements().contains(NameOf(rule.dashboardName));
}

void HouseGameServices::Add(const AchievementCounterRule& rule, bool isReached)
{
    // A counter without a title of its own still gets a line, with the combination's icon and the
    // name of the achievement.
    const auto title = std::ranges::find(_counters, rule.counter, &CounterTitle::counter);
    const bool hasTitle = title != _counters.end();
    const GameServiceData& record = *ProviderContainer::Instance->saveMachine().gameServiceStorage().GetData();
    Add(hasTitle ? title->icon : _combinationIcon,
        hasTitle ? Ln::Get(game(), title->title, rule.count) : NameOf(rule.achievement))
        .ShowProgress(record.GetCount(rule.counter), rule.count, isReached);
}

void HouseGameServices::Add(const AchievementCombinationRule& rule, bool isReached)
{
    int reached = 0;
    int each = 0;
    // Progress here is the number of parts reached: with two of three parts done the line shows 2
    // of 3. The title takes the count of the last part found, which stands for all as the parts
    // ask for as much.
    for (const AchievementCounterRule* const part : _rules->counterRules)
    {
        if (std::ranges::count(rule.combination, part->achievement) == 0)
            continue;
        reached += IsReached(*part);
        each = part->count;
    }
    Add(_combinationIcon, Ln::Get(game(), _combination, each))
        .ShowProgress(reached, int(rule.combination.size()), isReached);
}

GameServicesItem& HouseGameServices::Add(const Sprite* icon, const Phrase& title)
{
    GameServicesItem& item = object().world().Instantiate(_itemTemplate, &_entries->object());
    item.iconImage->SetSprite(icon);
    item.titleText->SetText(title);
    // A board's line never goes through ShowProgress, so the mark has to be off from the start.
    item.reachedState->SetActive(false);
    return item;
}

void GameServicesItem::ShowProgress(int count, int total, bool isReached)
{
    // Money is spent again.
    const int shown = isReached ? total : Clamp(count, 0, total);
    // With a total of 500, a reached achievement whose count fell to 300 shows 500, and an open
    // one with 700 is held at 500. The total is the divisor and has to be above 0.
    progressSlider->SetValue(float(shown) / float(total));
    counterText->SetText(Strings::GetCounter(shown, total));
    reachedState->SetActive(isReached);
}

REFLECT_FIELDS(CounterTitle, counter, title, icon)
REFLECT_FIELDS(BoardTitle, board, title, unit, icon)
REFLECT(GameServicesItem, Component)
{
    FIELDS(GameServicesItem, iconImage, titleText, progress, progressSlider, counterText, reachedState)
}
REFLECT(HouseGameServices, Component)
{
    type.Field("page", &HouseGameServices::_page);
    type.Field("card", &HouseGameServices::_card);
    type.Field("tallest", &HouseGameServices::_tallest);
    type.Field("boardsTitle", &HouseGameServices::_boardsTitle);
    type.Field("achievementsTitle", &HouseGameServices::_achievementsTitle);
    type.Field("count", &HouseGameServices::_count);
    type.Field("list", &HouseGameServices::_list);
    type.Field("entries", &HouseGameServices::_entries);
    type.Field("itemTemplate", &HouseGameServices::_itemTemplate);
    type.Field("nothing", &HouseGameServices::_nothing);
    type.Field("rules", &HouseGameServices::_rules);
    type.Field("counters", &HouseGameServices::_counters);
    type.Field("combination", &HouseGameServices::_combination);
    type.Field("combinationIcon", &HouseGameServices::_combinationIcon);
    type.Field("boards", &HouseGameServices::_boards);
}

} // namespace game
