/*
 * Judges whether a rule can be offered with a given target: black-listed ids are refused, three
 * kinds need enough active items in their provider, and the rest pass.
 */
#include "progression/quests/quest_tracker_validator.h"

#include "core/configuration/config_provider.h"
#include "missions/chain/missions_provider.h"
#include "progression/memes/memes_provider.h"
#include "progression/quests/quests_config.h"
#include "progression/quests/trackers/event_trackers.h"
#include "progression/rewards/gifts_provider.h"

#include <algorithm>

namespace game
{

bool QuestTrackerValidator::IsValidQuest(const BaseQuestRule& rule, int targetCount) const
{
    const std::vector<std::string>& blackList = ConfigProvider::config()->QuestsConfig->blackList;
    if (std::ranges::find(blackList, rule.ruleId) != blackList.end())
        return false;
    // With a target of 5 and 3 active loot boxes, 3 >= 5 fails and the quest is refused; equal
    // numbers pass.
    if (typeid(rule) == typeid(QuestLootBoxRule))
        return _giftsProvider.GetActiveLootBoxesCount() >= targetCount;
    if (typeid(rule) == typeid(QuestMemeRule))
        return _memesProvider.GetActiveCardsCount() >= targetCount;
    if (typeid(rule) == typeid(QuestMissionCountRule))
        return _missionsProvider.GetActiveMissionsCount() >= targetCount;
    return true;
}

} // namespace game
