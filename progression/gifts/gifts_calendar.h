#pragma once

#include "progression/rewards/gift_day_item.h"

#include <string>
#include <vector>

namespace game
{

class GiftsServiceData;
struct GiftsStorage;
template <class T>
class Storage;

ENUMERATION(GiftState, Received,
            /// Due, but not yet.
            Progress, Ready,
            /// The day after the one that is due.
            Next, Future,
            /// Its gift is shown beforehand.
            FutureVisible)

/// A day of the calendar.
struct GiftData
{
    /// From 1 on.
    int Day = 0;
    GiftDayItem* Item = nullptr;
    GiftState State = GiftState::Future;
};

/// For reports.
struct GiftEventData
{
    /// Of the schedule.
    std::string Id;
    int Day = 0;
    const GiftDayItem* Item = nullptr;
    bool Claimed = false;
};

/// A gift for each day, in order: each is due a while after the one before it was claimed. Before the first claim a player may
/// get another calendar from afar, and keeps it.
class GiftsCalendar
{
public:
    GiftsCalendar(Game& game, Storage<GiftsStorage>& storage, const GiftsServiceData& data)
        : _game(game), _storage(storage), _data(data)
    {
    }

    /// The one to be claimed next, from 1 on.
    int GetCurrentDay() const;
    /// Null past the end.
    GiftDayItem* GetDailyItem(int day);
    const std::vector<GiftDayItem*>& GetGifts();
    bool HasGifts() { return !GetGifts().empty() && int(GetGifts().size()) >= GetCurrentDay(); }
    bool HasReadyGift();
    std::vector<GiftData> CreateOrderedGifts();
    /// Until the next gift may be claimed.
    int GetRemainingSeconds() const;
    /// Counts the current day as claimed, now.
    void SetReceived();
    const std::string& GetId() const;

    /// The player got a calendar from afar.
    Event<const GiftEventData&> OnScheduleCreatedEvent;

private:
    void TryAdoptSchedule();
    void Assemble();
    GiftDayItem* FindGift(const std::string& name) const;
    GiftState GetState(int day) const;

    Game& _game;
    Storage<GiftsStorage>& _storage;
    const GiftsServiceData& _data;
    std::vector<GiftDayItem*> _gifts;
    bool _isInitialized = false;
};

} // namespace game
