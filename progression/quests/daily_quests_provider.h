#pragma once

#include "core/saving/records.h"
#include "core/saving/storage.h"
#include "progression/quests/quest_bundle.h"

#include <memory>
#include <utility>

namespace game
{

/// The day's quests and their record. No kind of quest has been made yet, so nothing fills the bundle.
class DailyQuestsProvider
{
public:
    explicit DailyQuestsProvider(Storage<QuestsStorage>& storage) : _storage(storage) {}
    Storage<QuestsStorage>& GetStorage() const { return _storage; }

    /// Null on a day without quests.
    std::unique_ptr<QuestBundle> bundle;

    /// The quest that the player has pinned, or null.
    const QuestTrackerPtr& GetActiveTracker() const { return _activeTracker; }
    void SetActiveTracker(const QuestTrackerPtr& tracker)
    {
        const QuestTrackerPtr previous = std::exchange(_activeTracker, tracker);
        if (previous != tracker)
            OnActiveItemChangedEvent.Raise(previous, tracker);
    }

    /// With whether its quests are new, not those of earlier today.
    Event<bool> OnBundleCreatedEvent;
    Event<const IQuestTracker&> OnItemCompleteEvent;
    /// The pinned quest before and from now on; each may be null.
    Event<const QuestTrackerPtr&, const QuestTrackerPtr&> OnActiveItemChangedEvent;

private:
    Storage<QuestsStorage>& _storage;
    QuestTrackerPtr _activeTracker;
};

} // namespace game
