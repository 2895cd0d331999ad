#pragma once

#include "analytics/achievements.h"
#include "core/names.h"
#include "platform/base/map.h"
#include "platform/data/reflection.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <vector>

/// The player's saved state. Field names are the names in the saved text; operations change the record in memory only.

namespace game
{

struct PlayerStats
{
    REFLECTED(PlayerStats)
    int level = 0;
    int xp = 0;
};
using PlayerStatsDictionary = Map<std::string, PlayerStats>;

struct PlayerData
{
    REFLECTED(PlayerData)
    int health = 100;
    /// Level and XP of each job, by its id.
    PlayerStatsDictionary levels;
    /// Element ids of the worn outfit.
    std::vector<std::string> skin;
    int stuntsCount = 0;
    int killsCount = 0;
    int stuntsSessionRecord = 0;
    int killsSessionRecord = 0;

    const std::vector<std::string>& GetSkin() const { return skin; }
    void SetSkin(std::vector<std::string> elements) { skin = std::move(elements); }
    void RemoveSkinElement(const std::string& id) { std::erase(skin, id); }
    int GetHealth() const { return health; }
    void SetHealth(int value) { health = value; }
    PlayerStats& GetStats(const std::string& id) { return levels[id]; }
    void AddStunts(int count) { stuntsCount += count; }
    void AddKills(int count) { killsCount += count; }
    int GetStuntsCount() const { return stuntsCount; }
    int GetKillsCount() const { return killsCount; }
};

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

/// Amounts by item id.
using InventoryDictionary = Map<int, int>;

struct InventoryData
{
    REFLECTED(InventoryData)
    /// The item held first.
    int defaultItemId = -1;
    InventoryDictionary inventory;

    void SetDefaultItem(int id) { defaultItemId = id; }
    void Clear() { inventory.Clear(); }
    void IncrementAmount(int id, int amount) { inventory[id] += amount; }
};

struct KeyPair
{
    REFLECTED(KeyPair)
    std::string key;
    std::string value;
};

struct SpawnData
{
    REFLECTED(SpawnData)
    /// -1 for none.
    int spawnId = -1;
    std::vector<KeyPair> groupsUsage;

    int GetSpawnId() const { return spawnId; }
    void SetSpawnId(int id) { spawnId = id; }
    std::string GetGroupUsageByKey(const std::string& key) const;
    void SetGroupUsageByKey(const std::string& key, const std::string& value);
};

/// The vehicle stored in each garage, by their ids.
using GarageDictionary = Map<int, int>;

struct GarageData
{
    REFLECTED(GarageData)
    GarageDictionary garage;

    const GarageDictionary& GetGarages() const { return garage; }
    void SetGarageVehicle(int garageId, int vehicleId) { garage[garageId] = vehicleId; }
};

using AchievementCounterDictionary = Map<std::string, int>;
using LeaderboardCounterDictionary = Map<std::string, std::int64_t>;

struct GameServiceData
{
    REFLECTED(GameServiceData)
    AchievementCounterDictionary counters;
    LeaderboardCounterDictionary leaderboards;
    std::vector<std::string> achievements;
    /// Ids that were counted once and never again.
    std::vector<std::string> incrementedIds;

    int GetCount(AchievementCounterType type) const { return counters.Get(NameOf(type)); }
    void SetCount(AchievementCounterType type, int count) { counters[NameOf(type)] = count; }
    void IncrementCount(AchievementCounterType type) { ++counters[NameOf(type)]; }
    std::int64_t GetScore(Leaderboard board) const { return leaderboards.Get(NameOf(board)); }
    void SetScore(Leaderboard board, std::int64_t score) { leaderboards[NameOf(board)] = score; }
    bool HasAchievement(Achievement achievement) const;
    void AddAchievement(Achievement achievement);
    bool HasId(const std::string& id) const;
    void AddId(const std::string& id) { incrementedIds.push_back(id); }
};

struct ShowcaseRotationItem
{
    REFLECTED(ShowcaseRotationItem)
};
using ShowcasesRotationsDictionary = Map<std::string, ShowcaseRotationItem>;

struct OfferRotationData
{
    REFLECTED(OfferRotationData)
    ShowcasesRotationsDictionary showcases;
};

struct MemesData
{
    REFLECTED(MemesData)
    /// Picked cards in the order of picking.
    std::vector<int> list;
    /// Cards already paid out.
    std::vector<int> earns;

