#include "core/saving/records.h"

namespace game
{
namespace
{

template <class T>
void AddOnce(std::vector<T>& list, const T& value)
{
    if (std::ranges::find(list, value) == list.end())
        list.push_back(value);
}

} // namespace

std::string SpawnData::GetGroupUsageByKey(const std::string& key) const
{
    const auto pair = std::ranges::find(groupsUsage, key, &KeyPair::key);
    return pair != groupsUsage.end() ? pair->value : "";
}

void SpawnData::SetGroupUsageByKey(const std::string& key, const std::string& value)
{
    const auto pair = std::ranges::find(groupsUsage, key, &KeyPair::key);
    if (pair != groupsUsage.end())
        pair->value = value;
    else
        groupsUsage.push_back({key, value});
}

bool GameServiceData::HasAchievement(Achievement achievement) const
{
    return std::ranges::find(achievements, NameOf(achievement)) != achievements.end();
}

void GameServiceData::AddAchievement(Achievement achievement) { AddOnce(achievements, NameOf(achievement)); }

bool GameServiceData::HasId(const std::string& id) const
{
    return std::ranges::find(incrementedIds, id) != incrementedIds.end();
}

void MemesData::AddItem(int id) { AddOnce(list, id); }
void MemesData::RemoveItem(int id) { std::erase(list, id); }
void MemesData::AddEarning(int id) { AddOnce(earns, id); }
void SkinStorage::AddSkin(const std::string& id) { AddOnce(skins, id); }
void QuestsStorage::AddItem(const std::shared_ptr<QuestPersistentItem>& item) { AddOnce(items, item); }

int MissionsStorage::GetMission()
{
    /// No story is as long. An edited record must not overflow whoever counts on from it.
    constexpr int FarBeyondTheEnd = 1'000'000;
    mission = std::clamp(mission, 0, FarBeyondTheEnd);
    if (revision == 0 && mission > 0)
    {
        // Missions that were taken out of the chain before the first revision.
        struct Shift
        {
            int last;
            int by;
        };
        constexpr Shift Shifts[] = {{3, -3}, {5, -4}, {10, -5}, {13, -6}, {16, -7}, {19, -8}};
        for (const Shift& shift : Shifts)
        {
            if (mission <= shift.last)
            {
                mission = std::max(mission + shift.by, 0);
                break;
            }
        }
        revision = 1;
    }
    if (revision == 1 && mission >= 1)
    {
        mission += 2;
        revision = CurrentRevision;
    }
    return mission;
}

void MissionsStorage::SetMission(int number)
{
    mission = number;
    revision = CurrentRevision;
}

void OfferImpressionStorage::Impression(const std::string& product, std::int64_t timestamp)
{
    OfferPersistentItem& item = data[product];
    ++item.impressions;
    item.timestamp = timestamp;
}

REFLECT_FIELDS(PlayerStats, level, xp)
REFLECT_FIELDS(PlayerData, health, levels, skin, stuntsCount, killsCount, stuntsSessionRecord, killsSessionRecord)
REFLECT_FIELDS(SegmentationData, currentSegment, dateInterstitialActivation, dateBannerActivation)
REFLECT_FIELDS(ConsentData, accepted, allowPersonalization, allowDataCollection)
REFLECT_FIELDS(InventoryData, defaultItemId, inventory)
REFLECT_FIELDS(KeyPair, key, value)
REFLECT_FIELDS(SpawnData, spawnId, groupsUsage)
REFLECT_FIELDS(GarageData, garage)
REFLECT_FIELDS(GameServiceData, counters, leaderboards, achievements, incrementedIds)
REFLECT_FIELDS(ShowcaseRotationItem)
REFLECT_FIELDS(OfferRotationData, showcases)
REFLECT_FIELDS(MemesData, list, earns)
REFLECT_FIELDS(VehicleMusicPlayerStorage, isOn)
REFLECT_FIELDS(SettingsStorage, quality, fps, sensitivity, shadows, postprocess, languageCode)
REFLECT_FIELDS(MissionsStorage, mission, revision, lastDialogId)
REFLECT_FIELDS(CinematicData, sawIntro, sawOutro)
REFLECT_FIELDS(SkinStorage, skins)
REFLECT_FIELDS(GiftsStorage, id, hasSchedule, scheduleItems, scheduleMoney, visibleDays, lastDay, lastReceivedTime)
REFLECT_FIELDS(QuestPersistentItem, ruleId, count, target, rewardXp, rewardMoney, hasRewardBox, rewardReceived)
REFLECT_FIELDS(QuestsStorage, startDate, lastNotificationDate, activeQuestId, level, iteration, skipCount, items)
REFLECT_FIELDS(NotificationCounter, id, count)
REFLECT_FIELDS(NotificationsCountersStorage, counters)
REFLECT_FIELDS(OfferPersistentItem, impressions, timestamp)
REFLECT_FIELDS(PlayTimeTriggerData, index, timestamp)
REFLECT_FIELDS(OfferImpressionStorage, data, playTimeData)
REFLECT_FIELDS(TimerRecord, id, startTimestamp, finishTimestamp)
REFLECT_FIELDS(CounterRecord, id, count, max, date)
REFLECT_FIELDS(TimerStorage, timers, counters)
REFLECT_FIELDS(UnlockCountersStorage, counters)
REFLECT_FIELDS(VoteRecord, id, timestamp, count, clicks)
REFLECT_FIELDS(VoteStorage, votes)
REFLECT_FIELDS(HamsterStorage, clientId, welcomeShowed, promoCode, lastCopiedPromoCode, activationsCount,
               creationsCount, eventsStrike, keysStrike, lastKeyDateStamp, timeSpend)
REFLECT_FIELDS(AdvertsStorage, bannerCooldown, rewardedComplete, rewardedPaid, interstitialComplete, rewardedRevenue,
               interstitialRevenue)
REFLECT_FIELDS(RentStorage, vehiclesPremiumTries, weaponsPremiumTries)
REFLECT_FIELDS(BattlePassSeasonStorage, id, level, xp)
REFLECT_FIELDS(BattlePassStorage, seasons, lastOfferDay)
REFLECT_FIELDS(DiscountOfferStorage, currentEventId, mainOfferShowTimeStamp, purchaseOfferShowTimeStamp,
               presentsEventId)
REFLECT_FIELDS(CollectorStorage, record)

} // namespace game
