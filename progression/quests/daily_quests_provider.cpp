#include "progression/quests/daily_quests_provider.h"

#include "core/configuration/config_provider.h"
#include "core/time/session_timer_provider.h"
#include "core/time/times.h"
#include "flow/inventory/inventory_machine.h"
#include "navigation/navigator/target_list.h"
#include "platform/game.h"
#include "progression/battlepass/bp_data_provider.h"
#include "progression/quests/quests_config.h"
#include "progression/quests/trackers/event_trackers.h"
#include "progression/records.h"

namespace game
{

DailyQuestsProvider::DailyQuestsProvider(Game& game, Storage<QuestsStorage>& storage,
                                         const DailyQuestsServiceData& data, const GiftsProvider& giftsProvider,
                                         const MemesProvider& memesProvider, const MissionsProvider& missionsProvider,
                                         SessionTimerProvider& sessionTimerProvider, InventoryMachine& inventoryMachine,
                                         const RegistrationProvider& registrationProvider)
    : _game(game), _storage(storage), _data(data),
      _generator(game, data, {giftsProvider, memesProvider, missionsProvider}, registrationProvider),
      _inventoryMachine(inventoryMachine),
      _minute(sessionTimerProvider.OnSessionMinuteChangedEvent.Subscribe([this](int) { OnTimerTick(); }))
{
}

void DailyQuestsProvider::Initialize(BpDataProvider& bpDataProvider)
{
    _bpDataProvider = &bpDataProvider;
    UpdateBundle();
}

void DailyQuestsProvider::Dispose()
{
    _minute.End();
    StopTracking();
    _bundleListeners.Clear();
    _bundle.reset();
}

// ---- The day

const std::vector<QuestTrackerPtr>& DailyQuestsProvider::GetTrackers() const
{
    static const std::vector<QuestTrackerPtr> none;
    return _bundle ? _bundle->GetTrackers() : none;
}

std::vector<QuestTrackerPtr> DailyQuestsProvider::GetTrackersSortedByPriority() const
{
    return _bundle ? _bundle->GetTrackersSortedByPriority() : std::vector<QuestTrackerPtr>();
}

std::int64_t DailyQuestsProvider::GetElapsedTime() const
{
    return Times::GetElapsed(_game.clock(), _storage.GetData()->startDate);
}

TimeSpan DailyQuestsProvider::GetRemainingTime() const
{
    return {.totalSeconds = double(std::max<std::int64_t>(Times::SecondsInDay - GetElapsedTime(), 0))};
}

bool DailyQuestsProvider::IsExpired() const
{
    const std::int64_t startDate = _storage.GetData()->startDate;
    if (Times::IsFarAhead(_game.clock(), startDate))
        return true;
    // In autumn a day has 25 hours: its last one brings no new quests yet.
    return GetElapsedTime() >= Times::SecondsInDay && Times::NowDateSeconds(_game.clock()) > startDate;
}

void DailyQuestsProvider::OnTimerTick()
{
    if (!_bpDataProvider || _storage.GetData()->startDate == 0)
        return;
    if (IsExpired())
        UpdateBundle();
    else
        OnRemainingTimeChangedEvent.Raise(GetRemainingTime());
}

void DailyQuestsProvider::UpdateBundle()
{
    OnBeforeQuestsUpdateEvent.Raise();
    CreateBundle();
    OnAfterQuestsUpdateEvent.Raise();
}

void DailyQuestsProvider::CreateBundle()
{
    const BpSeasonData* const season = _bpDataProvider->GetActiveSeason();
    if (!season)
        return;
    const bool isExpired = IsExpired();
    const bool isNew = isExpired || _storage.GetData()->startDate == 0;
    RestoreBundle();
    if (isExpired)
    {
        ReportExpired();
        // What was finished and not claimed.
        for (const QuestTrackerPtr& quest : _bundle->GetTrackersWithReadyRewards())
            SetTrackerRewardReceived(quest);
    }
    const LevelInfo levelInfo = _bpDataProvider->GetQuestsInfo(
        *season, isNew ? _bpDataProvider->GetNextLevelNum(*season) : _storage.GetData()->level);
    if (isNew)
        CreateNewBundle(levelInfo, _bpDataProvider->GetCurrentLevelNum(*season));
    QuestsGenerator::SetQuestsReward(*_bundle, levelInfo, isNew);
    if (isNew)
        SaveProgress();
    OnBundleCreatedEvent.Raise(isNew);
}

void DailyQuestsProvider::SetEmptyBundle()
{
    _bundleListeners.Clear();
    _bundle = std::make_unique<QuestBundle>();
    _bundleListeners.Add(_bundle->OnItemChangedEvent, this, &DailyQuestsProvider::OnItemChanged);
    _bundleListeners.Add(_bundle->OnItemCompleteEvent, this, &DailyQuestsProvider::OnItemComplete);
    _bundleListeners.Add(_bundle->OnBundleCompleteEvent, this, &DailyQuestsProvider::OnBundleComplete);
}

void DailyQuestsProvider::RestoreBundle()
{
    SetEmptyBundle();
    const std::shared_ptr<QuestsStorage> record = _storage.GetData();
    _activeTracker = nullptr;
    for (const std::shared_ptr<QuestPersistentItem>& item : record->items)
    {
        const QuestTrackerPtr tracker = _generator.CreateTracker(*item);
        if (!tracker)
            continue;
        _bundle->AddTracker(tracker);
        if (item->ruleId == record->activeQuestId)
            _activeTracker = tracker;
    }
}

void DailyQuestsProvider::ReportExpired()
{
    const int finished = _bundle->GetFinishedTrackersCount();
    if (finished <= 2 || finished == _bundle->GetTrackersCount())
        return;
    for (const QuestTrackerPtr& failed : _bundle->GetIncompleteQuestTrackers())
        OnItemFailedEvent.Raise(failed);
    OnBundleExpiredEvent.Raise();
}

void DailyQuestsProvider::CreateNewBundle(const LevelInfo& levelInfo, int currentLevel)
{
    SetActiveTracker(nullptr);
    const std::shared_ptr<QuestsStorage> record = _storage.GetData();
    record->iteration = record->level > 0 && record->level == levelInfo.level() ? record->iteration + 1 : 0;
    record->startDate = Times::NowDateSeconds(_game.clock());
    record->skipCount = 0;
    record->level = levelInfo.level();
    SetEmptyBundle();
    // The first day on a level is authored, the others are drawn.
    if (record->iteration == 0 && currentLevel < int(_data.schedule.size()))
        _generator.FillBundleFromSchedule(*_bundle, _data.schedule[std::size_t(currentLevel)]->items);
    _generator.FillBundleFromScratch(*_bundle, levelInfo);
}

void DailyQuestsProvider::SaveProgress()
{
    if (!_bundle)
        return;
    const std::shared_ptr<QuestsStorage> record = _storage.GetData();
    record->Clear();
    for (const QuestTrackerPtr& tracker : _bundle->GetTrackers())
        record->AddItem(tracker->GetPersistentData());
    record->activeQuestId = _activeTracker ? _activeTracker->GetRuleId() : "";
    _storage.Save();
}

// ---- Progress

bool DailyQuestsProvider::StartTracking(const QuestContext& context)
{
    if (!_bundle || _bundle->IsTracking() || !_bpDataProvider->HasActiveSeason())
        return false;
    _bundle->StartTracking(context);
    TryActivateTracker(_activeTracker);
    return _bundle->IsTracking();
}

void DailyQuestsProvider::StopTracking()
{
    if (!_bundle)
        return;
    TryDeactivateTracker(_activeTracker);
    _bundle->StopTracking();
}

void DailyQuestsProvider::OnItemChanged(const QuestTrackerPtr& tracker, bool step)
{
    SaveProgress();
    OnItemChangedEvent.Raise(tracker, step);
}

void DailyQuestsProvider::OnItemComplete(const QuestTrackerPtr& tracker)
{
    if (tracker == _activeTracker)
        ToggleTargetToTracker(nullptr);
    const bool autoReward = ConfigProvider::config()->QuestsConfig->autoReward;
    if (autoReward)
        tracker->SetRewardReceived(true);
    SaveProgress();
    OnItemCompleteEvent.Raise(tracker);
    if (autoReward)
        SetTrackerRewardReceived(tracker);
}

void DailyQuestsProvider::OnBundleComplete()
{
    SaveProgress();
    OnBundleCompleteEvent.Raise();
}

// ---- The pinned quest

bool DailyQuestsProvider::CanBeActivated(const QuestTrackerPtr& tracker) const
{
    if (tracker && tracker == _activeTracker)
        return true;
    return tracker && tracker->HasTarget() && !tracker->IsFinished() && (!IsTracking() || tracker->HasTargetContext());
}

bool DailyQuestsProvider::TryActivateTracker(const QuestTrackerPtr& tracker)
{
    if (!IsTracking() || !CanBeActivated(tracker))
        return false;
    tracker->UserTargetActivated();
    return true;
}

void DailyQuestsProvider::TryDeactivateTracker(const QuestTrackerPtr& tracker)
{
    if (tracker && IsTracking())
        tracker->UserTargetDeactivated();
}

bool DailyQuestsProvider::ToggleTargetToTracker(const QuestTrackerPtr& tracker)
{
    const bool isPinned = tracker && tracker == _activeTracker;
    TryDeactivateTracker(_activeTracker);
    if (isPinned)
        SetActiveTracker(nullptr);
    else
        SetActiveTracker(!IsTracking() || TryActivateTracker(tracker) ? tracker : nullptr);
    return _activeTracker != nullptr;
}

void DailyQuestsProvider::SetActiveTracker(const QuestTrackerPtr& tracker)
{
    if (tracker == _activeTracker)
        return;
    const QuestTrackerPtr next = tracker;
    const QuestTrackerPtr previous = std::exchange(_activeTracker, next);
    OnActiveItemChangedEvent.Raise(previous, next);
    SaveProgress();
}

void DailyQuestsProvider::OnTargetChanged(const std::shared_ptr<TargetList>& previous,
                                          const std::shared_ptr<TargetList>& next)
{
    if (!_activeTracker || previous->Id == next->Id || previous->Id != _activeTracker->GetRuleId())
        return;
    _activeTracker->UserTargetLost();
    SetActiveTracker(nullptr);
}

// ---- Rewards

void DailyQuestsProvider::SetTrackerRewardReceived(const QuestTrackerPtr& tracker)
{
    tracker->SetRewardReceived(true);
    if (tracker->GetRewardMoney() > 0)
        _inventoryMachine.ChangeMoneyAmount(tracker->GetRewardMoney());
    SaveProgress();
    OnItemRewardReceivedEvent.Raise(tracker);
}

bool DailyQuestsProvider::CanClaimReward() const
{
    return _bundle && !_bundle->IsRewardReceived() && _bundle->AllRewardsReceived();
}

void DailyQuestsProvider::SetQuestsRewardReceived()
{
    if (!_bundle)
        return;
    _bundle->SetRewardReceived(true);
    SaveProgress();
    OnQuestsRewardReceivedEvent.Raise();
}

// ---- Skips

bool DailyQuestsProvider::CanBeSkipped(const QuestTrackerPtr& tracker) const
{
    return !tracker->IsFinished() && tracker->GetRuleId() != QuestBundle::QuestBundleMasterId &&
           tracker->GetRuleId() != QuestBundle::QuestEventActionId &&
           !dynamic_cast<const QuestWatchAdTracker*>(tracker.get());
}

bool DailyQuestsProvider::HasQuestToSkip() const
{
    const auto [used, limit] = GetQuestSkipCounter();
    return used < limit &&
           std::ranges::any_of(GetTrackers(), [this](const QuestTrackerPtr& tracker) { return CanBeSkipped(tracker); });
}

std::pair<int, int> DailyQuestsProvider::GetQuestSkipCounter() const
{
    return {_storage.GetData()->skipCount, ConfigProvider::config()->QuestsConfig->skipLimit};
}

bool DailyQuestsProvider::SkipQuest(const QuestTrackerPtr& tracker)
{
    // During the advert the day may have changed, or the quest may have been done.
    if (!IsOfToday(tracker) || !CanBeSkipped(tracker))
        return false;
    _storage.GetData()->IncrementSkipCount();
    _storage.Save();
    tracker->Skip();
    OnItemSkippedEvent.Raise(tracker);
    return true;
}

// ---- For developers

void DailyQuestsProvider::ClearPersistentData()
{
    _storage.Clear();
    _storage.Load();
}

void DailyQuestsProvider::CreateCheckupBundle(bool all)
{
    const BpSeasonData* const season = _bpDataProvider ? _bpDataProvider->GetActiveSeason() : nullptr;
    if (!season)
        return;
    OnBeforeQuestsUpdateEvent.Raise();
    ClearPersistentData();
    SetActiveTracker(nullptr);
    _storage.GetData()->startDate = Times::NowDateSeconds(_game.clock());
    SetEmptyBundle();
    if (!all)
        _generator.FillBundleFromSchedule(*_bundle, _data.checkup->items);
    else
    {
        for (const BaseQuestRule* const rule : _data.allRules)
        {
            if (const QuestTrackerPtr tracker = _generator.CreateTracker(*rule))
                _bundle->AddTracker(tracker);
        }
    }
    const int level = _bpDataProvider->GetNextLevelNum(*season);
    QuestsGenerator::SetQuestsReward(*_bundle, _bpDataProvider->GetQuestsInfo(*season, level), true);
    SaveProgress();
    OnBundleCreatedEvent.Raise(true);
    OnAfterQuestsUpdateEvent.Raise();
}

void DailyQuestsProvider::RestoreAfterCheckup()
{
    OnBeforeQuestsUpdateEvent.Raise();
    ClearPersistentData();
    CreateBundle();
    OnAfterQuestsUpdateEvent.Raise();
}

void DailyQuestsProvider::Expire()
{
    _storage.GetData()->startDate = Times::NowDateSeconds(_game.clock()) - 2 * Times::SecondsInDay;
    _storage.Save();
    OnTimerTick();
}

void DailyQuestsProvider::NextLevel()
{
    if (const BpSeasonData* const season = _bpDataProvider ? _bpDataProvider->GetActiveSeason() : nullptr)
    {
        const int next = _bpDataProvider->GetNextLevelNum(*season);
        _bpDataProvider->IncrementXp(*season, _bpDataProvider->GetQuestsInfo(*season, next).levelXp());
        Expire();
    }
}

QuestTrackerPtr DailyQuestsProvider::GetFirstActiveQuest() const
{
    const auto found = std::ranges::find_if(GetTrackers(), [](const QuestTrackerPtr& tracker) {
        return !tracker->IsFinished() && tracker->GetRuleId() != QuestBundle::QuestBundleMasterId;
    });
    return found != GetTrackers().end() ? *found : nullptr;
}

} // namespace game
