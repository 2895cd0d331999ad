#include "platform/services/house_game_services.h"

#include "platform/base/text.h"
#include "platform/game.h"
#include "platform/services/gameservices.h"

namespace platform
{
namespace
{

template <class Value>
std::string Lines(const std::map<std::string, Value>& entries, const char* format)
{
    std::string lines;
    for (const auto& [name, value] : entries)
        lines += Format(format, name, std::int64_t(value));
    return lines;
}

} // namespace

void HouseGameServices::EachFrame()
{
    const GameServices& service = game().gameServices();
    if (service.shown().size() == _answered)
        return;
    _answered = service.shown().size();
    const bool isBoard = service.shown().back() == "leaderboards";
    _title->SetText(isBoard ? "Leaderboards" : "Achievements");
    const std::string lines =
        isBoard ? Lines(service.scores(), "{0}: {1}\n") : Lines(service.achievements(), "{0}: {1}%\n");
    _entries->SetText(lines);
    _nothing->SetActive(lines.empty());
    _page->SetActive(true);
}

REFLECT(HouseGameServices, Component)
{
    type.Field("page", &HouseGameServices::_page);
    type.Field("title", &HouseGameServices::_title);
    type.Field("entries", &HouseGameServices::_entries);
    type.Field("nothing", &HouseGameServices::_nothing);
}

} // namespace platform
