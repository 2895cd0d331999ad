#pragma once

#include "core/names.h"
#include "platform/base/map.h"
#include "platform/data/reflection.h"

#include <cstdint>
#include <string>

/// What the services of `core/` save. Each subsystem has a `records.h` of its own.
/// Field names are the names in the saved text; operations change the record in memory only.

namespace game
{

struct SegmentationData
{
    REFLECTED(SegmentationData)
    std::string currentSegment;
    /// Unix seconds.
    std::int64_t dateInterstitialActivation = 0;
    std::int64_t dateBannerActivation = 0;

    void SetSegment(const std::string& name) { currentSegment = name; }
    void SetDateInterstitialActivation(std::int64_t time) { dateInterstitialActivation = time; }
    void SetDateBannerActivation(std::int64_t time) { dateBannerActivation = time; }
};

struct ConsentData
{
    REFLECTED(ConsentData)
    bool accepted = false;
    bool allowPersonalization = true;
    bool allowDataCollection = true;
};

struct SettingsStorage
{
    REFLECTED(SettingsStorage)
    int quality = 0;
    int fps = 30;
    float sensitivity = 10;
    bool shadows = false;
    bool postprocess = true;
    std::string languageCode;
};

struct NotificationCounter
{
    REFLECTED(NotificationCounter)
    std::string id;
    int count = 0;

    int GetCount() const { return count; }
    void Increment(int by) { count += by; }
    /// The player has seen it.
    void Watch() { count = 0; }
};
using NotificationsCountersDictionary = Map<std::string, NotificationCounter>;

struct NotificationsCountersStorage
{
    REFLECTED(NotificationsCountersStorage)
    NotificationsCountersDictionary counters;
};

struct TimerRecord
{
    REFLECTED(TimerRecord)
    std::string id;
    /// Unix seconds.
    std::int64_t startTimestamp = 0;
    std::int64_t finishTimestamp = 0;
};
using TimerDictionary = Map<std::string, TimerRecord>;

struct CounterRecord
{
    REFLECTED(CounterRecord)
    std::string id;
    int count = 0;
    int max = 0;
    /// Start of the counter's day, unix seconds.
    std::int64_t date = 0;
};
using CounterDictionary = Map<std::string, CounterRecord>;

struct TimerStorage
{
    REFLECTED(TimerStorage)
    TimerDictionary timers;
    CounterDictionary counters;
};

struct AdvertsStorage
{
    REFLECTED(AdvertsStorage)
    /// Start of the current banner period, unix seconds.
    std::int64_t bannerCooldown = 0;
    int rewardedComplete = 0;
    int rewardedPaid = 0;
    int interstitialComplete = 0;
    double rewardedRevenue = 0;
    double interstitialRevenue = 0;
};

} // namespace game
