/*
 * Fills a bundle with new quests, brings saved ones back and sets what they pay. A listed or drawn
 * quest passes the validator before the factory makes it; a refusal comes back as null, which both
 * fill methods skip. Filling from scratch counts what the bundle already holds, so it can follow
 * the schedule. The master quest is added last because its target depends on the others. Rewards
 * are a separate step, since new trackers begin with none.
 */
#include "progression/quests/quests_generator.h"

#include "core/configuration/config_provider.h"
#include "core/helpers/sorting.h"
#include "core/start/registration_provider.h"
#include "platform/game.h"
#include "progression/quests/quests_config.h"
#include "progression/quests/trackers/trouble_trackers.h"
#include "progression/records.h"

namespace game
{

void QuestsGenerator::FillBundleFromSchedule(QuestBundle& bundle, std::span<const QuestDayItem> items) const
{
    for (const QuestDayItem& item : items)
    {
        if (const QuestTrackerPtr tracker = CreateTracker(*item.rule, item.targetCount))
            bundle.AddTracker(tracker);
    }
}

void QuestsGenerator::FillBundleFromScratch(QuestBundle& bundle, const LevelInfo& levelInfo) const
{
    std::vector<const BaseQuestRule*> rules(_data.allRules.begin(), _data.allRules.end());
    // Shuffled before the any-time rules go in front, so that these keep a fixed order and have
    // the first claim on a place.
    Sorting::Shuffle(_game.random(), rules);
    // The last one comes first.
    rules.insert(rules.begin(), _data.anyTimeRules.rbegin(), _data.anyTimeRules.rend());

    const bool hasEventAction =
        _registrationProvider.GetSessions() >= ConfigProvider::config()->QuestsConfig->activityStartSession;
    const BaseQuestRule* master = nullptr;
    for (const BaseQuestRule* const rule : rules)
    {
        if (rule->ruleId == QuestBundle::QuestBundleMasterId)
        {
            master = rule;
            continue;
        }
        if (rule->ruleId == QuestBundle::QuestEventActionId && !hasEventAction)
            continue;
        // With a count of 2 for a difficulty, a third rule of it is passed over. The check of the
        // kind also keeps a rule that stands in both lists from being added twice.
        if (bundle.GetTrackersDifficultyCount(rule->difficulty) >=
                levelInfo.GetDifficultySetting(rule->difficulty).Count ||
            BundleContainsRuleType(bundle, *rule))
            continue;
        // A refused rule takes no place, so a later one of the same difficulty can have it.
        if (const QuestTrackerPtr tracker = CreateTracker(*rule))
            bundle.AddTracker(tracker);
    }
    // It asks for no more than there are, and for nothing it would pay at once.
    const int target = std::min(levelInfo.questsCount() - 1, bundle.GetTrackersCount());
    // With questsCount() at 5 and 3 quests in the bundle, min(4, 3) gives 3. An empty bundle gives
    // 0, and then there is no master.
    if (!master || target <= 0)
        return;
    const QuestTrackerPtr tracker = _factory.CreateQuestTracker(*master);
    tracker->CreateProgress(target);
    bundle.AddTracker(tracker);
}

bool QuestsGenerator::BundleContainsRuleType(const QuestBundle& bundle, const BaseQuestRule& rule)
{
    // Both are about stars.
    const auto kindOf = [](const BaseQuestRule& kind) {
        // QuestWantedAchieveStarsRule is treated as QuestWantedStarsRule, so whichever of the two
        // is in the bundle first keeps the other out.
        return std::type_index(typeid(kind) == typeid(QuestWantedAchieveStarsRule) ? typeid(QuestWantedStarsRule)
                                                                                   : typeid(kind));
    };
    return std::ranges::any_of(bundle.GetTrackers(), [&](const QuestTrackerPtr& tracker) {
        return kindOf(tracker->GetRule()) == kindOf(rule);
    });
}

QuestTrackerPtr QuestsGenerator::CreateTracker(const QuestPersistentItem& item) const
{
    const BaseQuestRule* const rule = GetRuleById(item.ruleId);
    if (!rule)
        return nullptr;
    const QuestTrackerPtr tracker = _factory.CreateQuestTracker(*rule);
    // The saved numbers are taken as they are: the validator is not asked again, and no listener
    // hears of the progress.
    tracker->RestoreProgress(item.count, item.target);
    tracker->SetRewardReceived(item.rewardReceived);
    tracker->SetRewardXp(item.rewardXp);
    tracker->SetRewardMoney(item.rewardMoney);
    tracker->SetRewardBox(item.hasRewardBox);
    return tracker;
}

QuestTrackerPtr QuestsGenerator::CreateTracker(const BaseQuestRule& rule, int targetCount) const
{
    if (!_validator.IsValidQuest(rule, targetCount))
        return nullptr;
    const QuestTrackerPtr tracker = _factory.CreateQuestTracker(rule);
    tracker->CreateProgress(targetCount);
    return tracker;
}

const BaseQuestRule* QuestsGenerator::GetRuleById(const std::string& ruleId) const
{
    // Only allRules is searched, so a saved quest comes back only if its rule is listed there.
    const auto rule = std::ranges::find(_data.allRules, ruleId, &BaseQuestRule::ruleId);
    return rule != _data.allRules.end() ? *rule : nullptr;
}

void QuestsGenerator::SetQuestsReward(const QuestBundle& bundle, const LevelInfo& levelInfo, bool isNew)
{
    for (const QuestTrackerPtr& tracker : bundle.GetTrackers())
    {
        if (tracker->IsFinished())
            continue;
        // A run at the event point pays what it has earned.
        const bool isOpen = isNew && tracker->GetRuleId() == QuestBundle::QuestEventActionId;
        // A new event quest gets a default QuestInfo here; with isNew false it is paid by its
        // difficulty like the others.
        const QuestInfo reward = isOpen ? QuestInfo{} : levelInfo.GetDifficultySetting(tracker->GetDifficulty());
        tracker->SetRewardXp(reward.Xp);
        tracker->SetRewardMoney(reward.Money);
    }
}

} // namespace game
