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

class ItemObject;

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

/// A reward that counts as given while the player owns its marker, which is among its items.
class GiftPickupItem : public Asset
{
    REFLECTED(GiftPickupItem)
public:
    ItemObject* item = nullptr;
    GiftDayItem* gift = nullptr;
};

} // namespace game
