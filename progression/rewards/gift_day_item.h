#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "flow/inventory/items.h"
#include "platform/data/assets.h"

#include <optional>
#include <string>
#include <vector>

namespace game
{

/// One line of a reward: an item or a skin, so many times.
struct DayContent
{
    REFLECTED(DayContent)
    Asset* item = nullptr;
    int count = 0;

    int GetCount() const { return _countOverride.value_or(count); }
    /// In place of the authored count, for all who hold the reward, until the run ends.
    void SetCount(int value) { _countOverride = value; }

private:
    std::optional<int> _countOverride;
};

/// A reward: what the player gets, and how it is shown.
class GiftDayItem : public Asset
{
    REFLECTED(GiftDayItem)
public:
    Sprite* icon = nullptr;
    WordIDs description = NoText;
    /// Shown with the description, or in its place, when above 0.
    int descriptionCount = 0;
    /// Given in this order.
    std::vector<DayContent> items;

    Phrase GetDescription(Game& game) const;
    Phrase GetCountOrDescription(Game& game) const;

    /// Money, gold and their like in all lines together.
    int GetConsumableCount(ConsumableType type) const;
    /// Changes the first line that holds it.
    void SetConsumableCount(int count, ConsumableType type);
    /// Null when there is none.
    const ConsumableObject* GetConsumable(ConsumableType type) const;

    int GetMoneyValue() const { return GetConsumableCount(ConsumableType::Money); }
    int GetGoldValue() const { return GetConsumableCount(ConsumableType::Gold); }
    void SetMoneyValue(int count) { SetConsumableCount(count, ConsumableType::Money); }
    void SetGoldValue(int count) { SetConsumableCount(count, ConsumableType::Gold); }
    /// Shown by its amount, not by its description.
    bool IsResource() const { return GetMoneyValue() > 0 || GetGoldValue() > 0; }
    /// Null for what is no resource.
    const Sprite* GetResourceIcon() const;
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
