#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/data/assets.h"

#include <string>
#include <vector>

namespace platform
{
class Sprite;
}

namespace game
{

struct DayContent
{
    REFLECTED(DayContent)
    Asset* item = nullptr;
    int count = 0;
};

/// A reward: what the player gets, and how it is shown.
class GiftDayItem : public Asset
{
    REFLECTED(GiftDayItem)
public:
    Sprite* icon = nullptr;
    WordIDs description = WordIDs::empty_string;
    /// Shown in place of the description when above 0.
    int descriptionCount = 0;
    std::vector<DayContent> items;

    std::string GetCountOrDescription(Game& game) const;
};

} // namespace game