    const std::vector<int>& GetItems() const { return list; }
    int GetItemsCount() const { return int(list.size()); }
    bool HasItem(int id) const { return std::ranges::find(list, id) != list.end(); }
    void AddItem(int id);
    void RemoveItem(int id);
    bool IsEarned(int id) const { return std::ranges::find(earns, id) != earns.end(); }
    void AddEarning(int id);
};

struct VehicleMusicPlayerStorage
{
    REFLECTED(VehicleMusicPlayerStorage)
    bool isOn = true;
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

struct MissionsStorage
{
    REFLECTED(MissionsStorage)
    static constexpr int CurrentRevision = 2;

    int mission = 0;
    /// Of `mission`: 0 in records from before revisions existed.
    int revision = 0;
    std::string lastDialogId;

    /// Converts the numbers of older records, in memory, before it answers.
    int GetMission();
    void SetMission(int number);
    const std::string& GetLastDialogId() const { return lastDialogId; }
    void SetLastDialogId(const std::string& id) { lastDialogId = id; }
};

struct CinematicData
{
    REFLECTED(CinematicData)
    bool sawIntro = false;
    /// Of the story as it ends now.
    bool sawOutro = false;

    bool GetSawIntro() const { return sawIntro; }
    void SetSawIntro(bool saw) { sawIntro = saw; }
};

struct SkinStorage
{
    REFLECTED(SkinStorage)
    /// Unlocked elements, each once.
    std::vector<std::string> skins;

    const std::vector<std::string>& GetSkins() const { return skins; }
    bool HasSkin(const std::string& id) const { return std::ranges::find(skins, id) != skins.end(); }
    void AddSkin(const std::string& id);
    void RemoveSkin(const std::string& id) { std::erase(skins, id); }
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
    std::vector<std::shared_ptr<QuestPersistentItem>> items;

    /// The same item is held once.
    void AddItem(const std::shared_ptr<QuestPersistentItem>& item);
    void Clear() { items.clear(); }
    void IncrementSkipCount() { ++skipCount; }
    int GetIteration() const { return iteration; }
    int GetSkipCount() const { return skipCount; }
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

struct OfferPersistentItem
{
    REFLECTED(OfferPersistentItem)
    int impressions = 0;
    /// Of the last impression, unix seconds.
    std::int64_t timestamp = 0;
};
using OfferImpressionDictionary = Map<std::string, OfferPersistentItem>;

struct PlayTimeTriggerData
{
    REFLECTED(PlayTimeTriggerData)
    int index = 0;
    std::int64_t timestamp = 0;
};

struct OfferImpressionStorage
{
    REFLECTED(OfferImpressionStorage)
    /// By product name.
    OfferImpressionDictionary data;
    PlayTimeTriggerData playTimeData;

    void Impression(const std::string& product, std::int64_t timestamp);
    OfferPersistentItem& GetImpressionsData(const std::string& product) { return data[product]; }
    const PlayTimeTriggerData& GetPlayTimeData() const { return playTimeData; }
    void SetPlayTimeData(int index, std::int64_t timestamp) { playTimeData = {index, timestamp}; }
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

/// By product id.
using UnlockCountersDictionary = Map<int, int>;

struct UnlockCountersStorage
{
    REFLECTED(UnlockCountersStorage)
    UnlockCountersDictionary counters;

    int Increment(int id) { return ++counters[id]; }
    void Clear(int id) { counters[id] = 0; }
    int GetCount(int id) const { return counters.Get(id); }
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

struct RentStorage
{
    REFLECTED(RentStorage)
    int vehiclesPremiumTries = 0;
    int weaponsPremiumTries = 0;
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

struct CollectorStorage
{
    REFLECTED(CollectorStorage)
    int record = 0;
};

} // namespace game
