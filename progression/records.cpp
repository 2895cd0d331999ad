/*
 * Implements the adding and removing for the record lists, where adding skips what is already
 * there, and names the fields of each record for reflection. A new field has to be named here as
 * well as declared in its struct, or reflection won't know of it.
 */
#include "progression/records.h"

namespace game
{

void MemesData::AddItem(int id)
{
    if (!HasItem(id))
        list.push_back(id);
}

// Leaves earns alone, so a card that is removed and picked again still counts as paid out.
void MemesData::RemoveItem(int id) { std::erase(list, id); }
void MemesData::AddEarning(int id)
{
    if (!IsEarned(id))
        earns.push_back(id);
}

void QuestsStorage::AddItem(const std::shared_ptr<QuestPersistentItem>& item)
{
    // Pointers are compared, not contents: two separate items with the same ruleId are both kept.
    if (std::ranges::find(items, item) == items.end())
        items.push_back(item);
}

REFLECT_FIELDS(MemesData, list, earns)
REFLECT_FIELDS(GiftsStorage, id, hasSchedule, scheduleItems, scheduleMoney, visibleDays, lastDay, lastReceivedTime)
REFLECT_FIELDS(QuestPersistentItem, ruleId, count, target, rewardXp, rewardMoney, hasRewardBox, rewardReceived)
REFLECT_FIELDS(QuestsStorage, startDate, lastNotificationDate, activeQuestId, level, iteration, skipCount, items)
REFLECT_FIELDS(VoteRecord, id, timestamp, count, clicks)
REFLECT_FIELDS(VoteStorage, votes)
REFLECT_FIELDS(HamsterStorage, clientId, welcomeShowed, promoCode, lastCopiedPromoCode, activationsCount,
               creationsCount, eventsStrike, keysStrike, lastKeyDateStamp, timeSpend)
REFLECT_FIELDS(BattlePassSeasonStorage, id, level, xp)
REFLECT_FIELDS(BattlePassStorage, seasons, lastOfferDay)
REFLECT_FIELDS(DiscountOfferStorage, currentEventId, mainOfferShowTimeStamp, purchaseOfferShowTimeStamp,
               presentsEventId)

} // namespace game
