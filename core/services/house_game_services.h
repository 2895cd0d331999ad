#pragma once

#include "core/word_ids.h"
#include "platform/interface/ui.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game
{

/// An achievement or a board, as the store's game service lists it.
struct StoreEntry
{
    REFLECTED(StoreEntry)
    /// By which the service knows it.
    std::string name;
    /// Takes `count`, or the board's score.
    WordIDs title = NoText;
    int count = 0;
    /// What one of the title's units is in the service's score.
    int unit = 1;
};

/// The page that stands in for those of the store's game service: what has been sent to it so far, and what is left.
class HouseGameServices : public Component
{
    REFLECTED(HouseGameServices)
public:
    void EachFrame() override;

private:
    void ShowBoards();
    void ShowAchievements();

    Handle<Object> _page;
    Handle<Object> _boardsTitle;
    Handle<Object> _achievementsTitle;
    /// How many there are.
    Handle<Label> _count;
    Handle<Label> _entries;
    /// Seen instead of an empty list.
    Handle<Object> _nothing;
    std::vector<StoreEntry> _boards;
    std::vector<StoreEntry> _achievements;
    /// Requests that have had their page.
    std::size_t _answered = 0;
};

} // namespace game
