/*
 * Builds the calendar of daily gifts and works out the state of each day. The first call of
 * GetGifts may copy a remote schedule into the stored record, then assembles the list that later
 * calls return. States follow from the last claimed day and the time of that claim, both moved on
 * by SetReceived.
 */
#include "progression/gifts/gifts_calendar.h"

#include "core/configuration/config_provider.h"
#include "core/saving/storage.h"
#include "core/time/times.h"
#include "platform/game.h"
#include "progression/gifts/daily_gifts_remote_config.h"
#include "progression/records.h"
#include "progression/rewards/gifts_provider.h"

#include <algorithm>

namespace game
{

// With lastDay 0 nothing is claimed yet and day 1 is current.
int GiftsCalendar::GetCurrentDay() const { return _storage.GetData()->lastDay + 1; }
const std::string& GiftsCalendar::GetId() const { return _storage.GetData()->id; }

const std::vector<GiftDayItem*>& GiftsCalendar::GetGifts()
{
    // Once a run: what arrives later counts for the next.
    if (!std::exchange(_isInitialized, true))
    {
        // Adoption goes first, since Assemble reads the schedule from the stored record and not
        // from the remote configuration.
        TryAdoptSchedule();
        Assemble();
    }
    return _gifts;
}

GiftDayItem* GiftsCalendar::FindGift(const std::string& name) const
{
    const auto found = std::ranges::find_if(_data.giftsDatabase,
                                            [&name](const GiftDayItem* gift) { return gift->assetName() == name; });
    return found != _data.giftsDatabase.end() ? *found : nullptr;
}

void GiftsCalendar::TryAdoptSchedule()
{
    GiftsStorage& record = *_storage.GetData();
    const DailyGiftsRemoteConfig& remote = *ConfigProvider::config()->DailyGiftsConfig;
    // One unknown gift name rejects the whole schedule, and a schedule once adopted is never
    // replaced.
    if (record.lastDay > 0 || record.hasSchedule || !remote.scheduleEnabled || remote.scheduleItems.empty() ||
        !std::ranges::all_of(remote.scheduleItems, [this](const std::string& name) { return FindGift(name); }))
        return;
    record.id = remote.id;
    record.hasSchedule = true;
    record.scheduleItems = remote.scheduleItems;
    record.visibleDays = remote.visibleDays;
    // With 3 gifts and 2 amounts no amounts are stored.
    if (remote.scheduleMoney.size() == remote.scheduleItems.size())
        record.scheduleMoney = remote.scheduleMoney;
    _storage.Save();
    OnScheduleCreatedEvent.Raise({.Id = remote.id});
}

void GiftsCalendar::Assemble()
{
    const GiftsStorage& record = *_storage.GetData();
    const bool hasMoney = record.scheduleMoney.size() == record.scheduleItems.size();
    for (std::size_t i = 0; record.hasSchedule && i < record.scheduleItems.size(); ++i)
    {
        // A gift may have left the game since; the others keep their amounts.
        GiftDayItem* const gift = FindGift(record.scheduleItems[i]);
        if (!gift)
            continue;
        // The amount goes into the gift asset of the database itself, not into a copy.
        if (hasMoney)
            gift->SetMoneyValue(record.scheduleMoney[i]);
        _gifts.push_back(gift);
    }
    // Also the way out when none of the scheduled gifts can be found any more.
    if (_gifts.empty())
        _gifts = _data.gifts;
}

GiftDayItem* GiftsCalendar::GetDailyItem(int day)
{
    // GetGifts in the condition fills the list before it is indexed; day 1 is at index 0.
    return day >= 1 && day <= int(GetGifts().size()) ? _gifts[std::size_t(day - 1)] : nullptr;
}

int GiftsCalendar::GetRemainingSeconds() const
{
    const std::int64_t last = _storage.GetData()->lastReceivedTime;
    // A claim time far ahead of the clock would otherwise mean a very long wait.
    if (Times::IsFarAhead(_game.clock(), last))
        return 0;
    const std::int64_t elapsed = Times::GetElapsed(_game.clock(), last);
    // With a wait of 86400 and 3600 elapsed, 82800 remain; after 90000 the result is 0, not
    // negative. The upper bound keeps the cast to int in range.
    return int(std::clamp<std::int64_t>(_data.oneGiftWaitDuration - elapsed, 0, std::numeric_limits<int>::max()));
}

GiftState GiftsCalendar::GetState(int day) const
{
    // With lastDay 2, days 1 and 2 are Received, day 3 is Ready or in Progress, day 4 is Next, and
    // later ones are Future or FutureVisible.
    const GiftsStorage& record = *_storage.GetData();
    const int current = GetCurrentDay();
    if (day < current)
        return GiftState::Received;
    if (day == current)
        return record.lastReceivedTime == 0 || GetRemainingSeconds() == 0 ? GiftState::Ready : GiftState::Progress;
    if (day == current + 1)
        return GiftState::Next;
    const bool isVisible = record.hasSchedule && std::ranges::find(record.visibleDays, day) != record.visibleDays.end();
    return isVisible ? GiftState::FutureVisible : GiftState::Future;
}

std::vector<GiftData> GiftsCalendar::CreateOrderedGifts()
{
    std::vector<GiftData> days;
    for (GiftDayItem* const gift : GetGifts())
    {
        const int day = int(days.size()) + 1;
        days.push_back({day, gift, GetState(day)});
    }
    return days;
}

// HasGifts has to be asked too: past the last day GetState can still answer Ready for a day
// without a gift.
bool GiftsCalendar::HasReadyGift() { return HasGifts() && GetState(GetCurrentDay()) == GiftState::Ready; }

// Starts the next wait as well. It does not save; the caller does that.
void GiftsCalendar::SetReceived()
{
    GiftsStorage& record = *_storage.GetData();
    ++record.lastDay;
    record.lastReceivedTime = Times::UtcNowDateTimeSeconds(_game.clock());
}

} // namespace game
