#include "core/services/house_game_services.h"

#include "core/texts/ln.h"
#include "core/words.h"
#include "platform/game.h"
#include "platform/services/gameservices.h"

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
    Phrase lines;
    for (const StoreEntry& board : _boards)
    {
        const auto score = game().gameServices().scores().find(board.name);
        if (score != game().gameServices().scores().end())
            lines = lines + Ln::Get(game(), board.title, score->second / board.unit) + "\n";
    }
    _count->SetText("");
    _entries->SetText(lines);
    _nothing->SetActive(lines == Phrase());
}

void HouseGameServices::ShowAchievements()
{
    Phrase reached;
    Phrase left;
    int count = 0;
    for (const StoreEntry& achievement : _achievements)
    {
        const Phrase title = Ln::Get(game(), achievement.title, achievement.count);
        if (game().gameServices().achievements().contains(achievement.name))
        {
            reached = reached + title + "\n";
            ++count;
        }
        else
            left = left + title + "\n";
    }
    _count->SetText(Ln::Get(game(), WordIDs::achieved_count, count, int(_achievements.size())));
    _entries->SetText(reached + "<color=#7C8FA6>" + left + "</color>");
    _nothing->SetActive(false);
}

REFLECT_FIELDS(StoreEntry, name, title, count, unit)
REFLECT(HouseGameServices, Component)
{
    type.Field("page", &HouseGameServices::_page);
    type.Field("boardsTitle", &HouseGameServices::_boardsTitle);
    type.Field("achievementsTitle", &HouseGameServices::_achievementsTitle);
    type.Field("count", &HouseGameServices::_count);
    type.Field("entries", &HouseGameServices::_entries);
    type.Field("nothing", &HouseGameServices::_nothing);
    type.Field("boards", &HouseGameServices::_boards);
    type.Field("achievements", &HouseGameServices::_achievements);
}

} // namespace game
