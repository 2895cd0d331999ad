#pragma once

#include "platform/interface/ui.h"

namespace platform
{

/// The page that stands in for those of the store's game service: what has been sent to it so far.
class HouseGameServices : public Component
{
    REFLECTED(HouseGameServices)
public:
    void EachFrame() override;

private:
    Handle<Object> _page;
    Handle<Object> _boardsTitle;
    Handle<Object> _achievementsTitle;
    Handle<Label> _entries;
    /// Seen instead of an empty list.
    Handle<Object> _nothing;
    /// Their scores are sent in millionths.
    std::vector<std::string> _moneyBoards;
    /// Requests that have had their page.
    std::size_t _answered = 0;
};

} // namespace platform
