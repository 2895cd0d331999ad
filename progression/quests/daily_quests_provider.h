#pragma once

#include "core/saving/records.h"
#include "core/saving/storage.h"
#include "progression/quests/quest_bundle.h"

#include <memory>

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

    /// With whether its quests are new, not those of earlier today.
    Event<bool> OnBundleCreatedEvent;
    Event<const IQuestTracker&> OnItemCompleteEvent;

private:
    Storage<QuestsStorage>& _storage;
};

} // namespace game
