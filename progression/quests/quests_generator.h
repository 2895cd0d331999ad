#pragma once

#include "progression/quests/level_info.h"
#include "progression/quests/quest_bundle.h"
#include "progression/quests/quest_tracker_factory.h"
#include "progression/quests/quest_tracker_validator.h"
#include "progression/quests/quest_tracker_variations.h"

namespace game
{

class RegistrationProvider;

/// Decides which quests a day has, what each has to reach and what each pays.
class QuestsGenerator
{
public:
    QuestsGenerator(Game& game, const DailyQuestsServiceData& data, const QuestTrackerValidator& validator,
                    const RegistrationProvider& registrationProvider)
        : _game(game), _data(data), _factory(game), _validator(validator), _variations(game, data),
          _registrationProvider(registrationProvider)
    {
    }

    /// Adds the listed quests, however many of a kind or difficulty there are.
    void FillBundleFromSchedule(QuestBundle& bundle, std::span<const QuestDayItem> items) const;
    /// Draws what each difficulty still lacks, one quest of a kind, and adds the quest that asks for all others.
    void FillBundleFromScratch(QuestBundle& bundle, const LevelInfo& levelInfo) const;
    /// A saved quest; null when its rule is gone.
    QuestTrackerPtr CreateTracker(const QuestPersistentItem& item) const;
    /// A new one; null when it cannot be offered now.
    QuestTrackerPtr CreateTracker(const BaseQuestRule& rule, int targetCount) const;
    QuestTrackerPtr CreateTracker(const BaseQuestRule& rule) const
    {
        return CreateTracker(rule, _variations.GetVariation(rule));
    }
    /// Null when there is none.
    const BaseQuestRule* GetRuleById(const std::string& ruleId) const;

    /// Finished quests keep what they were to pay.
    static void SetQuestsReward(const QuestBundle& bundle, const LevelInfo& levelInfo, bool isNew);

private:
    static bool BundleContainsRuleType(const QuestBundle& bundle, const BaseQuestRule& rule);

    Game& _game;
    const DailyQuestsServiceData& _data;
    QuestTrackerFactory _factory;
    QuestTrackerValidator _validator;
    QuestTrackerVariations _variations;
    const RegistrationProvider& _registrationProvider;
};

} // namespace game
