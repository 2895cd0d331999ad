/*
 * Holds lasting state as plain structs whose initial values describe a fresh record: cards, gifts,
 * quests, votes, battle pass seasons and offers. Only MemesData and QuestsStorage have operations.
 * Their Add methods keep duplicates out, but the fields are public, so code that pushes straight
 * into a list goes round that rule. Each struct declares itself with REFLECTED, and the matching
 * field lists stand in records.cpp.
 */
#pragma once

#include "core/names.h"
#include "platform/base/map.h"
#include "platform/data/reflection.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <vector>

/// Saved records: field names are the names in the saved text; operations change the record in memory only.

namespace game
{

struct MemesData
{
    REFLECTED(MemesData)
    /// Picked cards in the order of picking.
    std::vector<int> list;
    /// Cards already paid out.
    std::vector<int> earns;

    // A reference into the record, not a copy: adding or removing cards while going through it can
    // invalidate the iterators.
    const std::vector<int>& GetItems() const { return list; }
    int GetItemsCount() const { return int(list.size()); }
    // A linear search, as the list keeps the order of picking and isn't sorted.
    bool HasItem(int id) const { return std::ranges::find(list, id) != list.end(); }
    void AddItem(int id);
    void RemoveItem(int id);
    // Looks at earns alone, so it can be true for a card that is no longer in list.
    bool IsEarned(int id) const { return std::ranges::find(earns, id) != earns.end(); }
    void AddEarning(int id);
};

struct GiftsStorage
{
    REFLECTED(GiftsStorage)
    std::string id = "default";
    bool hasSchedule = false;
    std::vector<std::string> scheduleItems;
    std::vector<int> scheduleMoney;
    std::vector<int> visibleDays;
    int lastDay = 0;
    /// Unix seconds.
    std::int64_t lastReceivedTime = 0;
};

struct QuestPersistentItem
{
    REFLECTED(QuestPersistentItem)
    std::string ruleId;
    int count = 0;
    int target = 0;
    int rewardXp = 0;
    int rewardMoney = 0;
    bool hasRewardBox = false;
    bool rewardReceived = false;
};

struct QuestsStorage
{
    REFLECTED(QuestsStorage)
    /// Unix seconds.
    std::int64_t startDate = 0;
    std::int64_t lastNotificationDate = 0;
    std::string activeQuestId;
    int level = 0;
    int iteration = 0;
    int skipCount = 0;
    // Shared pointers, so whoever else holds an item changes the stored one too.
    std::vector<std::shared_ptr<QuestPersistentItem>> items;

    /// The same item is held once.
    void AddItem(const std::shared_ptr<QuestPersistentItem>& item);
    // Only the items go; level, iteration, skipCount and the rest stay as they are.
    void Clear() { items.clear(); }
    void IncrementSkipCount() { ++skipCount; }
    int GetIteration() const { return iteration; }
    int GetSkipCount() const { return skipCount; }
};

struct VoteRecord
{
    REFLECTED(VoteRecord)
    std::string id;
    std::int64_t timestamp = 0;
    int count = 0;
    int clicks = 0;
};
using VoteDictionary = Map<std::string, VoteRecord>;

struct VoteStorage
{
    REFLECTED(VoteStorage)
    VoteDictionary votes;
};

struct HamsterStorage
{
    REFLECTED(HamsterStorage)
    std::string clientId;
    bool welcomeShowed = false;
    std::string promoCode;
    std::string lastCopiedPromoCode;
    int activationsCount = 0;
    int creationsCount = 0;
    int eventsStrike = 0;
    int keysStrike = 0;
    std::int64_t lastKeyDateStamp = 0;
    float timeSpend = 0;
};

struct BattlePassSeasonStorage
{
    REFLECTED(BattlePassSeasonStorage)
    std::string id;
    int level = 0;
    int xp = 0;
};

struct BattlePassStorage
{
    REFLECTED(BattlePassStorage)
    static constexpr int Never = std::numeric_limits<int>::min();

    std::vector<BattlePassSeasonStorage> seasons;
    // Starts at the least int rather than 0, so that day 0 stays distinct from no offer yet.
    int lastOfferDay = Never;
};

struct DiscountOfferStorage
{
    REFLECTED(DiscountOfferStorage)
    std::string currentEventId;
    std::int64_t mainOfferShowTimeStamp = 0;
    std::int64_t purchaseOfferShowTimeStamp = 0;
    /// Whose presents he has received.
    std::string presentsEventId;
};

} // namespace game
